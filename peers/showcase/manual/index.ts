import type { Area } from '../../common/area'
import { own } from '../../common/organisation/access'
import { shareWithKinds } from '../../common/sharing'
import { picture, type Motif } from '../../demo-files'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, flagOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { pages } from '../menu'
import { blankPage } from './records'

const page = pages.manual
const gone = refuse('该手册内容不存在或已删除')

type Line = [className: number, title: string, motif: Motif, text: string, status?: number]
const lines: Line[] = [
  [1, '晨光的十二年', 'camera', '从一间二十平米的影棚，到陪伴三万个家庭。'],
  [1, '我们怎样保护照片', 'disk', '原片双份保存，交付后仍保留一年。'],
  [2, '韩式清新', 'scene', '自然光、浅色布景，适合百天到两岁的宝宝。'],
  [2, '国风系列', 'frame', '手工汉服和庭院布景，可以全家一起拍。'],
  [3, '湖滨店的五个影棚', 'family', '每个影棚都有独立的更衣室和哺乳室。'],
  [4, '糯米妈妈的一封信', 'album', '“第一次看到他笑得这么开心。”'],
  [4, '三次来拍全家福的一家人', 'print', '每年秋天，他们都在同一个位置合影。', 0],
]

function seedManual({ collection }: Studio) {
  lines.toReversed().forEach(([className, title, motif, text, status = 1], place) =>
    collection('manualPages').insert({
      storeId: 1,
      originStoreId: 1,
      className,
      title,
      status,
      icon: picture(motif),
      content: `<p>${text}</p><p><img src="${picture(motif, title)}" alt=""></p>`,
      createTime: minutesAgo((lines.length - place) * 9 * 1440 + 45),
    }),
  )
}

const endpoints = [
  route('post', 'orderManual/list', page, ({ collection, store, body }) => {
    const found = filterRows(collection('manualPages').where({ storeId: store.id }).toReversed(), body, {
      title: true,
      status: true,
    })
    return ok(
      found.map(({ id, className, icon, title, status, createTime, originStoreId }) => ({
        id,
        icon,
        title,
        status,
        class_name: className,
        create_time: createTime,
        originStoreName: collection('stores').find(originStoreId)?.name ?? '',
      })),
    )
  }),
  route('get', 'orderManual/findById/:id', page, (call) => {
    const found = own(call, 'manualPages', call.params.id)
    return found ? ok(found) : gone
  }),
  route('post', 'orderManual/create', 'orderManualManage_save', (call) => {
    const { collection, store, body } = call
    const form = saveForm(body, blankPage)
    if (!form.className || !form.title || !form.icon) return refuse('请补全手册信息')
    if (body.id && !own(call, 'manualPages', body.id)) return gone
    const origin = { storeId: store.id, originStoreId: store.id, createTime: momentText() }
    if (body.id) collection('manualPages').patch(body.id, form)
    else collection('manualPages').insert({ ...form, ...origin })
    return ok()
  }),
  route('put', 'orderManual/updateStatus/:id/:status', page, (call) => {
    const found = own(call, 'manualPages', call.params.id)
    if (!found) return gone
    call.collection('manualPages').patch(found.id, { status: flagOf(call.params.status) })
    return ok()
  }),
  route('delete', 'orderManual/delete/:id', 'orderManualManage_delete', (call) => {
    if (!own(call, 'manualPages', call.params.id)) return gone
    call.collection('manualPages').remove(call.params.id)
    return ok(null, '删除成功')
  }),
  route<{ ids?: number[]; storeTypes?: number[] }>('post', 'orderManual/share', 'orderManualManage_save', (call) => {
    const shared = (call.body.ids ?? []).flatMap((id) => own(call, 'manualPages', id) ?? [])
    const result = shareWithKinds(call, call.body.storeTypes, shared, (found, target) => {
      const { className, title } = found
      const known = call.collection('manualPages').where({ storeId: target.id, className, title })
      if (known.length) return `“${title}”已存在`
      call.collection('manualPages').insert({ ...found, id: undefined, storeId: target.id, createTime: momentText() })
    })
    return ok(result)
  }),
]

export const manual: Area = { name: 'manual', seeds: { pages: seedManual }, endpoints: { erpApi: endpoints } }
