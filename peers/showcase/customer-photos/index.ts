import { entriesOf } from '../../catalogue/dictionary'
import { dictTypes } from '../../catalogue/records'
import type { Area } from '../../common/area'
import { own } from '../../common/organisation/access'
import type { Store } from '../../common/organisation/records'
import { shareWithKinds } from '../../common/sharing'
import { demoFilm, picture, qrCode, type Motif } from '../../demo-files'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { pages } from '../menu'
import { pictureLists } from '../samples/records'
import { blankShare, type SampleShare } from './records'

const page = pages.customerPhotos
const keepers = 'sampleShareList_save'
const gone = refuse('该客片不存在或已删除')

type Line = [title: string, type: string, style: string, motif: Motif, daysAgo: number, status?: number]
const lines: Line[] = [
  ['糯米的一岁生日会', '周岁派对', '气球屋', 'gift', 2],
  ['豆豆和他的恐龙', '宝宝写真', '森系童话', 'child', 6],
  ['小满百天', '宝宝写真', '韩式清新', 'scene', 11],
  ['安安一家的秋天', '亲子全家福', '暖阳居家', 'family', 17],
  ['朵朵的汉服日记', '宝宝写真', '国风', 'frame', 25],
  ['两兄弟', '亲子全家福', '复古胶片', 'camera', 34, 0],
  ['果果抓周', '周岁派对', '中式庭院', 'album', 41],
  ['晚晚与外婆', '亲子全家福', '', 'print', 58],
]
const ownTypes: Record<string, string[]> = { 周岁派对: ['气球屋', '中式庭院'] }

function seedShares({ collection }: Studio) {
  const entries = collection('dictEntries')
  for (const [value, styles] of Object.entries(ownTypes)) {
    const add = (dictType: string, name: string, parentId: number) =>
      entries.insert({ storeId: 1, dictType, value: name, parentId }).id
    const id = add(dictTypes.sampleType, value, 0)
    for (const style of styles) add(dictTypes.sampleStyle, style, id)
  }
  for (const [sampleTitle, type, style, motif, daysAgo, status = 1] of lines.toReversed()) {
    const { id } = entries.where({ dictType: dictTypes.sampleType, value: type })[0]!
    collection('sampleShares').insert({
      ...pictureLists([1, 2, 3].map((number) => picture(motif, `${sampleTitle} ${number}`))),
      buyLinks: JSON.stringify([qrCode(`购买${sampleTitle}`)]),
      lampUrls: JSON.stringify([picture('scene', '灯位图')]),
      videoUrls: JSON.stringify(motif === 'child' ? [demoFilm] : []),
      storeId: 1,
      originStoreId: 1,
      sampleId: 0,
      type: id,
      style: entries.where({ dictType: dictTypes.sampleStyle, parentId: id, value: style })[0]?.id ?? '',
      sampleTitle,
      status,
      coverUrl: picture(motif, sampleTitle),
      sort: 0,
      createTime: minutesAgo(daysAgo * 1440 + 130),
    })
  }
}

const nameOf = ({ collection }: Studio, id: number | '') => collection('dictEntries').find(id)?.value ?? ''

/** The shares of a type and style in the store's order. */
const titlesOf = (
  { collection, store }: Pick<Call, 'collection' | 'store'>,
  { type, style }: Record<string, unknown>,
) =>
  collection('sampleShares')
    .where({ storeId: store.id, type: Number(type) })
    .filter((share) => !style || share.style === Number(style))
    .toReversed()
    .toSorted((one, other) => one.sort - other.sort)

/** The same entry in another store, which may have to get it first. */
function entryIn(studio: Studio, target: Readonly<Store>, dictType: string, value: string, parentId = 0): number | '' {
  if (!value) return ''
  const known = entriesOf(studio, target.id, dictType, parentId).find((entry) => entry.value === value)
  return (known ?? studio.collection('dictEntries').insert({ storeId: target.id, dictType, value, parentId })).id
}

