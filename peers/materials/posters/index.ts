import { categoryTypes, contentAudits } from '../../../facts/content'
import type { Area } from '../../common/area'
import { appPushPage } from '../../common/callers'
import { own } from '../../common/organisation/access'
import { operatorStoreId } from '../../common/organisation/records'
import { picture, type Motif } from '../../demo-files'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { categoriesOf } from '../categories'
import type { Poster } from './records'

const page = '/poster'
const gone = refuse('该海报不存在或已删除')

const { waiting, passed, refused } = contentAudits
type Line = [name: string, motif: Motif, category: string, auditStatus: number, daysAgo: number]
const lines: Line[] = [
  ['元旦亲子照预约', 'family', '新店开业', waiting, 0],
  ['新春全家福', 'family', '春节', waiting, 1],
  ['把春天穿在身上', 'clothes', '早安晚安', waiting, 2],
  ['十周年感恩回馈', 'gift', '周年庆', passed, 12],
  ['六一，和快乐合个影', 'child', '六一儿童节', passed, 40],
  ['七夕，再拍一次婚纱照', 'couple', '七夕', passed, 70],
  ['低至一折，仅此一天', 'print', '周年庆', refused, 15],
]

function seedPosters(studio: Studio) {
  const categories = categoriesOf(studio, categoryTypes.poster)
  for (const [posterName, motif, categoryName, auditStatus, daysAgo] of lines.toReversed()) {
    const category = categories.find((one) => one.categoryName === categoryName)
    const poster: Omit<Poster, 'id' | 'storeId'> = {
      posterName,
      url: picture(motif, posterName),
      auditStatus,
      categoryId1: category?.parentId || category?.id || '',
      categoryId2: category?.parentId ? category.id : '',
      createTime: minutesAgo(daysAgo * 1440 + 45),
    }
    for (const storeId of [1, operatorStoreId]) studio.collection('posters').insert({ ...poster, storeId })
  }
}

const blank = { posterName: '', url: '', categoryId1: '' as number | '', categoryId2: '' as number | '' }

const endpoints = [
  route('post', 'studio/poster/findByParams', [page, appPushPage], ({ collection, store, body }) => {
    const posters = collection('posters').where({ storeId: store.id }).toReversed()
    const conditions = { posterName: true, auditStatus: true, categoryId1: true, categoryId2: true } as const
    return ok(pageOf(filterRows(posters, body, conditions), body))
  }),
  route('get', 'studio/poster/category', page, (call) => ok(categoriesOf(call, categoryTypes.poster))),
  route('post', 'studio/poster/updateAuditStatus', page, (call) => {
    const poster = own(call, 'posters', call.body.id)
    const auditStatus = Number(call.body.auditStatus)
    if (!poster) return gone
    if (auditStatus !== passed && auditStatus !== refused) return refuse('审核状态不正确')
    if (poster.auditStatus === passed) return refuse('该海报已审核通过，请刷新后查看')
    call.collection('posters').patch(poster.id, { auditStatus })
    return ok()
  }),
  route('post', 'studio/poster/save', page, (call) => {
    const { collection, store, body } = call
    const form = saveForm(body, blank)
    const poster = body.id ? own(call, 'posters', body.id) : undefined
    if (body.id && !poster) return gone
    if (!form.posterName.trim()) return refuse('请输入标题')
    // what has changed is looked at again
    if (poster) collection('posters').patch(poster.id, { ...form, auditStatus: waiting })
    else collection('posters').insert({ ...form, storeId: store.id, auditStatus: waiting, createTime: momentText() })
    return ok()
  }),
  route('delete', 'studio/poster/del/:id', page, (call) => {
    if (!own(call, 'posters', call.params.id)) return gone
    call.collection('posters').remove(call.params.id)
    return ok()
  }),
]

export const posters: Area = {
  name: 'posters',
  seeds: { posters: seedPosters },
  menu: [{ directory: '素材', name: '海报管理', url: page, roles: ['前台', '门市'] }],
  endpoints: { openPlatform: endpoints },
}
