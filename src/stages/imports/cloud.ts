import dayjs from 'dayjs'
import { loadStagePhotos } from '@/common/photos'
import { readServerClock } from '@/common/serverNow'
import { ask, askWhether } from '@/core/feedback'
import { loadUploadPolicy, postToStorage } from '@/core/uploads'
import { stages } from '../stages'
import { isReadable, named, someOf, unreadableText, type ChosenFile } from './fileRules'
import type { ImportPlan } from './importBatch'
import type { Transfer } from './ownImports'
import { cancelled, failed } from './ownSteps'

const atOnce = 3

/**
 * Cloud storage replaces a photo of the same name, and at a shooting a second camera gives the same names: the user says
 * what is meant. Undefined when nothing is to be imported.
 */
export async function settleNamesakes({ stage, row }: ImportPlan, files: ChosenFile[]) {
  if (stage !== stages.takePhotos.key) return files
  const query = { orderId: row.orderId, growNum: row.growNum, status: stages[stage].photoStage }
  const known = await loadStagePhotos(query)
  if (!known.ok) return undefined
  const beside = known.data.pictures.map(({ name }) => name)
  const taken = new Set(beside)
  const namesakes = files.filter(({ name }) => taken.has(name))
  if (!namesakes.length) return files
  const replaces = await askWhether(
    `该订单已有${namesakes.length}张同名照片（${someOf(namesakes)}）。重新导入同一批照片请选“覆盖”；如果是另一台相机拍的，请选“都保留”。`,
    { yes: '覆盖', no: '都保留' },
  )
  if (replaces === undefined) return undefined
  return replaces ? files : named(files, { beside })
}

/** The address of the stored photo, or why it isn't stored. */
async function upload(
  { file, name }: ChosenFile,
  folder: string,
  signal: AbortSignal,
): Promise<{ address: string } | { problem: string }> {
  if (!(await isReadable(file))) return { problem: unreadableText(name) }
  const because = ({ msg }: { msg: string }) => ({ problem: `名称${name}的图片上传报错：${msg}` })
  const policy = await loadUploadPolicy('t_sorvane_order_img', 'img_url', { quiet: true })
  if (!policy.ok) return because(policy)
  const { host, fields } = policy.data
  const key = fields.dir + folder + name
  const stored = await postToStorage(host, { ...fields, key }, file, { signal, quiet: true })
  return stored.ok ? { address: `${host}/${key}` } : because(stored)
}

/** Sends each photo to cloud storage, and those that failed as often as the user wants. */
export const sendToCloud: Transfer = async ({ header }, files, { signal, onSent }) => {
  const month = dayjs(await readServerClock()).format('YYYYMM')
  const folder = `erp/${header.storeId}/${month}/${header.orderId}/${header.growNum}/${header.status}/`
  const addresses = new Map<ChosenFile, string>()
  let lastProblem = ''

  async function sendAll(waiting: ChosenFile[]) {
    for (let next; !signal.aborted && (next = waiting.shift());) {
      const sent = await upload(next, folder, signal)
      if ('address' in sent) addresses.set(next, sent.address)
      else lastProblem = sent.problem
      onSent(addresses.size / files.length)
    }
  }

  const unsent = () => files.filter((file) => !addresses.has(file))
  const wantsAgain = (left: ChosenFile[]) =>
    ask(`有${left.length}张照片上传失败：${someOf(left)}。${lastProblem}`, {
      title: '上传失败',
      confirm: '重新上传',
      cancel: '放弃',
      type: 'error',
    })
  do {
    const waiting = unsent()
    await Promise.all(Array.from({ length: atOnce }, () => sendAll(waiting)))
    if (signal.aborted && unsent().length) return cancelled
  } while (unsent().length && (await wantsAgain(unsent())))

  if (!addresses.size) return failed('上传失败')
  return { step: 'uploaded', addresses: files.flatMap((file) => addresses.get(file) ?? []) }
}