const endpoints = [
  route('post', 'sampleShare/list', page, (call) => {
    const shares = call.collection('sampleShares').where({ storeId: call.store.id }).toReversed()
    const found = filterRows(shares, call.body, { type: true, sampleTitle: true, status: true })
    const { content, totalElements } = pageOf(found, call.body)
    const rows = content.map(({ id, coverUrl, type, style, sampleTitle, status, createTime, originStoreId }) => ({
      id,
      status,
      cover_url: coverUrl,
      value: nameOf(call, type),
      styles: nameOf(call, style),
      sample_title: sampleTitle,
      create_time: createTime,
      originStoreName: call.collection('stores').find(originStoreId)?.name ?? '',
    }))
    return ok({ content: rows, total: totalElements })
  }),
  route('get', 'sampleShare/findSampleShareById/:id', page, (call) => {
    const share = own(call, 'sampleShares', call.params.id)
    return share ? ok({ ...share, dictList: entriesOf(call, share.storeId, dictTypes.sampleStyle, share.type) }) : gone
  }),
  route<Partial<SampleShare> & { orderParamsList?: { id?: number }[] }>(
    'post',
    'sampleShare/create',
    keepers,
    (call) => {
      const { collection, store, body } = call
      const form = saveForm(body, blankShare)
      const share = { ...form, status: Number(form.status), type: Number(form.type) }
      if (!share.type || !share.sampleTitle || share.urls === '[]') return refuse('请先补全信息')
      if (body.id && !own(call, 'sampleShares', body.id)) return gone
      const shares = collection('sampleShares')
      const origin = { storeId: store.id, originStoreId: store.id, sampleId: 0, sort: 0, createTime: momentText() }
      const saved = (body.id && shares.patch(body.id, share)) || shares.insert({ ...share, ...origin })
      // one that isn't stored yet has no id in the order
      body.orderParamsList?.forEach(({ id = saved.id }, place) => {
        if (own(call, 'sampleShares', id)) shares.patch(id, { sort: place + 1 })
      })
      return ok(null, '保存成功')
    },
  ),
  route('put', 'sampleShare/updateStatusById/:id/:status', page, (call) => {
    const share = own(call, 'sampleShares', call.params.id)
    if (!share) return gone
    call.collection('sampleShares').patch(share.id, { status: flagOf(call.params.status) })
    return ok(null, '修改成功')
  }),
  route('delete', 'sampleShare/delete/:id', 'sampleShareList_delete', (call) => {
    if (!own(call, 'sampleShares', call.params.id)) return gone
    call.collection('sampleShares').remove(call.params.id)
    return ok(null, '删除成功')
  }),
  route('put', 'product/dict/title', page, (call) =>
    ok(titlesOf(call, call.body).map(({ id, sampleTitle }) => ({ id, sampleTitle }))),
  ),
  route<{ ids?: number[]; storeTypes?: number[] }>('post', 'sampleShare/share', keepers, (call) => {
    const shares = (call.body.ids ?? []).flatMap((id) => own(call, 'sampleShares', id) ?? [])
    const result = shareWithKinds(call, call.body.storeTypes, shares, (share, target) => {
      const known = { storeId: target.id, sampleTitle: share.sampleTitle }
      if (call.collection('sampleShares').where(known).length) return `“${share.sampleTitle}”已存在`
      const type = entryIn(call, target, dictTypes.sampleType, nameOf(call, share.type))
      const style = type && entryIn(call, target, dictTypes.sampleStyle, nameOf(call, share.style), type)
      const theirs = { storeId: target.id, type: type || 0, style, sort: 0, createTime: momentText() }
      call.collection('sampleShares').insert({ ...share, ...theirs, id: undefined })
    })
    return ok(result)
  }),
]

export const customerPhotos: Area = {
  name: 'customerPhotos',
  seeds: { shares: seedShares },
  endpoints: { erpApi: endpoints },
}
