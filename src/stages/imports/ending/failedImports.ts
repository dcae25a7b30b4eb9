/*
 * An import that failed stays written down until a later one takes it up, by bringing what it lacks: staff find their
 * record as they typed it. Of those that this window sends they are told at every start, until they read it.
 */
import { loadFailures } from '@/common/image-server'
import { userKeyOf, type ImportFile, type ImportOwner, type ImportStage } from '@/common/imports/imports'
import { stageIs } from '@/common/order-lists'
import { loadStagePhotos } from '@/common/photos'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { signedInUser, storedUser, userInfo } from '@/common/session'
import { notify } from '@/core/feedback'
import { localValue } from '@/core/storage'
import { stages } from '../../stages'
import type { ImportBatch, ImportedRow, ImportPlan } from '../batch/importBatch'
import { unfinishedImports, type Unfinished } from '../batch/unfinishedImports'
import { loadStageNow } from '../imports.api'
import { processNameOf } from '../sending/uploadRow'
import type { Failed, Step } from './steps'

export type FailedImport = Unfinished<Failed>
type KnownFile = Pick<ImportFile, 'name' | 'size' | 'chosenAs'>

export function isOwnerHere({ header }: ImportPlan) {
  const user = userInfo()
  return user !== undefined && userKeyOf(user) === userKeyOf(header)
}

/** Runs `left` when somebody else, or nobody, is signed in. Returns the way to stop. */
export function onOwnerGone(plan: ImportPlan, left: () => void) {
  const look = () => isOwnerHere(plan) || left()
  const stops = [storedUser.onChange(look), storedUser.onOwnChange(look)]
  return () => stops.forEach((stop) => stop())
}

/** What takes each notice away without its being read. */
const notices = new Map<number, () => void>()

/** Nothing is left to do about it: the order service knows, and staff have read its notice or have it before them. */
export const isSettled = ({ id, state }: Unfinished<Step>) =>
  state.step === 'failed' && state.isReported && (state.isRead || notices.has(id))

const isDone = (stage: ImportStage, row: Partial<ImportedRow>) => stageIs(row[stages[stage].status], 'done')

/** The stage is done, with all the photos that this import lacked: a colleague has brought them since. */
export async function isTakenUpByColleague(batch: FailedImport, now: RoundKey & Partial<ImportedRow>) {
  const { uploadTime } = batch.record
  if (batch.media !== 'photos' || !uploadTime || !isDone(batch.stage, now)) return false
  const files = await unfinishedImports(batch.header).files(batch)
  const photos = await loadStagePhotos({ ...roundKeyOf(now), status: stages[batch.stage].photoStage }, { quiet: true })
  if (!files.length || !photos.ok) return false
  // at the shooting a second camera gives the same names; what is retouched anew has another size
  const keyOf = ({ name, size }: { name: string; size?: number }) =>
    batch.stage === stages.takePhotos.key ? `${size} ${name}` : name
  // an earlier import may have brought what this one was to correct
  const isNew = ({ createTime = '' }: { createTime?: string }) => createTime >= uploadTime
  const there = new Set(photos.data.pictures.filter(isNew).map(keyOf))
  return files.every((file) => there.has(keyOf(file)))
}

const advice = {
  photos: '，请重新导入；不再导入请选择“仅保存记录”',
  videos: '，请在“MV”中重新选择视频；不再导入请不选视频，直接确定',
}

export async function tellFailure(batch: FailedImport) {
  const { id, media, row, header, count, stage, state } = batch
  const store = unfinishedImports<Step>(header)
  const isTakenUp = await store.find(id).then(
    (found) => !found,
    () => false,
  )
  if (isTakenUp || notices.has(id) || !isOwnerHere(batch)) return
  const now = await loadStageNow(row)
  if (now && (await isTakenUpByColleague(batch, now).catch(() => false))) return forget(batch)

  async function noteRead() {
    const now = (await store.find(id))?.state
    if (now?.step === 'failed') await store.setState(id, { ...now, isRead: true })
  }
  function onClose() {
    stopWatching()
    if (notices.get(id) === withdraw)
      void noteRead()
        .catch(console.error)
        .finally(() => notices.delete(id))
  }
  function withdraw() {
    notices.delete(id)
    close()
  }
  const isRecorded = batch.isRecorded ?? (media === 'photos' && now && isDone(stage, now))
  const record = `${media === 'photos' ? stages[stage].name : 'MV'}记录${isRecorded ? '已有' : '尚未保存'}`
  const close = notify(
    `${row.customerName} 的导入没有完成`,
    `${processNameOf(batch)} ${row.arrangeNum}，共${count}个文件：${state.problem}。${record}${state.takenUpBy === 'anyImport' ? '' : advice[media]}。`,
    { onClose },
  )
  const stopWatching = onOwnerGone(batch, withdraw)
  notices.set(id, withdraw)
}

