import { computed, onScopeDispose, ref, watch, type Ref } from 'vue'
import { toast } from '@/core/feedback'
import { opens, refusalOf, type FileRules } from './fileRules'
import type { StoredFile, Upload } from './upload'

/** A place in the field: a stored picture, one on its way, or a stored one that is being replaced. */
export interface Picture {
  id: number
  /** Where it is stored; empty until the first upload succeeded. */
  url: string
  /** The upload that is running or has failed. */
  sending?: { file: File; preview: string; share: number; failed: boolean; stop: () => void }
}

interface PictureOptions {
  /** The stored addresses in their order. */
  urls: Ref<string[]>
  /** The record that they belong to, where others change the list too. */
  owner?: () => unknown
  max: () => number
  rules: () => FileRules
  upload: () => Upload
  /** Changes a file before it is sent: makes it smaller, say. */
  prepare: () => ((file: File) => Promise<File>) | undefined
  /** Told what the service said of a file, before its address joins the others. */
  stored: (stored: StoredFile, file: File) => void
}

let lastId = 0

/** So many at once: one photo takes a hundred megabytes while it is made smaller, and a case has many. */
const atOnce = 4

/** The pictures of a form field, each uploaded as soon as it is chosen. */
export function usePictures({ urls, owner, max, rules, upload, prepare, stored: tellStored }: PictureOptions) {
  const pictures = ref<Picture[]>([])
  const stored = () => pictures.value.map(({ url }) => url).filter(Boolean)
  const isBusy = computed(() => pictures.value.some(({ sending }) => sending))
  const isSending = computed(() => pictures.value.some(({ sending }) => sending && !sending.failed))
  /** So many files were taken out of the field again: no picture, or declined. */
  const refusals = ref(0)
  const failed = computed(() => pictures.value.filter(({ sending }) => sending?.failed))

  function endSending(picture: Picture) {
    picture.sending?.stop()
    if (picture.sending) URL.revokeObjectURL(picture.sending.preview)
    picture.sending = undefined
  }

  let ownerBefore = owner?.()
  /** The form shows another record, or was emptied. Where the record is the same, what is on its way arrives there. */
  function follow(next: string[]) {
    const isSame = ownerBefore !== undefined && owner?.() === ownerBefore
    ownerBefore = owner?.()
    if (next.join('\n') === stored().join('\n')) return
    const staying = isSame ? pictures.value.filter(({ url }) => !url || next.includes(url)) : []
    for (const picture of pictures.value) if (!staying.includes(picture)) endSending(picture)
    pictures.value = [
      ...next.map((url) => staying.find((picture) => picture.url === url) ?? { id: ++lastId, url }),
      ...staying.filter(({ url }) => !url),
    ]
  }
  watch(urls, follow, { immediate: true })
  onScopeDispose(() => pictures.value.forEach(endSending))

  const tell = () => (urls.value = stored())
  function reorder(next: Picture[]) {
    pictures.value = next
    tell()
  }

  /** Undefined for what is no picture: sending it again would help nobody. */
  async function prepared(file: File) {
    const ready = (await opens(file)) && (await Promise.resolve(prepare()?.(file) ?? file).catch(() => undefined))
    if (!ready) toast.error(`${file.name} 不是可以打开的${rules().what}`)
    return ready || undefined
  }

  const waiting: (() => void)[] = []
  let running = 0
  async function inTurn<T>(work: () => Promise<T>) {
    if (running === atOnce) await new Promise<void>((go) => waiting.push(go))
    else running++
    try {
      return await work()
    } finally {
      const next = waiting.shift()
      if (next) next()
      else running--
    }
  }

  async function send(picture: Picture, file: File) {
    endSending(picture)
    const ending = new AbortController()
    picture.sending = {
      file,
      preview: URL.createObjectURL(file),
      share: 0,
      failed: false,
      stop: () => ending.abort(),
    }
    const { sending } = picture
    const onProgress = (share: number) => (sending.share = share)
    const result = await inTurn(async () => {
      const ready = ending.signal.aborted ? undefined : await prepared(file)
      return ready && upload()(ready, { signal: ending.signal, onProgress })
    })
    if (ending.signal.aborted) return
    if (!result || (!result.ok && result.why === 'declined')) {
      refusals.value++
      return remove(picture)
    }
    if (!result.ok) {
      sending.failed = true
      return
    }
    endSending(picture)
    tellStored(result.data, file)
    picture.url = result.data.url
    tell()
  }

  /** Files that may be sent. Of several, the user hears which ones aren't among them. */
  function accepted(files: File[]) {
    const refused = new Map<string, string[]>()
    for (const file of files) {
      const refusal = refusalOf(file, rules())
      if (refusal) refused.set(refusal, [...(refused.get(refusal) ?? []), file.name])
    }
    const reasons = [...refused].map(([refusal, names]) => `${names.join('、')}：${refusal.replace(/[!！。]$/, '')}`)
    const [alone] = refused.keys()
    if (alone) toast.error(files.length > 1 ? `未上传 ${reasons.join('；')}` : alone)
    return files.filter((file) => !refusalOf(file, rules()))
  }

  function add(files: File[]) {
    const room = max() - pictures.value.length
    if (files.length > room) {
      // none of them: which ones to leave out is the user's choice
      return void toast.warning(
        rules().tooMany?.(files.length, pictures.value.length) ?? `${rules().what}最多上传${max()}${rules().unit}`,
      )
    }
    for (const file of accepted(files)) {
      pictures.value.push({ id: ++lastId, url: '' })
      void send(pictures.value.at(-1)!, file)
    }
  }

  function replace(picture: Picture, file: File) {
    if (accepted([file]).length) void send(picture, file)
  }

  const retry = (picture: Picture) => picture.sending && void send(picture, picture.sending.file)

  /** Gives up a running or failed upload first; only then a stored picture. */
  function remove(picture: Picture) {
    const keepsOld = picture.sending && picture.url
    endSending(picture)
    if (keepsOld) return
    reorder(pictures.value.filter(({ id }) => id !== picture.id))
  }

  function move(picture: Picture, by: number) {
    const rest = pictures.value.filter(({ id }) => id !== picture.id)
    const place = pictures.value.indexOf(picture) + by
    if (place >= 0 && place <= rest.length) reorder(rest.toSpliced(place, 0, picture))
  }

  return { pictures, isBusy, isSending, failed, refusals, add, replace, retry, remove, move, reorder }
}
