import type { Area } from '../../common/area'
import { own } from '../../common/organisation/access'
import { downloadOf } from '../../files/storedFile'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { fileTypes, type LibraryFile } from './records'
import { seedFiles } from './seed'

const page = '/fileLibrary'
const gone = refuse('该文件不存在或已删除')

type Folder = Pick<Call, 'collection' | 'store'>
const itemsIn = ({ collection, store }: Folder, parentId: number) =>
  collection('libraryFiles').where({ storeId: store.id, parentId })
/** The id of a folder of this store, or 0 for the top. */
function folderOf(call: Folder, id: unknown) {
  if (!Number(id)) return 0
  const folder = own(call, 'libraryFiles', id)
  return folder?.fileType === fileTypes.folder ? folder.id : undefined
}

const extensions: Record<string, number> = { pdf: 3, doc: 3, docx: 3, xls: 3, xlsx: 3, ppt: 3, pptx: 3, txt: 3 }
function typeOf({ type, name }: File) {
  if (type.startsWith('image/')) return fileTypes.picture
  if (type.startsWith('video/')) return fileTypes.film
  return extensions[name.split('.').at(-1)!.toLowerCase()] ?? fileTypes.other
}

/** The same name for a second file gets a number, as on any computer. */
function freeName(fileName: string, siblings: readonly Pick<LibraryFile, 'fileName'>[]) {
  const [, name, extension] = /^(.+?)(\.[^.]*)?$/s.exec(fileName)!
  const isTaken = (wanted: string) => siblings.some((one) => one.fileName === wanted)
  let free = fileName
  for (let number = 1; isTaken(free); number++) free = `${name}(${number})${extension ?? ''}`
  return free
}

function remove(call: Folder, item: Readonly<LibraryFile>) {
  for (const inner of itemsIn(call, item.id)) remove(call, inner)
  call.collection('libraryFiles').remove(item.id)
}

interface FolderForm {
  id?: number
  parentId?: number
  fileName?: string
}
const nameTaken = refuse('已有同名的文件夹')

const endpoints = [
  route('get', 'studio/file/findByParentId/:id', page, (call) => {
    const folder = folderOf(call, call.params.id)
    if (folder === undefined) return refuse('该文件夹不存在或已删除')
    const newestFirst = itemsIn(call, folder).toReversed()
    return ok(newestFirst.toSorted((one, other) => Number(one.fileType > 0) - Number(other.fileType > 0)))
  }),
  route('post', 'file/uploadfile', page, async (call) => {
    const { form, services, collection, store, clerk } = call
    const file = form.get('upfiles')
    const parentId = folderOf(call, form.get('parentId'))
    if (!file || typeof file === 'string') return refuse('请选择文件')
    if (parentId === undefined) return refuse('该文件夹不存在或已删除')
    const url = await services.files.keep(file)
    collection('libraryFiles').insert({
      storeId: store.id,
      parentId,
      fileName: freeName(file.name, itemsIn(call, parentId)),
      fileType: typeOf(file),
      fileSize: file.size,
      url,
      clerkId: clerk.id,
      createTime: momentText(),
    })
    return ok()
  }),
  route('get', 'file/downloadfile/:id', page, async (call) => {
    const file = own(call, 'libraryFiles', call.params.id)
    if (!file?.url) return gone
    return downloadOf(call.services, file.url, file.fileName)
  }),
  route<FolderForm>('post', 'studio/file/createFolder', page, (call) => {
    const { collection, store, clerk, body } = call
    const parentId = folderOf(call, body.parentId)
    const fileName = body.fileName?.trim()
    if (parentId === undefined) return refuse('该文件夹不存在或已删除')
    if (!fileName) return refuse('请输入文件夹名称')
    if (itemsIn(call, parentId).some((item) => item.fileName === fileName)) return nameTaken
    const folder = { fileType: fileTypes.folder, fileSize: 0, url: '' }
    collection('libraryFiles').insert({
      ...folder,
      storeId: store.id,
      clerkId: clerk.id,
      parentId,
      fileName,
      createTime: momentText(),
    })
    return ok()
  }),
  route<FolderForm>('post', 'studio/file/updateFile', page, (call) => {
    const item = own(call, 'libraryFiles', call.body.id)
    const fileName = call.body.fileName?.trim()
    if (!item) return gone
    if (!fileName) return refuse('请输入文件夹名称')
    const others = itemsIn(call, item.parentId).filter(({ id }) => id !== item.id)
    if (others.some((other) => other.fileName === fileName)) return nameTaken
    call.collection('libraryFiles').patch(item.id, { fileName })
    return ok()
  }),
  route('delete', 'studio/file/del/:id', page, (call) => {
    const item = own(call, 'libraryFiles', call.params.id)
    if (!item) return gone
    remove(call, item)
    return ok()
  }),
  route<{ list?: { id: number }[] }>('post', 'studio/file/deleteSelectedFile', page, (call) => {
    for (const { id } of call.body.list ?? []) {
      const item = own(call, 'libraryFiles', id)
      if (item) remove(call, item)
    }
    return ok()
  }),
]

export const fileLibrary: Area = {
  name: 'fileLibrary',
  seeds: { files: seedFiles },
  menu: [{ directory: '素材', name: '文件库', url: page, roles: 'everybody' }],
  endpoints: { openPlatform: endpoints },
}
