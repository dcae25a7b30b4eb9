import { taskStates, taskTypes } from '../../facts/photos'
import { keyOf } from '../common/orders/records'
import { settingsOf } from '../common/organisation/storeSettings'
import { followSources } from '../common/selection/copies'
import { awaitsSync, mediaOf, openTasksOf, photoFigures } from '../common/stages/photoFigures'
import { blankUploadRecord, type Media, type UploadRecord } from '../common/stages/records'
import type { Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'

const { waiting, running, waitingForCloud, done, failed } = taskStates

/** A push that nobody starts is found by the image server after this time. */
export const foundAfter = 60_000

/** When a push or a sync of so many files works, if it starts then: for 8 to 15 s. */
export const workFrom = (startsAt: number, count: number) => ({
  startsAt,
  endsAt: startsAt + Math.min(8000 + count * 20, 15_000),
})

type NewTask = Partial<Omit<UploadRecord, 'orderId' | 'growNum' | 'status' | 'type' | 'imgNum'>> &
  Partial<Record<'orderId' | 'growNum' | 'status' | 'type' | 'imgNum', unknown>>

/** A new task of the user's store. A round's stage has one push at a time: a second one is the first. */
export function addUploadRecord(call: Pick<Call, 'collection' | 'clerk' | 'store'>, task: NewTask) {
  const status = Number(task.status) || 0
  const type = Number(task.type) || 0
  const imgNum = Number(task.imgNum) || 0
  const isPush = type === taskTypes.push
  const [open] = isPush ? openTasksOf(call, keyOf(task), status, type) : []
  return (
    open ??
    call.collection('uploadRecords').insert({
      ...blankUploadRecord,
      storeId: call.store.id,
      clerkId: call.clerk.id,
      uploadTime: momentText(),
      ...(isPush && { importStatus: waitingForCloud, ...workFrom(Date.now() + foundAfter, imgNum) }),
      ...task,
      ...keyOf(task),
      status,
      type,
      imgNum,
    })
  )
}

/** Ends an import whose files have all been counted. Where the store wants it, the image server then pushes by itself. */
export function finishImport(call: Pick<Call, 'collection' | 'clerk' | 'store'>, id: number) {
  const tasks = call.collection('uploadRecords')
  const task = tasks.find(id)!
  if (task.importStatus === done) return task
  followSources(call, task)
  const { status, storeId } = task
  const imgNum = photoFigures(call, task, status).unFinishCount
  if (imgNum && settingsOf(call, storeId).autoPushYuns.includes(String(status))) {
    const push = { type: taskTypes.push, pushType: 1, imgNum, ...workFrom(Date.now(), imgNum) }
    addUploadRecord(call, { ...keyOf(task), status, storeId, ...push })
  }
  const now = momentText()
  return tasks.patch(id, { importStatus: done, startTime: task.startTime || now, finishTime: now, topIndex: 0 })!
}

/** Does to a stage's files what a push or a sync does, and returns to how many. */
function carryOut(studio: Studio, task: Readonly<UploadRecord>) {
  if (task.type === taskTypes.import) return task.imgNum // one of the demo's own, whose photos are there already
  const isPush = task.type === taskTypes.push
  const isMeant = (item: Media) => (isPush ? !item.inCloud : awaitsSync(item, task.syncStoreId))
  const change = (item: Media) =>
    isPush ? { inCloud: true } : { syncStoreIds: [...item.syncStoreIds, task.syncStoreId] }
  const media = mediaOf(studio, task, task.status)
  let count = 0
  for (const kind of ['photos', 'videos'] as const) {
    const meant = media[kind].filter(isMeant)
    for (const item of meant) studio.collection(kind).patch(item.id, change(item))
    count += meant.length
  }
  return count
}

const doneWith = (count: number) => ({ importStatus: done, imgNum: count, finishNum: count, successNum: count })

/** How an import for idle times ends: the stand-in can't find a folder of the studio's network by its name. */
const folderNotFound = ({ folderPath, imgNum }: Readonly<UploadRecord>) => ({
  importStatus: failed,
  finishNum: imgNum,
  errorNum: imgNum,
  errors: [{ filePath: folderPath, errorReason: '图片服务器找不到这个文件夹，没有导入任何照片，请直接导入' }],
})

/**
 * Brings pushes and syncs to where the clock says they are. It runs before every request, so they need no timer and go on
 * after a restart.
 */
export function advanceTasks(studio: Studio, now = Date.now()) {
  const tasks = studio.collection('uploadRecords')
  for (const task of [running, waiting, waitingForCloud].flatMap((importStatus) => tasks.where({ importStatus }))) {
    const { id, startsAt, endsAt } = task
    if (!endsAt || now < startsAt) continue
    const startTime = momentText(new Date(startsAt))
    if (now >= endsAt) {
      const outcome = task.folderPath ? folderNotFound(task) : doneWith(carryOut(studio, task))
      tasks.patch(id, { ...outcome, startTime, finishTime: momentText(new Date(endsAt)), topIndex: 0 })
      continue
    }
    const finishNum = Math.floor((task.imgNum * (now - startsAt)) / (endsAt - startsAt))
    if (task.importStatus === running && finishNum === task.finishNum) continue
    tasks.patch(id, { importStatus: running, startTime, finishNum, successNum: finishNum, topIndex: 0 })
  }
}
