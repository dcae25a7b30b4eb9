import { cloudStates, photoStages, taskStates, taskTypes } from '../../../facts/photos'
import type { Studio } from '../../kernel/records'
import { keyOf, type RoundKey } from '../orders/records'
import { cleared, type Media } from './records'

const isKept = ({ isRemoved }: Media) => !isRemoved

/** The photos and films of a round's stage, without those that the selection has removed. */
export function mediaOf({ collection }: Studio, round: RoundKey, stage: unknown) {
  const where = { ...keyOf(round), status: Number(stage) }
  return {
    photos: collection('photos').where(where).filter(isKept),
    videos: collection('videos').where(where).filter(isKept),
  }
}

/** Whether a store's image server has the file, or had it before a clean-up. */
export const liesIn = (item: Media, storeId: number) => item.storeId === storeId || item.syncStoreIds.includes(storeId)

/** Whether it has the file now. A clean-up in the store that received it leaves the other stores their copies. */
export const isKeptIn = (item: Media, storeId: number) =>
  item.storeId === storeId ? item.isDel !== cleared : item.syncStoreIds.includes(storeId)

/** What another store's image server has and this one's lacks. */
export const awaitsSync = (item: Media, storeId: number) =>
  item.storeId !== 0 && item.isDel !== cleared && !liesIn(item, storeId)

/** The tasks of one kind for a round's stage that aren't over. */
export const openTasksOf = ({ collection }: Studio, round: RoundKey, stage: unknown, type: number) =>
  collection('uploadRecords')
    .where({ ...keyOf(round), status: Number(stage), type })
    .filter(({ importStatus }) => importStatus < taskStates.done)

/** All that is counted of a round's stage; `storeId` is the store that asks what it lacks. */
export function photoFigures(studio: Studio, round: RoundKey, stage: unknown, storeId = 0) {
  const { photos, videos } = mediaOf(studio, round, stage)
  const all = [...photos, ...videos]
  const unFinishCount = all.filter(({ inCloud }) => !inCloud).length
  const pushes = unFinishCount ? openTasksOf(studio, round, stage, taskTypes.push) : []
  const push = pushes.find(({ importStatus }) => importStatus === taskStates.running)

  function cloudState() {
    if (!all.length) return cloudStates.nothingImported
    if (!unFinishCount) return cloudStates.pushed
    if (push) return cloudStates.pushing
    return pushes.length ? cloudStates.waiting : cloudStates.notPushed
  }

  return {
    imgNum: photos.length,
    videoNum: videos.length,
    count: all.length,
    unFinishCount,
    pushingCount: push ? push.imgNum - push.finishNum : 0,
    pushYunStatus: cloudState() as number,
    isImgExist: Number(photos.some(({ isDel }) => isDel !== cleared)),
    notSyncImgNum: photos.filter((photo) => awaitsSync(photo, storeId)).length,
    notSyncVideoNum: videos.filter((video) => awaitsSync(video, storeId)).length,
  }
}

/** What a row of orders tells of its photos; the cloud state is that of the list's stage. */
export function photoFields(studio: Studio, round: RoundKey, imgStatus: unknown = photoStages.shooting) {
  const figures = Object.values(photoStages).map((stage) => photoFigures(studio, round, stage))
  const { pushYunStatus, isImgExist, videoNum } = figures[Number(imgStatus)] ?? figures[0]!
  return {
    pushYunStatus,
    isImgExist,
    videoNum,
    originImgCount: figures[photoStages.shooting]!.imgNum,
    beginImgCount: figures[photoStages.beginner]!.imgNum,
    refineImgCount: figures[photoStages.refiner]!.imgNum,
    designImgCount: figures[photoStages.designer]!.imgNum,
  }
}
