import { computed, onScopeDispose, reactive, ref } from 'vue'
import { groupOrderSystem } from '@/common/apis'
import { ask } from '@/core/feedback'
import type { CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { showcaseUpload } from '../showcaseUpload'

interface Picture {
  file: File
  /** The folder in which it lies names its case. */
  caseName: string
  /** What is sent of it, from 0 to 1. */
  share: number
  isStored: boolean
  /** Why it wasn't taken. */
  problem: string
}

const atOnce = 4
const pause = 3000
/** One that doesn't get through although the network is there is given up after so many tries: two minutes at least. */
const mostMisses = 40

const byName = new Intl.Collator('zh-CN', { numeric: true }).compare

/** The service is out of reach, or whoever forwards to it says so. */
const isCutOffBy = (result: Extract<CallResult<unknown>, { ok: false }>) =>
  result.why === 'failed' && !(result.status && result.status < 500)

/** What signs each upload stands beside the storage. */
async function isNetworkThere() {
  const signed = await groupOrderSystem.post('/cloud/getSignedUrl', { uploadType: 1, fileType: 0 }, { quiet: true })
  return signed.ok || !isCutOffBy(signed)
}

/** Whose path has three parts: the chosen folder, one in it, the picture. */
function caseNameOf({ type, webkitRelativePath }: File) {
  const [, folder, name, ...deeper] = webkitRelativePath.split('/')
  return type.startsWith('image/') && name && !deeper.length ? folder : undefined
}

/** The same file, however often it is chosen. */
const signOf = ({ webkitRelativePath, size, lastModified }: File) => [webkitRelativePath, size, lastModified].join()

/** Makes a case of each folder of pictures. A network that fails only holds it up. */
export function useFolderUpload() {
  const pictures = ref<Picture[]>([])
  const skipped = ref<string[]>([])
  const isCutOff = ref(false)
  /** By case, in megabytes, as the service tells it. */
  const sizes = reactive<Record<string, number>>({})
  const ending = new AbortController()
  onScopeDispose(() => ending.abort())

  const isOpen = ({ isStored, problem }: Picture) => !isStored && !problem
  useUnsavedWork(() => pictures.value.some(isOpen))

  const storedCount = computed(() => pictures.value.filter(({ isStored }) => isStored).length)
  /** Of all that can still be stored. */
  const percentage = computed(() => {
    const sum = (part: (picture: Picture) => number) =>
      pictures.value.reduce((bytes, picture) => (picture.problem ? bytes : bytes + part(picture)), 0)
    const all = sum(({ file }) => file.size)
    if (!all) return 0
    const sent = sum(({ file, share, isStored }) => file.size * (isStored ? 1 : Math.min(share, 0.99)))
    return Math.floor((sent / all) * 100)
  })

  const cases = computed(() => {
    const names = [...new Set(pictures.value.map(({ caseName }) => caseName))]
    return names.map((caseName) => {
      const own = pictures.value.filter((picture) => picture.caseName === caseName)
      return {
        caseName,
        size: sizes[caseName],
        total: own.length,
        stored: own.filter(({ isStored }) => isStored).length,
        isRunning: own.some(isOpen),
        failed: own.filter(({ problem }) => problem),
      }
    })
  })

  /** Cases are sent side by side, the pictures of one in their order: the first becomes its cover. */
  const waiting: Picture[] = []
  const underWay = new Set<string>()
  function takeNext() {
    const place = waiting.findIndex(({ caseName }) => !underWay.has(caseName))
    return place < 0 ? undefined : waiting.splice(place, 1)[0]
  }

  async function sendInTurn() {
    for (let next = takeNext(); next && !ending.signal.aborted; next = takeNext()) {
      underWay.add(next.caseName)
      try {
        await send(next)
      } finally {
        underWay.delete(next.caseName)
      }
    }
  }

  function enqueue(added: Picture[]) {
    waiting.push(...added)
    const idle = atOnce - underWay.size
    for (let one = 0; one < idle; one++) void sendInTurn()
  }

  async function send(picture: Picture) {
    const upload = showcaseUpload('folder', picture.caseName)
    const onProgress = (share: number) => (picture.share = share)
    for (let misses = 0; ;) {
      const result = await upload(picture.file, { onProgress, signal: ending.signal, quiet: true })
      if (ending.signal.aborted) return
      if (result.ok) {
        isCutOff.value = false
        picture.isStored = true
        sizes[picture.caseName] = Math.max(result.data.size || 0, sizes[picture.caseName] ?? 0)
        return
      }
      picture.share = 0
      if (isCutOffBy(result) && (await isNetworkThere())) misses++
      if (!isCutOffBy(result) || misses === mostMisses) {
        isCutOff.value = false
        picture.problem = misses === mostMisses ? '云存储没有接收' : result.msg || '上传失败'
        return
      }
      isCutOff.value = true
      await new Promise((done) => setTimeout(done, pause))
    }
  }

  /** Who chooses a folder again may only want what is missing of it. */
  async function add(chosen: File[]) {
    const known = new Map(pictures.value.map((picture) => [signOf(picture.file), picture]))
    const inOrder = chosen.toSorted((one, other) => byName(one.webkitRelativePath, other.webkitRelativePath))
    const again = inOrder.flatMap((file) => known.get(signOf(file)) ?? [])
    const failed = again.filter(({ problem }) => problem)
    const count = again.length - failed.length
    const isTwice = count > 0 && (await ask(`其中 ${count} 张图片刚才已经上传，再传一次会重复。仍要再传一次吗？`))
    const left = new Set((isTwice ? failed : again).map(({ file }) => signOf(file)))
    const files = inOrder.filter((file) => !left.has(signOf(file)))
    retry(failed)

    const from = pictures.value.length
    for (const file of files) {
      const caseName = caseNameOf(file)
      if (caseName) pictures.value.push({ file, caseName, share: 0, isStored: false, problem: '' })
      else skipped.value.push(file.webkitRelativePath)
    }
    enqueue(pictures.value.slice(from))
  }

  function retry(failed: Picture[]) {
    for (const picture of failed) picture.problem = ''
    enqueue(failed)
  }

  return { cases, skipped, storedCount, percentage, isCutOff, add, retry }
}
