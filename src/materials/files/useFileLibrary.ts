import { computed, ref } from 'vue'
import { exportList, lossOfAll, runAction, runDelete, useFormDialog, useList, type Loss } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import { required } from '@/core/helpers/texts'
import { ignoreSecondClick } from '@/core/presses'
import { alreadyDone, notSent } from '@/core/request'
import {
  deleteFile,
  deleteFiles,
  fetchContent,
  folderType,
  loadFolder,
  saveFolder,
  type FolderForm,
  type LibraryFile,
} from './fileLibrary.api'
import { useUploads } from './useUploads'

export const isFolder = ({ fileType }: LibraryFile) => Number(fileType) === folderType

const deletion = { ask: '此操作将永久删除该文件, 是否继续?' }

async function lossWith(items: LibraryFile[]): Loss {
  const folders = items.filter(isFolder)
  const contents = await Promise.all(folders.map(({ id }) => loadFolder(id)))
  const full = folders.filter((_, place) => {
    const found = contents[place]!
    return found.ok && found.data?.length
  })
  const names = full.map(({ fileName }) => `“${fileName}”`).join('、')
  return lossOfAll(contents, full.length > 0 && `${names}里还有文件。`)
}

export function useFileLibrary() {
  /** From the top down to the folder that is shown. */
  const trail = ref([{ id: 0, name: '全部文件' }])
  const folderId = computed(() => trail.value.at(-1)!.id)
  const list = useList(() => loadFolder(folderId.value), { about: () => folderId.value })
  const ticked = ref<LibraryFile[]>([])

  function goTo(id: number) {
    const place = trail.value.findIndex((folder) => folder.id === id)
    const isShown = id === folderId.value
    trail.value = trail.value.slice(0, place + 1)
    return isShown ? list.reload() : undefined
  }
  function enter({ id, fileName }: LibraryFile) {
    ignoreSecondClick() // folders are double-clicked by habit, and their contents come at once
    trail.value.push({ id, name: fileName })
  }

  const { uploads, add, retry, remove } = useUploads((id) => id === folderId.value && list.reload())

  const dialog = useFormDialog({
    blank: (): FolderForm => ({ id: '', fileName: '' }),
    fromRow: ({ id, fileName }: LibraryFile): FolderForm => ({ id, fileName }),
    rules: { fileName: required('请输入文件夹名称') },
    save: (form) => saveFolder(form, folderId.value),
    list,
  })

  const rowActions: RowAction<LibraryFile>[] = [
    { text: '重命名', shown: isFolder, run: (row) => dialog.edit(row) },
    {
      text: '下载',
      shown: (row) => !isFolder(row),
      run: (row) =>
        runAction({
          send: async () => {
            const isSaved = await exportList({ kind: 'file', fileName: row.fileName, send: () => fetchContent(row) })
            return isSaved ? alreadyDone : notSent
          },
        }),
    },
    {
      text: '删除',
      isDanger: true,
      run: (row) =>
        runDelete({ ...deletion, loss: () => lossWith([row]), send: () => deleteFile(row), after: list.reload }),
    },
  ]
  function removeTicked() {
    const chosen = ticked.value
    return runDelete({
      ...deletion,
      loss: () => lossWith(chosen),
      send: () => deleteFiles(chosen),
      after: list.reload,
    })
  }

  return {
    trail,
    list,
    ticked,
    goTo,
    enter,
    dialog,
    rowActions,
    removeTicked,
    uploads,
    addFiles: (files: File[]) => add(files, folderId.value),
    retry,
    removeUpload: remove,
  }
}
