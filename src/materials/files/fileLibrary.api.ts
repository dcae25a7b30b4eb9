import { openPlatform, contentPlatform } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { post } from '@/core/request'

export const folderType = 0

/** A file or folder. */
export interface LibraryFile {
  id: number
  fileName: string
  /** 0 for a folder; the others are kinds of files. */
  fileType: number | string
  /** Bytes. */
  fileSize: number | null
  createTime: string
  url: string | null
}

export interface FolderForm {
  id: number | ''
  fileName: string
}

/** Of the top the id is 0. */
export const loadFolder = (folderId: number) =>
  contentPlatform.get<LibraryFile[]>(`studio/file/findByParentId/${folderId}`)

export function uploadFile(folderId: number, file: File, onProgress: (share: number) => void, signal: AbortSignal) {
  const { id, clerkId } = signedInUser()
  const data = new FormData()
  data.append('upfiles', file, file.name)
  data.append('parentId', String(folderId))
  data.append('userId', String(id ?? clerkId))
  const request = { ...post('file/uploadfile', data), signal }
  return openPlatform.send(
    { ...request, onUploadProgress: ({ progress = 0 }) => onProgress(progress) },
    { quiet: true },
  )
}

export const fetchContent = ({ id }: LibraryFile) =>
  openPlatform.get<Blob>(`file/downloadfile/${id}`, undefined, { responseType: 'blob' })

export const saveFolder = ({ id, fileName }: FolderForm, parentId: number) =>
  id
    ? contentPlatform.post('studio/file/updateFile', { id, fileName })
    : contentPlatform.post('studio/file/createFolder', { parentId, fileName })

export const deleteFile = ({ id }: LibraryFile) => contentPlatform.del(`studio/file/del/${id}`)
export const deleteFiles = (list: LibraryFile[]) => contentPlatform.post('studio/file/deleteSelectedFile', { list })
