import { promiseTimeout } from '@vueuse/core'
import dayjs from 'dayjs'
import { readServerClock } from '@/common/serverNow'
import { loadUploadPolicy, postToStorage } from '@/common/uploads'
import { ask } from '@/core/feedback'
import { sessionKey } from '@/core/session'
import { pathOf, sentNames, someOf, unreadableText, type ChosenFile } from '../choice/fileRules'
import type { Transfer } from '../ending/ownImports'
import { cancelled, failed } from '../ending/steps'
import { faultOf } from './wholeFile'

const atOnce = 3

/** The storage tells by its status alone that it has a file. What comes as a page is no answer of its own, or its fault. */
const storedAt = (address: string) => ({
  envelope: (body: unknown) =>
    typeof body === 'string' && body.trimStart().startsWith('<') ? undefined : { code: 1, msg: '', data: address },
})

/** Where the session has ended, the import goes on once its owner has signed in again; anybody else ends it. */
async function loadPolicy(signal: AbortSignal): ReturnType<typeof loadUploadPolicy> {
  const session = sessionKey()
  const policy = await loadUploadPolicy('t_sorvane_order_img', 'img_url', { quiet: true })
  if (policy.ok || policy.why !== 'moved') return policy
  while (sessionKey() === session && !signal.aborted) await promiseTimeout(500)
  return signal.aborted ? policy : loadPolicy(signal)
}

/** The address of the stored photo, or why it isn't stored. */
async function upload(
  { file, name }: ChosenFile,
  place: string,
  signal: AbortSignal,
): Promise<{ address: string } | { problem: string }> {
  // the storage takes whatever comes
  const fault = await faultOf(file)
  if (fault) return { problem: fault === 'unreadable' ? unreadableText(name) : `文件 ${name} 已损坏，无法导入` }
  const because = ({ msg }: { msg: string }) => ({ problem: `名称${name}的图片上传报错：${msg}` })
  const policy = await loadPolicy(signal)
  if (!policy.ok) return because(policy)
  const { host, fields } = policy.data
  const key = fields.dir + place
  const address = `${host}/${key}`
  const stored = await postToStorage(host, { ...fields, key }, file, { signal, quiet: true }, storedAt(address))
  return stored.ok ? { address } : because(stored)
}

/** Sends each photo to cloud storage, and those that failed as often as the user wants. */
export const sendToCloud: Transfer = async ({ id, header }, files, { signal, onSent }) => {
  const month = dayjs(await readServerClock()).format('YYYYMM')
  // The storage has one content at each place, and a second camera has the same names: each import has a folder.
  const folder = `erp/${header.storeId}/${month}/${header.orderId}/${header.growNum}/${header.status}/${id}/`
  const names = sentNames(files)
  const places = new Map(files.map((file, place) => [file, folder + names[place]]))
  const addresses = new Map<ChosenFile, string>()
  let lastProblem = ''

  async function sendAll(waiting: ChosenFile[]) {
    while (waiting.length && !signal.aborted) {
      const next = waiting.shift()!
      const sent = await upload(next, places.get(next)!, signal)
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
  const lacks = unsent().map(pathOf)
  const arrived = files.filter((file) => addresses.has(file))
  const paths = arrived.map(pathOf)
  return { step: 'uploaded', addresses: arrived.map((file) => addresses.get(file)!), paths, lacks }
}
