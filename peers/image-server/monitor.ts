import { limits } from '../../facts/limits'
import { taskStates, taskTypes } from '../../facts/photos'
import type { ImageTask } from '../../src/stages/image-tasks/imageTasks.api'
import { stageListPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf } from '../common/orders/records'
import { allowed, notAllowed, reach } from '../common/organisation/access'
import type { UploadRecord } from '../common/stages/records'
import { isWithin } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../kernel/lists'
import { refusalOfImport } from '../stages/applyResult'
import { photoRow } from '../stages/mediaRows'
import { stageRight } from '../stages/menu'
import { taskQueuesPage } from './menu'
import { addUploadRecord } from './tasks'

export const taskGone = refuse('没有找到导入记录')

export const isOver = ({ importStatus }: UploadRecord) => importStatus >= taskStates.done

/** By the store whose task it is, and by the one that gets copies. */
const isSeen = (call: Call<unknown>, { storeId, syncStoreId }: Readonly<UploadRecord>) =>
  [storeId, syncStoreId].some((id) => id && reach(call, id))

export function findTask(call: Call<unknown>, id: unknown) {
  const task = call.collection('uploadRecords').find(id)
  return task && isSeen(call, task) ? task : undefined
}

/** A task with the names that people know it by. */
export function taskRow({ collection }: Call<unknown>, record: Readonly<UploadRecord>) {
  const { errors: _errors, startsAt: _start, endsAt: _end, ...task } = record
  const order = collection('orders').find(task.orderId)
  return {
    ...task,
    orderNum: order?.orderNum ?? '',
    customerName: collection('customers').find(order?.customerId)?.name ?? '',
    storeName: collection('stores').find(task.storeId)?.name ?? '',
    clerkName: collection('clerks').find(task.clerkId)?.name ?? '',
    syncStoreName: collection('stores').find(task.syncStoreId)?.name ?? '',
  }
}

function findTasks(call: Call, areOver: boolean) {
  type Row = ReturnType<typeof taskRow>
  const { collection } = call
  const phoneOf = ({ orderId }: Row) =>
    collection('customers').find(collection('orders').find(orderId)?.customerId)?.mobile
  const rows = collection('uploadRecords')
    .all()
    .filter((task) => isOver(task) === areOver && isSeen(call, task))
    .map((task) => taskRow(call, task))
  return filterRows(rows, call.body, {
    type: true,
    status: true,
    pushType: true,
    clerkIds: 'clerkId',
    storeGroupIds: 'storeId',
    queryText: (row: Row, text: string) => mentions(text, row.orderNum, row.customerName, phoneOf(row)),
    date1: (row: Row, start: string) => isWithin(row.uploadTime, start, ''),
    // the page asks by whole hours
    date2: (row: Row, end: string) => isWithin(row.uploadTime, '', end.replace(/:00:00$/, ':59:59')),
  })
}

const inTurn = (one: Pick<UploadRecord, 'id' | 'importStatus' | 'topIndex'>, other: typeof one) =>
  Number(other.importStatus === taskStates.running) - Number(one.importStatus === taskStates.running) ||
  other.topIndex - one.topIndex ||
  one.id - other.id

function pin(call: Call, isPinned: boolean) {
  const task = findTask(call, call.body.id)
  if (!task) return taskGone
  const tasks = call.collection('uploadRecords')
  const waiting = () =>
    tasks
      .where({ storeId: task.storeId, type: task.type })
      .filter((one) => !isOver(one) && one.importStatus !== taskStates.running)
  if (!waiting().includes(task)) return refuse('该任务已经开始')
  const pins = waiting().flatMap(({ id, topIndex }) => (topIndex && id !== task.id ? [topIndex] : []))
  if (isPinned && pins.length >= limits.pinnedTasks) return refuse(`最多只能置顶${limits.pinnedTasks}条数据`)
  tasks.patch(task.id, { topIndex: isPinned ? Math.max(0, ...pins) + 1 : 0 })

  // those whose times the image server has planned take them in their new order
  const planned = waiting().filter(({ type, endsAt }) => type !== taskTypes.import && endsAt)
  const times = planned.toSorted((one, other) => one.startsAt - other.startsAt)
  planned.toSorted(inTurn).forEach(({ id }, place) => {
    tasks.patch(id, { startsAt: times[place]!.startsAt, endsAt: times[place]!.endsAt })
  })
  return ok()
}

export const refusalOfPush = (call: Call<unknown>, stage: unknown) =>
  allowed(call, stageRight(stage, 'pushYun')) ? undefined : notAllowed()

/** What the order service tells of the image servers' tasks. */
export const monitorEndpoints = [
  route('post', 'sorvane/erpOrder/saveUploadRecord', stageListPages, (call) => {
    const { status, imgNum, folderPath = '' } = call.body
    const type = Number(call.body.type) === taskTypes.push ? taskTypes.push : taskTypes.import
    const refusal = type === taskTypes.push ? refusalOfPush(call, status) : refusalOfImport(call, call.body)
    if (refusal) return refusal
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const task = addUploadRecord(call, { ...keyOf(round), status, imgNum, type, folderPath: String(folderPath) })
    return ok(taskRow(call, task))
  }),
  route('post', 'imgServerMonitor/getUploadIngRecords', taskQueuesPage.url!, (call) =>
    ok(findTasks(call, false).toSorted(inTurn) satisfies ImageTask[]),
  ),
  route('post', 'imgServerMonitor/getUploadRecords', taskQueuesPage.url!, (call) => {
    const newestFirst = findTasks(call, true).toSorted(
      (one, other) => other.uploadTime.localeCompare(one.uploadTime) || other.id - one.id,
    )
    return ok(pageOf(newestFirst satisfies ImageTask[], call.body))
  }),
  route('post', 'imgServerMonitor/toTop', taskQueuesPage.url!, (call) => pin(call, true)),
  route('post', 'imgServerMonitor/cancelTop', taskQueuesPage.url!, (call) => pin(call, false)),
  route('post', 'imgServerMonitor/getErrorRecords', [taskQueuesPage.url!, ...stageListPages], (call) => {
    const task = findTask(call, call.body.id)
    if (!task) return taskGone
    return ok(
      task.errors.map(({ photoId, ...error }) => {
        const photo = call.collection('photos').find(photoId)
        const { offlineImg = null, offlineThumbnail2 = null } = photo ? photoRow(call, photo) : {}
        return { ...error, offlineImg, offlineThumbnail2 }
      }),
    )
  }),
]
