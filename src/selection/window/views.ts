import {
  loadPhotoSet,
  loadSelectionPhotos,
  loadStagePhotos,
  selectionParts,
  type Photo,
  type PhotoSet,
} from '@/common/photos'
import type { RoundKey } from '@/common/rounds'
import { mapData, type CallResult } from '@/core/request'
import { fixedProducts } from '@facts/codes'
import { loadFolderPhotos, rootId } from './folders/folders.api'
import { pathOf, quiet } from './selection.api'

export type View =
  | { kind: 'all' | 'videos' | 'unselected' | 'ruDi' | 'ruCe' | 'refined' | 'deleted' | 'root' }
  /** `id` is the product's `detailId`, or the folder's. */
  | { kind: 'product' | 'folder'; id: number; name: string }

/** `sort` of the lists; what the two orders are is the service's affair. */
export const orders = { opening: 3, other: 2 } as const

export interface ListQuery {
  round: RoundKey
  sort: number
  source: string
  /** 0 begins the selection. */
  isAfresh: number
}

const deletedStatus = 5

export const isInFolders = ({ kind }: View) => kind === 'root' || kind === 'folder'
export const nameOf = (view: View) => ('name' in view ? view.name : titles[view.kind])
export const keyOfView = (view: View) => ('id' in view ? `${view.kind} ${view.id}` : view.kind)

const titles = {
  all: '全部',
  videos: '视频',
  unselected: '未选',
  ruDi: '入底',
  ruCe: '入册',
  refined: '精修',
  deleted: '已删',
  root: '根目录',
}

function detailIdOf(view: View) {
  if (view.kind === 'product') return view.id
  return view.kind === 'ruDi' || view.kind === 'ruCe' ? fixedProducts[view.kind] : undefined
}

const joined = async (loading: Promise<CallResult<PhotoSet>>) =>
  mapData(await loading, ({ pictures, videos }) => [...pictures, ...videos])

/** What the service lists for a view. For the films that is everything. */
export function listView(view: View, { round, sort, source, isAfresh }: ListQuery): Promise<CallResult<Photo[]>> {
  switch (view.kind) {
    case 'all':
    case 'videos':
      return joined(loadSelectionPhotos({ ...round, status: source, isAfresh, type: selectionParts.all, sort }, quiet))
    case 'unselected':
      return joined(loadPhotoSet(pathOf('unSelectedImg/'), { ...round, sort }, quiet))
    case 'deleted':
      return joined(loadStagePhotos({ ...round, status: deletedStatus }, quiet))
    case 'root':
      return loadFolderPhotos(round, rootId, sort)
    case 'folder':
      return loadFolderPhotos(round, view.id, sort)
    default:
      // without a product it lists what is to be retouched
      return joined(
        loadPhotoSet(pathOf('getImgsByDetailId'), { ...round, detailId: String(detailIdOf(view) ?? ''), sort }, quiet),
      )
  }
}

export const isIn = (photo: Photo, detailId: number) =>
  photo.detailIds?.some((id) => Number(id) === Number(detailId)) ?? false

/** Whether a photo of a view stays there once its picks have changed. */
export function belongs(view: View, photo: Photo) {
  const detailId = detailIdOf(view)
  if (detailId !== undefined) return isIn(photo, detailId)
  if (view.kind === 'refined') return Boolean(photo.detailIds?.some((id) => Number(id) !== fixedProducts.ruDi))
  return view.kind !== 'unselected' || !photo.detailIds?.length
}

/** What follows the name of a view. */
export function countsOf(view: View, photos: readonly Photo[]) {
  const films = photos.filter(({ kind }) => kind === 'video').length
  if (view.kind === 'videos') return `${films}个`
  return isInFolders(view) ? `(照片:${photos.length}张)` : `(照片:${photos.length - films}张；视频${films}个)`
}
