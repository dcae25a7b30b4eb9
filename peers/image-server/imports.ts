import { basename } from 'node:path'
import { taskStates, taskTypes } from '../../facts/photos'
import { cloudAddress } from '../cloud/policy'
import { roundOf } from '../common/orders/records'
import type { UploadRecord } from '../common/stages/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { refusalOfResult } from '../stages/applyResult'
import { importers } from '../stages/menu'
import { isArchive, unpack, unpackedPath } from './archives'
import type { Arrived } from './disk'
import { findTask, isOver, taskGone } from './monitor'
import { shotLength, shotOf } from './shotOf'
import { countFailure, storePhoto } from './storePhoto'
import { finishImport } from './tasks'
import { withForm, type ArrivedForm } from './withForm'

type Task = Readonly<UploadRecord>

/** An import, which only whoever began it fills and ends. */
export function findImport(call: Call<unknown>, id: unknown) {
  const task = findTask(call, id)
  return task?.type === taskTypes.import && task.clerkId === call.clerk.id ? task : undefined
}

/** A photo's place in its stage. */
export function placeOf(path: string) {
  const steps = path.split('/')
  const name = steps.pop()!
  return { name, folder: steps.join('/') }
}

/** An import is over when all its files are counted. */
function finishIfCounted(call: Call<unknown>, id: number) {
  const { finishNum, imgNum } = call.collection('uploadRecords').find(id)!
  if (finishNum >= imgNum) finishImport(call, id)
}

/** Stores the files of a form; of an archive, the photos in it. */
async function storeAll(call: Call<unknown>, task: Task, { fields, files }: ArrivedForm, inCloud: boolean) {
  const { disk } = call.services
  const archives = files.filter(isArchive)
  const unpacked = await Promise.all(archives.map((archive) => unpack(disk, archive)))
  const broken = archives.filter((_, place) => !unpacked[place]!.length)
  // two archives may hold the same names
  const inArchive = (photos: Arrived[], place: number) =>
    photos.map((photo) => ({ ...photo, name: unpackedPath(archives[place]!, photo) }))
  const arrived = [...files.filter((file) => !isArchive(file)), ...unpacked.flatMap(inArchive)]
  // an archive may lie beside the folder that it was made of
  const all = [...new Map(arrived.map((file) => [`${file.digest} ${file.name}`, file])).values()]
  if (archives.length) call.collection('uploadRecords').patch(task.id, { imgNum: all.length + broken.length })
  try {
    for (const { name } of broken) countFailure(call, task, name, '压缩包已损坏，或里面没有照片')
    for (const file of all) {
      const { name, folder } = placeOf(file.name)
      await storePhoto(call, task, { ...file, name }, { type: Number(fields.type) || 0, folder, inCloud })
    }
  } finally {
    unpacked.flat().forEach(disk.drop)
  }
}

/** Where each file was chosen; a client that doesn't say so sends names alone. */
export const pathsIn = ({ paths = '[]' }: ArrivedForm['fields']) => JSON.parse(paths) as string[]

/** A form with any number of files. Those of a store without an image server lie in cloud storage alone. */
const receive = (inCloud: boolean) => (call: Call<unknown>) =>
  withForm(call, async ({ fields, files }) => {
    const paths = pathsIn(fields)
    const form = { fields, files: files.map((file, place) => ({ ...file, name: paths[place] ?? file.name })) }
    const task = findImport(call, form.fields.recordId)
    if (!task) return taskGone
    const refusal = refusalOfResult(call, task)
    if (refusal) return refusal
    if (!form.files.length) return refuse('没有收到文件')
    await storeAll(call, task, form, inCloud)
    finishIfCounted(call, task.id)
    return ok()
  })

/** What follows store, month, order, shooting and stage in the key of a photo: its import, and its name there. */
const inStage = /\/erp\/(?:\d+\/){5}(\d+)\/(.+)$/

/** Files what a client has put into cloud storage by itself. */
async function registerAddresses(
  call: Call<{ orderId?: number; growNum?: number; status?: string; OssUrl?: string[]; paths?: string[] }>,
) {
  const { body, collection } = call
  const refusal = refusalOfResult(call, body)
  if (refusal) return refusal
  const keys = (body.OssUrl ?? []).map((address) => address.replace(`${cloudAddress}/`, ''))
  if (!keys.length) return refuse('没有照片地址')
  const isStored = (key: string) =>
    key.startsWith(`${call.store.id}/`) && collection('cloudObjects').where({ key }).length
  if (!keys.every(isStored)) return refuse('有照片没有上传到云端，请重新导入')

  const parts = keys.map((key) => inStage.exec(key) ?? [])
  const task = findImport(call, parts[0]![1])
  if (!task || roundOf(call, task) !== roundOf(call, body)) return taskGone
  if (task.status !== Number(body.status) || parts.some(([, id]) => id !== String(task.id))) return taskGone
  for (const [place, key] of keys.entries()) {
    const [object] = collection('cloudObjects').where({ key })
    const file = basename(object!.file)
    const head = `bytes=0-${shotLength - 1}`
    const stored = call.services.files.serve(file, head)
    const size = Number(stored.headers.get('content-range')?.split('/')[1])
    const shot = shotOf(Buffer.from(await stored.arrayBuffer()))
    // the storage gives equal content one name; with it the address changes when the content does
    const digest = file.split('.')[0]!
    const cloudUrl = `${cloudAddress}/${key.split('/').map(encodeURIComponent).join('/')}?v=${digest.slice(0, 12)}`
    const { name, folder } = placeOf(body.paths?.[place] ?? parts[place]![2]!)
    await storePhoto(call, task, { name, cloudUrl, digest, size, shot }, { folder })
  }
  finishIfCounted(call, task.id)
  return ok()
}

function reportFailed(call: Call) {
  const task = findImport(call, call.body.id)
  if (!task) return taskGone
  if (Number(call.body.importStatus) !== taskStates.failed) return refuse('只能把导入标记为失败')
  if (!isOver(task))
    call
      .collection('uploadRecords')
      .patch(task.id, { importStatus: taskStates.failed, finishTime: momentText(), topIndex: 0 })
  return ok()
}

const streams = { streams: true }

export const importEndpoints = [
  route('post', 'img/import', importers, receive(false), streams),
  route('post', 'video/import', importers, receive(false), streams),
]

/** The order service's share in the imports. */
export const importRecordEndpoints = [
  route('post', 'sorvane/erpOrder/updateUploadRecordStatus', importers, reportFailed),
  route('post', 'sorvane/picture/import', importers, receive(true), streams),
  route('post', 'sorvane/picture/saveOrderImg', importers, registerAddresses),
]
