import { onScopeDispose, ref } from 'vue'
import { useSingleSave } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { inTurn } from '@/core/helpers/turns'
import { useUnsavedWork } from '@/core/unsavedWork'
import { loadFolder, uploadFile, type LibraryFile } from './fileLibrary.api'

export interface Upload {
  key: number
  file: File
  folderId: number
  /** What is sent of it, from 0 to 1. */
  share: number
  /** Why it isn't stored. */
  problem: string
}

let lastKey = 0

const singleIn = (folderId: number) =>
  useSingleSave<File, unknown, LibraryFile>({
    load: () => loadFolder(folderId),
    idOf: ({ id }) => id,
    isSame: ({ fileName }, { name }) => fileName === name,
    answerOf: () => undefined,
  })

/** Files on their way into the library, one after another. `stored` is told the folder of each. */
export function useUploads(stored: (folderId: number) => unknown) {
  const uploads = ref<Upload[]>([])
  useUnsavedWork(() => uploads.value.some(({ problem }) => !problem))

  /** By upload: one without an answer may have arrived, and isn't stored again when it is retried. */
  const singles = new Map<number, ReturnType<typeof singleIn>>()

  let running: { key: number; ending: AbortController } | undefined
  onScopeDispose(() => {
    uploads.value = []
    running?.ending.abort()
  })

  function add(files: File[], folderId: number) {
    for (const file of files) {
      const key = ++lastKey
      singles.set(key, singleIn(folderId))
      uploads.value.push({ key, file, folderId, share: 0, problem: '' })
      enqueue(key)
    }
  }

  const sending = inTurn()
  const enqueue = (key: number) => void sending(() => send(key))

  async function send(key: number) {
    const upload = uploads.value.find((one) => one.key === key)
    if (!upload) return
    const { file, folderId } = upload
    const ending = new AbortController()
    running = { key, ending }
    const onProgress = (share: number) => (upload.share = share)
    const result = await singles.get(key)!.save(file, () => uploadFile(folderId, file, onProgress, ending.signal))
    running = undefined
    if (ending.signal.aborted) return
    if (!result.ok) {
      upload.problem = result.msg || '上传失败'
      return void toast.error('上传失败！')
    }
    remove(upload)
    toast.success('上传成功')
    await stored(folderId)
  }

  function retry(upload: Upload) {
    Object.assign(upload, { share: 0, problem: '' })
    enqueue(upload.key)
  }

  function remove({ key }: Upload) {
    uploads.value = uploads.value.filter((one) => one.key !== key)
    singles.delete(key)
    if (running?.key === key) running.ending.abort()
  }

  return { uploads, add, retry, remove }
}
