import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { changeStage, keyOf, roundOf, stageStates, type RoundKey } from '../common/orders/records'
import { mediaOf } from '../common/stages/photoFigures'
import { blankMedia, photoStages, type Media, type Photo } from '../common/stages/records'

/*
 * The customer selects among copies of the photos as shot or first retouched. A copy carries all that happens to it:
 * its picks (`detailIds`), its folder, the customer's wish and whether it was put aside.
 */

export const mediaKinds = ['photos', 'videos'] as const
export type MediaKind = (typeof mediaKinds)[number]

/** The two products that every selection has. */
export const fixedProducts = { ruDi: -1, ruCe: -2 } as const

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

/** Notes the source and adds the copies that are missing. Those of the other source go, unless they are picked. */
export function addCopies(studio: Studio, round: RoundKey, source: number) {
  studio.collection('rounds').patch(roundOf(studio, round)!.id, { selectImgStatus: source })
  const { remark, customerRemark, repairAsked, uploadRecordId, isUnclear } = blankMedia
  const fresh = { remark, customerRemark, repairAsked, uploadRecordId, isUnclear, status: photoStages.select }
  for (const kind of mediaKinds) {
    const files = filesOf(studio, kind)
    const copies = copiesOf(studio, kind, round)
    const isOfOtherSource = ({ sourceId }: Media) => (files.find(sourceId)?.status ?? source) !== source
    for (const copy of copies) if (isOfOtherSource(copy) && !isPicked(copy)) files.remove(copy.id)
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

export function unpick(studio: Studio, detailId: number, copies: readonly Media[], kind: MediaKind = 'photos') {
  const files = filesOf(studio, kind)
  for (const { id } of copies) {
    const { detailIds } = files.find(id)!
    if (detailIds.includes(detailId)) files.patch(id, { detailIds: detailIds.filter((other) => other !== detailId) })
  }
}

/** Takes everything out of a product. */
export function emptyProduct(studio: Studio, round: RoundKey, detailId: number) {
  for (const kind of mediaKinds) unpick(studio, detailId, copiesOf(studio, kind, round), kind)
}

/** They keep their picks, which count again when they are restored. */
export function putAside(studio: Studio, copies: readonly Media[], kind: MediaKind = 'photos') {
  for (const { id } of copies) filesOf(studio, kind).patch(id, { isRemoved: true })
}

/** How many photos are picked, how many the package has retouched, and how many more the customer wants to be. */
export function pickFigures(studio: Studio, round: RoundKey) {
  const { photos } = selectionOf(studio, round)
  const selectNum = photos.filter(isPicked).length
  const refinedNum = Number(roundOf(studio, round)!.refinedNum)
  const addPickCount = Math.max(0, photos.filter(isToBeRefined).length - refinedNum)
  return { selectNum, refinedNum, addPickCount, totalNum: photos.length }
}