export async function importsOf(owner: ImportOwner, stage: ImportStage, { arrangeNum }: ImportedRow) {
  const all = await unfinishedImports<Step>(owner).all()
  return all.filter((batch) => batch.stage === stage && batch.row.arrangeNum === arrangeNum)
}

export const isFailed = (batch: Unfinished<Step>): batch is FailedImport => batch.state.step === 'failed'

/** Of the signed-in user, oldest first. */
export const failedImportsOf = async (stage: ImportStage, row: ImportedRow) =>
  (await importsOf(signedInUser(), stage, row)).filter(isFailed)

/** Tells the import window to look which of its failures are still written down. */
export const failuresForgotten = localValue<number>('importFailuresForgotten')

export async function forget(batch: ImportBatch) {
  await unfinishedImports(batch.header).remove(batch)
  if (batch.way === 'window') failuresForgotten.set(batch.id)
  notices.get(batch.id)?.()
}

/** At a shooting each spot has a result of its own. */
export const spotOf = (plan: ImportPlan) => (plan.media === 'photos' ? plan.result.photoId : '')

/** Whether two paths agree as far as both are known: a file of a folder may be chosen by itself the second time. */
function mayBeOne(path: string, other: string) {
  const steps = other.split('/').reverse()
  return path.split('/').every((_, place, all) => steps[place] === undefined || steps[place] === all.at(-1 - place))
}

const placeOf = ({ name, webkitRelativePath }: ImportFile) => webkitRelativePath || name

/** Which files the server has refused, as far as their paths there tell: all of them, or undefined. */
export async function refusedFiles(batch: ImportBatch, count: number) {
  const refused = await loadFailures(batch.id, { quiet: true })
  if (!refused.ok) return undefined
  const paths = (refused.data ?? []).map(({ filePath }) => filePath.replaceAll('\\', '/'))
  const files = await unfinishedImports(batch.header)
    .files(batch)
    .catch(() => [])
  const found = files.map(placeOf).filter((place) => paths.some((path) => mayBeOne(place, path)))
  return found.length === count ? found : undefined
}

/** What of an earlier import is still to come after these files. */
async function leftOpen(earlier: Unfinished<Step>, files: KnownFile[]) {
  const { takenUpBy: by, lacks }: Partial<Failed> = isFailed(earlier) ? earlier.state : { takenUpBy: 'allFiles' }
  if (by === 'anyImport') return []
  // a second camera gives the same names, whereas a retouched or mended file has another size
  const pathOf = ({ name, chosenAs = name }: KnownFile) => chosenAs
  function keyOf(file: KnownFile) {
    const name = pathOf(file).split('/').at(-1)!
    return by === 'allFiles' && earlier.stage === stages.takePhotos.key ? `${file.size} ${name}` : name
  }
  const given = new Map<string, string[]>()
  for (const file of files) given.set(keyOf(file), [...(given.get(keyOf(file)) ?? []), pathOf(file)])
  const isGiven = (file: KnownFile) => given.get(keyOf(file))?.some((path) => mayBeOne(path, pathOf(file)))
  const own = await unfinishedImports(earlier.header).files(earlier)
  if (by === 'anyFile' && !lacks) return own.some(isGiven) ? [] : own
  return own.filter((file) => !isGiven(file) && (!lacks || lacks.includes(placeOf(file))))
}

/** Forgets an earlier import that these files make up for. Of one that they complete in part, the rest is still to come. */
async function takeUp(earlier: Unfinished<Step>, files: KnownFile[]) {
  const open = await leftOpen(earlier, files)
  if (!open.length) return forget(earlier)
  if (isFailed(earlier) && earlier.state.lacks)
    await unfinishedImports<Step>(earlier.header).setState(earlier.id, { ...earlier.state, lacks: open.map(placeOf) })
}

/** Forgets the failed imports that these files make up for. Without files: the user has settled the stage's record by hand. */
export async function takeUpWhenBegun(plan: ImportPlan, files?: KnownFile[]) {
  for (const earlier of await failedImportsOf(plan.stage, plan.row)) {
    if (earlier.media !== plan.media) continue
    if (files) await takeUp(earlier, files)
    else if (spotOf(earlier) === spotOf(plan)) await forget(earlier)
  }
}

/** For a batch that has arrived: forgets the earlier ones that it makes up for, and that hadn't failed yet when it began. */
export async function takeUpWhenArrived(batch: ImportBatch) {
  const files = await unfinishedImports(batch.header).files(batch)
  for (const other of await importsOf(batch.header, batch.stage, batch.row)) {
    const isOpen = isFailed(other) || other.state.step === 'sending'
    const isEarlier = other.startedAt < batch.startedAt && other.media === batch.media
    if (isOpen && isEarlier) await takeUp(other, files)
  }
}
