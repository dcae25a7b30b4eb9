import { allPhotos, fixedProducts } from '../../../facts/codes'
import { stageStates } from '../../../facts/orders'
import { photoStages } from '../../../facts/photos'
import { appointmentTypes } from '../../../facts/schedule'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { changeStage, keyOf, roundOf, type RoundKey } from '../orders/records'
import { mediaOf } from '../stages/photoFigures'
import { blankMedia, type Media, type Photo } from '../stages/records'

/*
 * The customer selects among copies of the photos as shot or first retouched. A copy carries all that happens to it:
 * its picks (`detailIds`), its folder, the customer's wish and whether it was put aside.
 */

export const mediaKinds = ['photos', 'videos'] as const
export type MediaKind = (typeof mediaKinds)[number]

export const isPicked = ({ detailIds }: Media) => detailIds.length > 0
/** What is only handed over as a file isn't retouched. */
export const isToBeRefined = ({ detailIds }: Media) => detailIds.some((id) => id !== fixedProducts.ruDi)

const filesOf = ({ collection }: Studio, kind: MediaKind) => collection(kind as 'photos')
const copiesOf = (studio: Studio, kind: MediaKind, round: RoundKey) =>
  filesOf(studio, kind).where({ ...keyOf(round), status: photoStages.select })

/** The selection's photos and films, without those put aside. */
export const selectionOf = (studio: Studio, round: RoundKey) => mediaOf(studio, round, photoStages.select)

/** The folders of photos whose names the selection holds twice, so that retouchers find the right one. */
export function foldersOfNamesakes(studio: Studio, round: RoundKey) {
  const counts = new Map<string, number>()
  const { photos } = selectionOf(studio, round)
  for (const { imgName } of photos) counts.set(imgName, (counts.get(imgName) ?? 0) + 1)
  return ({ imgName, folder }: Photo) => (counts.get(imgName)! > 1 ? folder : '')
}

export const hasCopies = (studio: Studio, round: RoundKey) =>
  mediaKinds.some((kind) => copiesOf(studio, kind, round).length > 0)

/** Notes the source and adds the copies that are missing. Those of another source that it had go, unless they are picked. */
export function addCopies(studio: Studio, round: RoundKey, source: number) {
  const { id: roundId, selectImgStatus } = roundOf(studio, round)!
  const isNewSource = selectImgStatus !== source
  if (isNewSource) studio.collection('rounds').patch(roundId, { selectImgStatus: source })
  const { remark, customerRemark, repairAsked, uploadRecordId, isUnclear } = blankMedia
  const fresh = { remark, customerRemark, repairAsked, uploadRecordId, isUnclear, status: photoStages.select }
  for (const kind of mediaKinds) {
    const files = filesOf(studio, kind)
    const copies = copiesOf(studio, kind, round)
    const isOfOtherSource = ({ sourceId }: Media) => (files.find(sourceId)?.status ?? source) !== source
    for (const copy of copies) if (isNewSource && isOfOtherSource(copy) && !isPicked(copy)) files.remove(copy.id)
    const copied = new Set(copies.map(({ sourceId }) => sourceId))
    for (const { id, ...fields } of files.where({ ...keyOf(round), status: source })) {
      if (!copied.has(id)) files.insert({ ...fields, ...fresh, sourceId: id })
    }
  }
  return selectionOf(studio, round)
}

/** A copy shares the file of its source, which may have been replaced, synced or pushed since. */
export function followSources(studio: Studio, round: RoundKey) {
  const placeOf = ({ file, digest, storeId, syncStoreIds, inCloud, cloudUrl, isDel }: Media) => ({
    file,
    digest,
    storeId,
    syncStoreIds,
    inCloud,
    cloudUrl,
    isDel,
  })
  for (const kind of mediaKinds) {
    const files = filesOf(studio, kind)
    for (const copy of copiesOf(studio, kind, round)) {
      const source = files.find(copy.sourceId)
      if (!source) continue
      const place = {
        ...placeOf(source),
        inCloud: source.inCloud || copy.inCloud,
        syncStoreIds: [...new Set([...copy.syncStoreIds, ...source.syncStoreIds])],
      }
      if (JSON.stringify(place) !== JSON.stringify(placeOf(copy))) files.patch(copy.id, place)
    }
  }
}

/** Puts copies into a product, each once. The first pick begins the selection. */
export function pick(studio: Studio, detailId: number, copies: readonly Media[], kind: MediaKind = 'photos') {
  const files = filesOf(studio, kind)
  for (const { id } of copies) files.patch(id, { detailIds: [...new Set([...files.find(id)!.detailIds, detailId])] })
  const round = copies[0] && roundOf(studio, copies[0])
  if (round?.stages.select.status !== stageStates.waiting) return
  changeStage(studio, round.id, 'select', { status: stageStates.running, started: momentText() })
}

