import { taskStates, taskTypes } from '../../facts/photos'
import { logOperation } from '../common/operationLog'
import { keyOf } from '../common/orders/records'
import type { UploadRecord } from '../common/stages/records'
/* Imports that come from a client's import window: admitted, sent file by file, and closed by a sync. */
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { applyResult, refusalOfResult, type StageResult } from '../stages/applyResult'
import { importers } from '../stages/menu'
import { findImport, pathsIn, placeOf } from './imports'
import { findTask, taskGone, taskRow } from './monitor'
import { storePhoto } from './storePhoto'
import { finishImport } from './tasks'
import { withForm } from './withForm'

type Sync = StageResult & { id?: number; actionId?: number; content?: string }

function tellLoad(call: Call) {
  const imports = (importStatus: number) =>
    call.collection('uploadRecords').where({ storeId: call.store.id, type: taskTypes.import, importStatus })
  const pinned = imports(taskStates.waiting).filter(({ topIndex }) => topIndex)
  return ok({
    count: imports(taskStates.running).filter(({ id }) => id !== Number(call.body.id)).length,
    topRecords: pinned.toSorted((one, other) => other.topIndex - one.topIndex).map((task) => taskRow(call, task)),
  })
}

function noteStart(call: Call) {
  const task = findImport(call, call.body.id)
  if (!task) return taskGone
  const started = { importStatus: taskStates.running, startTime: momentText(), finishTime: '', topIndex: 0 }
  if (task.importStatus !== taskStates.done) call.collection('uploadRecords').patch(task.id, started)
  return ok()
}

/** The photo is the form's last file. Its copies stand before it; this server makes its own. */
const receivePhoto = (call: Call<unknown>) =>
  withForm(call, async ({ fields, files }) => {
    const task = findImport(call, fields.recordId)
    if (!task) return taskGone
    const refusal = refusalOfResult(call, task)
    if (refusal) return refusal
    const photo = files.at(-1)
    if (!photo) return refuse('没有收到文件')
    const { name, folder } = placeOf(fields.originalFilename || pathsIn(fields)[0] || photo.name)
    await storePhoto(call, task, { ...photo, name }, { type: Number(fields.type) || 0, folder })
    return ok()
  })

const problemOf = ({ errorNum, successNum }: Readonly<UploadRecord>) =>
  errorNum ? `${errorNum}个文件导入失败，其余${successNum}个已导入` : ''

/** Ends an import once all its files are counted, and only once. The stage's result is saved if none of them failed. */
function closeImport(call: Call<Sync>) {
  const { id, actionId, content } = call.body
  const task = findImport(call, id)
  if (!task) return taskGone
  const refusal = refusalOfResult(call, task)
  if (refusal) return refusal
  if (task.finishNum < task.imgNum) return refuse(`服务器只收到${task.finishNum}个文件`)
  if (!task.isClosed) {
    if (!task.errorNum) applyResult(call, { ...call.body, ...keyOf(task), status: task.status })
    if (task.successNum && actionId && content)
      logOperation(call, task, { actionId, content: content.replace(/\d+张$/, `${task.successNum}张`) })
    finishImport(call, task.id)
    call.collection('uploadRecords').patch(task.id, { isClosed: true })
  }
  return ok({ ...taskRow(call, task), successImgNum: task.successNum, errorMsg: problemOf(task) })
}

export const queuedImportEndpoints = [
  route('post', 'img/importPhotos', importers, receivePhoto, { streams: true }),
  route('post', 'img/newImportImgsSync', importers, closeImport),
]

function tellProgress(call: Call<Sync>) {
  const task = findTask(call, call.body.id)
  return task ? ok(taskRow(call, task)) : taskGone
}

export const admissionEndpoints = [
  route('post', 'imgServer/getStoreImportingCount', importers, tellLoad),
  route('post', 'imgServerMonitor/updateImgUploadRecord', importers, noteStart),
  // with more than the record's id it closes an import of films
  route<Sync>('post', 'sorvane/erpOrder/getImportProcess', importers, (call) =>
    call.body.orderId ? closeImport(call) : tellProgress(call),
  ),
]
