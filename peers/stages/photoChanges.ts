import { photoStages } from '../../facts/photos'
import { stageListPages } from '../common/callers'
import { findRound } from '../common/orders/findOrders'
import { keyOf, roundOf } from '../common/orders/records'
import { allowed, notAllowed } from '../common/organisation/access'
import { isPicked, mediaKinds, putAside, removeCopies, type MediaKind } from '../common/selection/copies'
import { whyClosed } from '../common/selection/reopening'
import type { Media } from '../common/stages/records'
import { ok, refuse, route, type Answer, type Call } from '../kernel/endpoint'
import { refusalOfDeletion } from './deletionLimits'
import { followRepairs } from './looks'
import { versionOf } from './mediaRows'

type Named = Partial<Record<MediaKind, unknown>>
type Found = { kind: MediaKind; item: Readonly<Media> }[]

/** As the page names a file of either kind. */
export const keyOfMedia = (kind: MediaKind, { id }: Media) => `${kind === 'photos' ? 'img' : 'video'}-${id}`

/** Changes all files that a request names, or none. */
export function withMedia(call: Call<unknown>, named: Named, change: (found: Found) => Answer) {
  const found: Found = []
  for (const kind of mediaKinds) {
    for (const id of new Set([named[kind] ?? []].flat())) {
      const item = call.collection(kind).find(id)
      if (!item || !findRound(call, item)) return refuse('所选文件不存在或已删除，请刷新后重试')
      found.push({ kind, item })
    }
  }
  return found.length ? change(found) : refuse('请选择需要操作的视频和图片')
}

/** The user means what they have seen, and its correction may have come since. Who was told no version names none. */
export function whyUnseen({ body }: Call<unknown>, found: Found) {
  const { versions = {} } = body as { versions?: Partial<Record<string, string>> }
  const areAsSeen = found.every(
    ({ kind, item }) => (versions[keyOfMedia(kind, item)] ?? versionOf(item)) === versionOf(item),
  )
  return areAsSeen ? undefined : refuse('所选照片已被同事更新，请刷新后重试')
}

/** As `withMedia`, for what is said of a photo's content. */
export const withSeenMedia = <Body extends object>(call: Call<Body>, named: Named, change: (found: Found) => Answer) =>
  withMedia(call, named, (found) => whyUnseen(call, found) ?? change(found))

/** By stage. Fine retouch and design see the earlier stages too. */
const deleters = [
  ['takePhotos_delete', 'exquisiteRepair_delete', 'design_delete'],
  ['retouching_delete', 'exquisiteRepair_delete', 'design_delete'],
  ['choosePhotosList_select_pic', 'exquisiteRepair_delete', 'design_delete'],
  ['exquisiteRepair_delete', 'design_delete'],
  ['design_delete'],
]

/** The selection only puts its own aside. `isDeleteSelect`: 0 keeps its copies, 1 takes all, none those not picked. */
const remove = (call: Call<{ isDeleteSelect?: unknown }>, named: Named) =>
  withSeenMedia(call, named, (found) => {
    const stages = new Set(found.map(({ item }) => item.status))
    if (![...stages].every((stage) => allowed(call, ...deleters[stage]!))) return notAllowed()
    const { isDeleteSelect } = call.body
    const goesToo = ({ detailIds }: Media) =>
      isDeleteSelect === undefined ? !detailIds.length : Number(isDeleteSelect)
    const copiesOf = ({ kind, item }: Found[number]): Found => {
      const copies = call.collection(kind).where({ sourceId: item.id, ...keyOf(item) })
      return copies.filter(goesToo).map((copy) => ({ kind, item: copy }))
    }
    const isSelected = ({ item }: Found[number]) => item.status === photoStages.select
    const [selected, sources] = [found.filter(isSelected), found.filter((one) => !isSelected(one))]
    const copies = sources.flatMap(copiesOf)

    const roundsOf = (some: Found) => [...new Set(some.map(({ item }) => findRound(call, item)!))]
    const chosen = [...selected, ...copies.filter(({ item }) => isPicked(item))]
    const closed = roundsOf(chosen).map((round) => whyClosed(call, round))
    const refusal = closed.find(Boolean) ?? refusalOfDeletion(call, roundsOf(sources))
    if (refusal) return refusal

    for (const kind of mediaKinds) {
      const itemsOf = (some: Found) => some.flatMap((one) => (one.kind === kind ? one.item : []))
      putAside(call, itemsOf(selected), kind)
      removeCopies(call, itemsOf(copies), kind)
      call.collection(kind).remove(...itemsOf(sources).map(({ id }) => id))
    }
    for (const { item } of sources) followRepairs(call, roundOf(call, item)!, item.status)
    return ok(null, '删除成功')
  })

const count = (call: Call, named: Named, counts: unknown) =>
  withSeenMedia(call, named, (found) => {
    const flag = Number(counts) ? 1 : 0
    for (const { kind, item } of found) {
      if (kind === 'photos') call.collection(kind).patch(item.id, { accountingStatus: flag })
      else call.collection(kind).patch(item.id, { isAccounting: flag })
    }
    return ok(null, '修改成功')
  })

const remark = (kind: MediaKind) => (call: Call<{ id?: number; remark?: string }>) =>
  withSeenMedia(call, { [kind]: call.body.id }, ([found]) => {
    call.collection(kind).patch(found!.item.id, { remark: String(call.body.remark ?? '') })
    return ok(null, '备注成功')
  })

export const photoChangeEndpoints = [
  route('post', 'sorvane/picture/deleteImg', deleters.flat(), (call) =>
    remove(call, { photos: call.body.imgIds, videos: call.body.videoIds }),
  ),
  route('post', 'video/deleteVideos', deleters.flat(), (call) => remove(call, { videos: call.body.ids })),
  route('post', 'sorvane/photograph/update/accounting/status', stageListPages, (call) =>
    count(call, { photos: call.body.imgIds }, call.body.accountingStatus),
  ),
  route('post', 'video/updateAccounting', stageListPages, (call) =>
    count(call, { videos: call.body.ids }, call.body.isAccounting),
  ),
  route('post', 'sorvane/picture/insertRemarkImg', stageListPages, remark('photos')),
  route('post', 'video/insertRemarkVideo', stageListPages, remark('videos')),
]