/** As if the customer still had to finish: the appointment is open again, too. */
export function reopenSelection(studio: Studio, key: RoundKey) {
  changeStage(studio, roundOf(studio, key)!.id, 'select', { status: stageStates.running, finished: '' })
  const appointments = studio.collection('appointments')
  const last = appointments
    .where({ ...keyOf(key), type: appointmentTypes.select })
    .findLast(({ status }) => status === stageStates.done)
  appointments.patch(last?.id, { status: stageStates.waiting })
}

/** Nobody retouches a selection from which everything was taken out. */
function followPicks(studio: Studio, key: RoundKey | undefined) {
  if (!key || roundOf(studio, key)?.stages.select.status !== stageStates.done) return
  const { photos, videos } = selectionOf(studio, key)
  if (![...photos, ...videos].some(isPicked)) reopenSelection(studio, key)
}

export function unpick(studio: Studio, detailId: number, copies: readonly Media[], kind: MediaKind = 'photos') {
  const files = filesOf(studio, kind)
  const picked = copies
    .flatMap(({ id }) => files.find(id) ?? [])
    .filter(({ detailIds }) => detailIds.includes(detailId))
  for (const { id, detailIds } of picked)
    files.patch(id, { detailIds: detailIds.filter((other) => other !== detailId) })
  followPicks(studio, picked[0])
}

/** Takes everything out of a product. */
export function emptyProduct(studio: Studio, round: RoundKey, detailId: number) {
  for (const kind of mediaKinds) unpick(studio, detailId, copiesOf(studio, kind, round), kind)
}

/** A product gets the photos of another, which keeps them. */
export function sharePicks(studio: Studio, round: RoundKey, from: number, to: number) {
  for (const kind of mediaKinds) {
    const picked = copiesOf(studio, kind, round).filter(({ detailIds }) => detailIds.includes(from))
    for (const { id, detailIds } of picked) filesOf(studio, kind).patch(id, { detailIds: [...detailIds, to] })
  }
}

/** The copies keep their picks, which count again when they are restored. */
export function putAside(studio: Studio, copies: readonly Media[], kind: MediaKind = 'photos') {
  const put = copies.flatMap(({ id }) => filesOf(studio, kind).patch(id, { isRemoved: true }) ?? [])
  followPicks(studio, put.find(isPicked))
}

/** For good, with their picks. */
export function removeCopies(studio: Studio, copies: readonly Media[], kind: MediaKind) {
  filesOf(studio, kind).remove(...copies.map(({ id }) => id))
  followPicks(studio, copies.find(isPicked))
}

/** What was selected from photos that are taken again is void, and so are the wishes that went with it. */
export function forgetSelection(studio: Studio, round: RoundKey) {
  for (const kind of mediaKinds) filesOf(studio, kind).remove(...copiesOf(studio, kind, round).map(({ id }) => id))
  studio.collection('selections').removeWhere(keyOf(round))
}

/**
 * How many photos are picked, how many the package has retouched, and how many are beyond what it includes: as files, in
 * the album and, each photo once, in all.
 */
export function pickFigures(studio: Studio, round: RoundKey) {
  const { ruDi, ruCe, refinedNum } = roundOf(studio, round)!
  const { photos } = selectionOf(studio, round)
  const isIn = (detailId: number) => (photo: Media) => photo.detailIds.includes(detailId)
  const isFile = isIn(fixedProducts.ruDi)
  const beyond = (own: Photo[], included: number | '') =>
    Number(included) === allPhotos ? 0 : Math.max(0, own.length - Number(included))

  // a photo that is too many in two ways is paid once, so those that are files, too, are counted first
  const added = new Set<Photo>()
  const inTurn = photos.toSorted((one, other) => Number(isFile(other)) - Number(isFile(one)))
  const limits = [
    [isIn(fixedProducts.ruCe), ruCe],
    [isToBeRefined, refinedNum],
    [isFile, ruDi],
  ] as const
  for (const [belongs, included] of limits) {
    const own = inTurn.filter(belongs)
    const counted = own.filter((photo) => added.has(photo))
    const others = own.filter((photo) => !added.has(photo))
    for (const photo of others.slice(0, Math.max(0, beyond(own, included) - counted.length))) added.add(photo)
  }
  return {
    selectNum: photos.filter(isPicked).length,
    refinedNum: Number(refinedNum),
    addPickCount: added.size,
    addDi: beyond(photos.filter(isFile), ruDi),
    addCe: beyond(photos.filter(isIn(fixedProducts.ruCe)), ruCe),
    totalNum: photos.length,
  }
}
