import { erpApi } from '@/common/apis'
import { anyReply, imageServerAddress } from '@/common/image-server'
import { progressHandler } from '@/common/uploads/upload'
import { omit } from '@/core/helpers/omit'
import { post } from '@/core/request'
import { plainImport } from '../../importKinds'
import { stages } from '../../stages'
import { kindFields, loadCounts, type ImportBatch } from '../batch/importBatch'
import {
  isArchive,
  isReadable,
  pathOf,
  sentNames,
  takesFolders,
  unreadableText,
  type ChosenFile,
} from '../choice/fileRules'
import type { Transfer } from '../ending/ownImports'
import { cancelled, failed, patience, pollEvery, shareOf } from '../ending/steps'

/** The browser reads the files from the disk while it sends them. `paths` tells a server that cares where each was chosen. */
function formOf(batch: ImportBatch, files: ChosenFile[]) {
  const { id, stage, kind, header } = batch
  const first = takesFolders(stage)
    ? { recordId: id, isRepaire: kind, type: plainImport }
    : { recordId: id, id, type: kind }
  const fields = { ...first, ...omit(header, 'orderNum', 'mobile'), ...kindFields(batch) }
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value))
  form.append('paths', JSON.stringify(files.map(pathOf)))
  const names = sentNames(files)
  for (const [place, { file }] of files.entries()) form.append('files', file, names[place])
  return form
}

async function findUnreadable({ stage }: ImportBatch, files: ChosenFile[]) {
  const areReadable = await Promise.all(files.map(({ file }) => isReadable(file)))
  const gone = files.find((_, place) => !areReadable[place])
  if (!gone) return undefined
  const others = files.filter((_, place) => areReadable[place]).map(pathOf)
  // A page may have been deleted on purpose. But a card that was pulled too early is followed by the second camera's,
  // with the same names.
  const mayStayAway = stage !== stages.takePhotos.key && others.length > 0
  return failed(unreadableText(pathOf(gone)), 'allFiles', mayStayAway ? others : undefined)
}

/** Whether a stage can take this way in a store without an image server: the order service then takes the form. */
export const goesToOrderService = (stage: ImportBatch['stage']) => stage === stages.design.key

/** Sends all files in one form. */
export const sendDirectly: Transfer = async (batch, files, { signal, onSent, onCounted }) => {
  const unreadable = await findUnreadable(batch, files)
  if (unreadable) return unreadable

  const path = batch.media === 'videos' ? '/video/import' : '/img/import'
  const request = post((await imageServerAddress(path)) ?? 'sorvane/picture/import', formOf(batch, files))
  if (signal.aborted) return cancelled

  const hasArchive = files.some(isArchive)
  let sent = 0
  // only to be shown: what the server counts before it has answered proves nothing
  const watching = setInterval(async () => {
    const counts = sent === 1 && (await loadCounts(batch.id))
    if (counts && counts.ok) onCounted(shareOf(batch, counts.data, hasArchive))
  }, pollEvery(batch))

  const onUploadProgress = progressHandler((share) => {
    sent = share
    onSent(share)
  })
  // A form that has left whole isn't broken off, for the server may still be reading it: only the waiting ends.
  const breaking = new AbortController()
  const leftToServer = new Promise<undefined>((left) =>
    signal.addEventListener('abort', () => (sent < 1 ? breaking.abort() : left(undefined))),
  )
  const sending = { ...request, signal: breaking.signal, onUploadProgress, timeout: patience.sent }
  // only code 0 refuses the form; whatever else is answered, the counts tell what has arrived
  const posting = erpApi.send(sending, { refusalCodes: [0], envelope: anyReply, quiet: true })
  const reply = await Promise.race([posting, leftToServer])
  clearInterval(watching)

  if (!reply || reply.ok) {
    onSent(1)
    return { step: 'sent', hasArchive }
  }
  if (reply.why === 'refused') return failed(reply.msg)
  if (breaking.signal.aborted) return cancelled
  // it may be only the answer that was lost, so the server is asked
  return (await findUnreadable(batch, files)) ?? { step: 'sending', hasArchive }
}
