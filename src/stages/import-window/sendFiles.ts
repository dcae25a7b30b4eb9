import { promiseTimeout } from '@vueuse/core'
import type { ImportFile } from '@/common/imports/imports'
import { omit } from '@/core/helpers/omit'
import { desktopHost } from '@/core/host'
import type { CallResult } from '@/core/request'
import type { ImportBatch } from '../imports/batch/importBatch'
import { unfinishedImports } from '../imports/batch/unfinishedImports'
import { isReadable, sentNames, takesFolders, unreadableText } from '../imports/choice/fileRules'
import { copiesOf, type Copies } from './copies'
import { sendForm } from './importWindow.api'

/** For so many photos copies are made or lie ready while one is sent. */
const lead = 6

export interface Sending {
  signal: AbortSignal
  /** Bytes have left. */
  onProgress: () => void
  onSent: (count: number) => void
}

export const problemOf = (result: Extract<CallResult<unknown>, { ok: false }>) =>
  result.why === 'refused' ? result.msg : '网络异常'

/** Where photos are sorted into folders, every server is told the folder; `paths` is for those that want it elsewhere too. */
function formOf(
  { id, kind, stage, header }: ImportBatch,
  written: ImportFile,
  name: string,
  file: File,
  copies: Copies,
) {
  const { webkitRelativePath = '' } = written
  const place = takesFolders(stage) ? { originalFilename: webkitRelativePath } : {}
  const paths = JSON.stringify([webkitRelativePath || written.name])
  const about = { ...omit(header, 'orderNum', 'mobile'), importActiveName: kind }
  const fields = { recordId: id, id, type: kind, ...place, ...about, paths }
  const form = new FormData()
  for (const [field, value] of Object.entries(fields)) form.append(field, String(value))
  for (const [start, copy] of Object.entries(copies.files)) form.append('files', copy, `${start}_${name}`)
  form.append('files', file, name)
  return form
}

/** The next card in the reader has other photos at the same paths. */
const isAsChosen = (file: File, { size = file.size, lastModified = file.lastModified }: ImportFile) =>
  size === file.size && lastModified === file.lastModified

/** Sends a batch's files one after the other, while the copies of the next are made. Returns what stopped it, if anything. */
export async function sendFiles(batch: ImportBatch, { signal, onProgress, onSent }: Sending) {
  const written = await unfinishedImports(batch.header).files(batch)
  if (written.length !== batch.count) return '相关图片路径已经被删除'
  const files = await desktopHost()!.filesOf(written.map(({ path }) => path))
  const names = takesFolders(batch.stage) ? written.map(({ name }) => name) : sentNames(written)

  async function prepare(place: number) {
    const one = written[place]!
    const file = files[place]!
    const copies = await copiesOf(one)
    const unreadable = async () =>
      !(isAsChosen(file, one) && (await isReadable(file))) && unreadableText(one.webkitRelativePath || one.name)
    const problem = await unreadable()
    async function send() {
      const sent = await sendForm(batch, formOf(batch, one, names[place]!, file, copies), signal, onProgress)
      return !sent.ok && ((await unreadable()) || problemOf(sent))
    }
    return { send: async () => problem || send(), drop: copies.drop }
  }

  const ahead: ReturnType<typeof prepare>[] = []
  function prepareNext(place: number) {
    while (ahead.length <= lead && place + ahead.length < files.length) ahead.push(prepare(place + ahead.length))
  }

  try {
    prepareNext(0)
    for (let place = 0; place < files.length; place++) {
      const { send, drop } = await ahead.shift()!
      // the photo leaves first: everything else has time while it is on its way
      const meanwhile = promiseTimeout(0).then(() => {
        onSent(place)
        prepareNext(place + 1)
      })
      const [problem] = await Promise.all([send(), meanwhile])
      setTimeout(drop)
      if (problem) return problem
    }
    return undefined
  } finally {
    for (const prepared of ahead) void prepared.then(({ drop }) => drop())
  }
}
