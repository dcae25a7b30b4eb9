import { erpApi } from '@/common/apis'
import { userInfo } from '@/common/session'
import { mapData } from '@/core/request'
import type { RoundKey } from '../rounds/round'
import { asPicture, asVideo, versionsOf, withFolders, type ListedPicture, type ListedVideo, type Photo } from './photo'

interface PhotosReply {
  imgs: ListedPicture[] | null
  videos: ListedVideo[] | null
  notSyncImgNum?: number | null
  notSyncVideoNum?: number | null
}

export interface PhotoSet {
  pictures: Photo[]
  videos: Photo[]
  /** What of the stage lies only in other stores. */
  notSyncImgNum: number
  notSyncVideoNum: number
}

/** Any call that answers with `imgs` and `videos`. */
export const loadPhotoSet = async (path: string, body: object, options?: { quiet: boolean }) =>
  mapData(await erpApi.post<PhotosReply | null>(path, body, options), (reply): PhotoSet => ({
    pictures: withFolders((reply?.imgs ?? []).map(asPicture)),
    videos: withFolders((reply?.videos ?? []).map(asVideo)),
    notSyncImgNum: reply?.notSyncImgNum ?? 0,
    notSyncVideoNum: reply?.notSyncVideoNum ?? 0,
  }))

interface StagePhotosQuery extends RoundKey {
  /** The stage; 5 lists what the selection has deleted. */
  status: number
  /** The kind of import. */
  type?: number
  /** 1 ordinary photos, 2 raw files. */
  imgSuffix?: number
  repaireCount?: number
  remarkType?: number
}

export const loadStagePhotos = (query: StagePhotosQuery, options?: { quiet: boolean }) =>
  loadPhotoSet('/sorvane/photograph/getOrderImgs', { ...query, storeId: userInfo()?.storeId }, options)

/** `type` of the selection's photos. */
export const selectionParts = { all: 0, picked: 1, inProducts: 2 } as const

/** The photos of the selection. Its window says more: `status` is the source there, and `isAfresh` 0 begins it. */
export const loadSelectionPhotos = (
  query: RoundKey & { type: number; status?: number | string; isAfresh?: number; sort?: number },
  options?: { quiet: boolean },
) => loadPhotoSet('/sorvane/selectedFilm/getSelectImgs', { status: 2, isAfresh: 1, sort: 0, ...query }, options)

export function savePhotoRemark(photo: Photo, remark: string) {
  const path = photo.kind === 'video' ? '/video/insertRemarkVideo' : 'sorvane/picture/insertRemarkImg'
  return erpApi.post(path, { id: photo.id, remark, versions: versionsOf([photo]) })
}
