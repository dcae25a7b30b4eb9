import { serviceStates } from '../../../facts/orders'
import type { BoardRow } from '../../../src/schedule/boards/guest'
import { findOrders, findRound, orderGone } from '../../common/orders/findOrders'
import { listed } from '../../common/orders/lists'
import { keyOf } from '../../common/orders/records'
import { outOfReach, reach } from '../../common/organisation/access'
import { balanceOf } from '../../common/payments/balances'
import { slotOf, slotsOn, typeOfAppointment } from '../../common/schedule/places'
import { dayAfter, dayOf, momentOf } from '../../kernel/days'
import { ok, refuse, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { allocateService } from '../../payments/allocate'
import { boardRoute } from '../menu'
import { isColour } from './colours'
import { guestRows, guestTypes, rowsWithSlots, type GuestQuery } from './guestRows'

const bookingGone = refuse('该预约不存在或已删除')

type RowKeys = Partial<Record<'photoId' | 'arrangeSubId' | 'serviceId' | 'arrangeId' | 'searchType', number | string>>

function kindOfRow({ photoId, serviceId }: RowKeys) {
  if (photoId) return 'arrangements'
  return serviceId ? 'orderServices' : 'appointments'
}

/** Changes the booking that a row stands for. A round in the place of one means its appointments, of one kind if that is named. */
function changeRow(call: Call<RowKeys>, change: { remark: string } | { backColor: string }) {
  const { photoId, arrangeSubId, serviceId, arrangeId, searchType } = call.body
  const collection = call.collection(kindOfRow(call.body))
  const own = collection.find(photoId || serviceId || arrangeSubId)
  const round = own ?? call.collection('rounds').find(arrangeId)
  if (!round || !findRound(call, round)) return bookingGone
  const isMeant = ({ type }: { type: number }) =>
    searchType === undefined || typeOfAppointment[type] === guestTypes[searchType]
  const meant = own ? [own] : call.collection('appointments').where(keyOf(round)).filter(isMeant)
  for (const { id } of meant) collection.patch(id, change)
  return ok(null, '设置成功')
}

/** The older board names a round in place of what follows its shooting: all of that has one colour there. */
function paintRound(call: Call<RowKeys>, backColor: string) {
  const round = call.collection('rounds').find(call.body.arrangeId)
  if (!round || !findRound(call, round)) return bookingGone
  for (const kind of ['appointments', 'orderServices'] as const)
    for (const { id } of call.collection(kind).where(keyOf(round))) call.collection(kind).patch(id, { backColor })
  return ok(null, '设置成功')
}

const longestRemark = 200
const remarkTooLong = refuse(`备注最多${longestRemark}字`)

function serviceOf(call: Call<RowKeys>) {
  const line = call.collection('orderServices').find(call.body.serviceId)
  return line && findRound(call, line) && line
}

/** By the `status` sent: what the service is then, and the words for it. */
const serviceSteps: Record<number, [serviceStatus: number, told: string]> = {
  1: [serviceStates.done, '服务已完成'],
  2: [serviceStates.cancelled, '服务已取消'],
  3: [serviceStates.open, '撤销成功'],
}

interface ArrangementQuery {
  searchText?: string
  status2?: number
  storeIds?: number[]
  storeTypeId?: string
}

export const guestEndpoints = [
  boardRoute<GuestQuery>('getDetail', (call) => ok(guestRows(call, call.body) satisfies Omit<BoardRow, 'key'>[])),
  boardRoute<GuestQuery>('workOrderInfo', (call) => ok(guestRows(call, call.body))),
  boardRoute<GuestQuery>('getAllTimeDetail', (call) => {
    const { startDate, endDate = '' } = call.body
    if (startDate && endDate > dayAfter(92, startDate)) return refuse('显示空档期时，最多查询三个月')
    return ok(rowsWithSlots(call, call.body) satisfies Omit<BoardRow, 'key'>[])
  }),
  boardRoute<ArrangementQuery>('arrangeList', (call) => {
    const { searchText, status2, storeIds, storeTypeId } = call.body
    const query = { queryParams: searchText, status: status2, storeIds, storeTypeId }
    const page = pageOf(findOrders(call, query, { kind: 'shooting' }), call.body)
    return ok({ ...page, content: listed(call, page.content).map((row) => ({ ...row, orderType: row.serviceType })) })
  }),

  boardRoute<RowKeys & { remark?: string | null; remark3?: string | null }>('updateArrangeRemark', (call) => {
    const remark = call.body.arrangeId ? call.body.remark3 : call.body.remark
    if (remark === undefined) return ok()
    return (remark ?? '').length > longestRemark ? remarkTooLong : changeRow(call, { remark: remark ?? '' })
  }),
  boardRoute<RowKeys & { scheduleRemark?: string | null }>('updateServiceScheduleRemark', (call) => {
    const line = serviceOf(call)
    const { scheduleRemark } = call.body
    if (!line) return bookingGone
    if ((scheduleRemark ?? '').length > longestRemark) return remarkTooLong
    if (scheduleRemark !== undefined)
      call.collection('orderServices').patch(line.id, { scheduleRemark: scheduleRemark ?? '' })
    return ok()
  }),
  boardRoute<RowKeys & { backColor?: string | null }>('updateArrangeColor', (call) => {
    const backColor = call.body.backColor ?? ''
    if (backColor && !isColour(backColor)) return refuse('颜色格式不正确')
    return call.body.arrangeId ? paintRound(call, backColor) : changeRow(call, { backColor })
  }),
  boardRoute<RowKeys & { serviceBeginTime?: string; serviceEndTime?: string }>('updateServiceTime', (call) => {
    const line = serviceOf(call)
    if (!line) return bookingGone
    if (line.serviceStatus) return refuse('该服务已完成或已取消，不能改期')
    const [serviceBeginTime, serviceEndTime] = [
      momentOf(call.body.serviceBeginTime),
      momentOf(call.body.serviceEndTime),
    ]
    if (!serviceBeginTime || serviceEndTime < serviceBeginTime) return refuse('请选择服务时间')
    call.collection('orderServices').patch(line.id, { serviceBeginTime, serviceEndTime })
    return ok(null, '改期成功')
  }),
  boardRoute<RowKeys & { status: number }>('updateServiceStatus', (call) => {
    const line = serviceOf(call)
    const step = serviceSteps[call.body.status]
    if (!line) return orderGone
    if (!step) return refuse('服务状态不正确')
    const [serviceStatus, told] = step
    const { open, done, cancelled } = serviceStates
    if ((serviceStatus === open) === (line.serviceStatus === open)) return refuse('服务状态已变更，请刷新后重试')
    if (serviceStatus !== cancelled && balanceOf(call, line.orderId, line.growNum).total.arrears > 0)
      return refuse('当前订单有欠款，请先完成收款')
    const finished = serviceStatus === done ? momentText() : ''
    allocateService(call, call.collection('orderServices').patch(line.id, { serviceStatus, finished })!)
    return ok(null, told)
  }),

  boardRoute<{ storeId?: number; type: string; startTime: string; endTime: string; forbiddenReason?: string }>(
    'saveScheduleForbidden',
    (call) => {
      const store = reach(call, call.body.storeId)
      if (!store) return outOfReach()
      const { forbiddenReason = '' } = call.body
      if (forbiddenReason.length > 300) return refuse('禁用备注最多300字')
      const type = Number(call.body.type)
      const startTime = momentOf(call.body.startTime)
      const endTime = momentOf(call.body.endTime)
      const slots = startTime ? slotsOn(call, store.id, type, dayOf(startTime)) : []
      const slot = slotOf(slots, { start: startTime, end: endTime })
      if (!slot) return refuse('该档期不存在或已删除')
      if (!slot.remainCapacity) return refuse('该档期已没有空位，不能禁用')
      call.collection('slotBlocks').insert({
        storeId: store.id,
        type,
        startTime,
        endTime,
        forbiddenReason,
        forbiddenClerk: call.clerk.name,
        forbiddenTime: momentText(),
      })
      return ok()
    },
  ),
  boardRoute<{ id: number }>('cancelScheduleForbidden', (call) => {
    const block = call.collection('slotBlocks').find(call.body.id)
    if (!block) return refuse('该档期未被禁用')
    if (!reach(call, block.storeId)) return outOfReach()
    call.collection('slotBlocks').remove(block.id)
    return ok()
  }),
]
