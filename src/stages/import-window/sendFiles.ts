import type { ImportFile } from '@/common/imports/imports'
import { omit } from '@/core/helpers/omit'
import { desktopHost } from '@/core/host'
import type { CallResult } from '@/core/request'
import { isPicture, isReadable, takesFolders, unreadableText } from '../imports/fileRules'
import type { ImportBatch } from '../imports/importBatch'
import { unfinishedImports } from '../imports/unfinished'
import type { Copies } from './copies.worker'
import { copyWorkers, type CopyMaker } from './copyMaker'
import { sendForm } from './importWindow.api'

export interface Sending {
  signal: AbortSignal
  copyMaker: CopyMaker
  /** Bytes have left. */
  onProgress: () => void
  onSent: (count: number) => void
}

export const problemOf = (result: Extract<CallResult<unknown>, { ok: false }>) =>
  result.why === 'refused' ? result.msg : '网络异常'

function formOf({ id, kind, stage, header }: ImportBatch, written: ImportFile, file: File, copies: Copies) {
  const { name, webkitRelativePath } = written
  const folder = takesFolders(stage) && { originalFilename: webkitRelativePath || name }
  const fields = { recordId: id, id, type: kind, ...folder, ...omit(header, 'orderNum', 'mobile') }
  const form = new FormData()
  for (const [field, value] of Object.entries(fields)) form.append(field, String(value))
  for (const [start, copy] of Object.entries(copies)) form.append('files', copy, `${start}_${name}`)
  form.append('files', file, name)
  return form
}

/** The next card in the reader has other photos at the same paths. */
const isAsChosen = (file: File, { size = file.size, lastModified = file.lastModified }: ImportFile) =>
  size === file.size && lastModified === file.lastModified

/** Sends a batch's files one after the other, while the copies of the next are made. Returns what stopped it, if anything. */
export async function sendFiles(batch: ImportBatch, { signal, copyMaker, onProgress, onSent }: Sending) {
  const written = await unfinishedImports(batch.header).files(batch)
  if (written.length !== batch.count) return '相关图片路径已经被删除'
  const files = await desktopHost()!.filesOf(written.map(({ path }) => path))

  const ahead: Promise<Copies>[] = []
  let next = 0
  for (const [place, one] of written.entries()) {
    for (; next < files.length && ahead.length <= copyWorkers; next++)
      ahead.push(
        isPicture(written[next]!) ? copyMaker.copiesOf(files[next]!, written[next]!.path, signal) : Promise.resolve({}),
      )
    const file = files[place]!
    const unreadable = async () =>
      !(isAsChosen(file, one) && (await isReadable(file))) && unreadableText(one.webkitRelativePath || one.name)
    const [copies, problem] = await Promise.all([ahead.shift()!, unreadable()])
    if (problem) return problem
    const sent = await sendForm(batch, formOf(batch, one, file, copies), signal, onProgress)
    if (!sent.ok) return (await unreadable()) || problemOf(sent)
    onSent(place + 1)
  }
  copyMaker.forget(written.map(({ path }) => path))
  return undefined
}
