import { erpApi } from '@/common/apis'
import { asPicture, idsByKind, type ListedPicture, type Photo } from '@/common/photos'
import type { RoundKey } from '@/common/rounds'
import { get, mapData, post } from '@/core/request'
import { call, pathOf, quiet } from '../selection.api'

export interface SceneFolder {
  id: number
  folderName: string
}

/** Where the photos lie that are in no folder. */
export const rootId = -1

export const loadFolders = (round: RoundKey) => call<SceneFolder[] | null>(post(pathOf('getSelectedFolderList'), round))

export async function loadFolderPhotos(round: RoundKey, id: number, sort: number) {
  const result = await erpApi.post<ListedPicture[] | null>(
    pathOf('getSelectedFolderImgList'),
    { ...round, id, sort },
    quiet,
  )
  return mapData(result, (listed) => (listed ?? []).map(asPicture))
}

export const saveFolder = (round: RoundKey, id: number | undefined, folderName: string) =>
  call(post(pathOf('saveSelectedFolder'), { ...round, id, folderName }))

export const deleteFolder = (round: RoundKey, id: number) => call(post(pathOf('delSelectedFolder'), { ...round, id }))

export const moveToFolder = (photos: readonly Photo[], folderId: number) =>
  call(post(pathOf('moveSelectedFolderImg'), { imgIds: idsByKind(photos).imgIds, folderId }))

export const loadTemplates = () => call<string[] | null>(get(pathOf('getSelectedFolderTemplate')))

export const saveTemplates = (folderNameList: string[]) =>
  call(post(pathOf('saveSelectedFolderTemplate'), { folderNameList }))

export const addFoldersNamed = (round: RoundKey, folderNameList: string[]) =>
  call(post(pathOf('useSelectedFolderTemplate'), { ...round, folderNameList }))
