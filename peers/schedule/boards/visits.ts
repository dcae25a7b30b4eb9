import { scheduleTypes } from '../../../facts/schedule'
import { boardPages } from '../../common/callers'
import { findRound } from '../../common/orders/findOrders'
import { holdersOf, outOfReach, reach } from '../../common/organisation/access'
import { posts } from '../../common/organisation/posts'
import { bookingsOn } from '../../common/schedule/places'
import { dayAfter, isWithin, momentOf } from '../../kernel/days'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf, isAmong } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'

/** Somebody of the store looked in on a shooting. */
interface Visit {
  id: number
  storeId: number
  photoId: number
  clerkId: number
  clerkName: string
  visitTime: string
  visitRemark: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    visits: Visit
  }
}

const demoRemarks = [
  '宝宝状态很好，妈妈想加一套古风服装',
  '爸爸问起全家福，已介绍本月活动',
  '拍摄顺利，客人希望尽快选片',
]

export function seedVisits(studio: Studio) {
  const staff = holdersOf(studio, 1, posts.salesman)
  const shootings = bookingsOn(studio, 1, dayAfter(-14), dayAfter(-1)).filter(
    ({ type }) => type === scheduleTypes.photo,
  )
  const onePerOrder = [...new Map(shootings.map((shooting) => [shooting.orderId, shooting])).values()]
  onePerOrder.slice(0, demoRemarks.length).forEach(({ id, start }, place) => {
    const clerk = staff[place % staff.length]!
    const visitor = { clerkId: clerk.id, clerkName: clerk.name }
    studio
      .collection('visits')
      .insert({ storeId: 1, photoId: id, ...visitor, visitTime: start, visitRemark: demoRemarks[place]! })
  })
}

function visitsOf({ collection }: Studio, storeId: number) {
  return collection('visits')
    .where({ storeId })
    .toSorted((one, other) => other.visitTime.localeCompare(one.visitTime))
    .flatMap((visit) => {
      const spot = collection('arrangements').find(visit.photoId)
      const order = collection('orders').find(spot?.orderId)
      const customer = collection('customers').find(order?.customerId)
      if (!spot || !order || !customer) return []
      const { orderId, scenicName, photographerStartDate } = spot
      const guest = { orderId, orderNum: order.orderNum, customerName: customer.name }
      return { row: { ...visit, ...guest, scenicName, photographerStartDate }, phone: customer.mobile }
    })
}

export const visitEndpoints = [
  route('post', 'arrange/addPhotoVisit', boardPages, (call) => {
    const { body, clerk, collection } = call
    const spot = collection('arrangements').find(body.photoId)
    if (!spot || !findRound(call, spot)) return refuse('该拍摄安排不存在或已删除')
    const visitTime = momentOf(body.visitTime)
    const visitRemark = String(body.visitRemark ?? '').trim()
    if (!visitTime) return refuse('请选择探棚时间')
    if (!visitRemark || visitRemark.length > 300) return refuse('探棚备注应为1到300个字')
    const visitor = { storeId: call.store.id, clerkId: clerk.id, clerkName: clerk.name }
    collection('visits').insert({ ...visitor, photoId: spot.id, visitTime, visitRemark })
    return ok(null, '登记成功')
  }),
  route('post', 'arrange/getPhotoVisitInfo', boardPages, (call) => {
    const { body } = call
    const store = reach(call, body.storeId)
    if (!store) return outOfReach()
    const rows = filterRows(visitsOf(call, store.id), body, {
      clerkIds: ({ row }, ids: unknown[]) => isAmong(ids, row.clerkId),
      queryParams: ({ row, phone }, text: string) => mentions(text, row.customerName, row.orderNum, phone),
    })
      .map(({ row }) => row)
      .filter(({ visitTime }) => isWithin(visitTime, body.startTime, body.endTime))
    return ok({ page: pageOf(rows, body), orderCount: new Set(rows.map(({ orderId }) => orderId)).size })
  }),
]
