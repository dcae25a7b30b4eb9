import { momentOf } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { holdersOf } from '../common/organisation/access'
import { posts } from '../common/organisation/posts'
import { findOrder, findRound, orderGone } from '../common/orders/findOrders'
import { crewOf, factsOf, orderRow, type RoundFacts } from '../common/orders/orderRow'
import { changeStage, keyOf, stageStates, type Round, type Staff } from '../common/orders/records'
import { ledBy } from './arranging'
import { bookShooting } from '../common/schedule/book'
import { shootingTypeOf } from '../common/schedule/places'
import { onBoards } from '../common/callers'

/** By `roleId`: the post, and who has it in a round now. */
const roles: Record<string, [post: string, (facts: RoundFacts) => Staff[]]> = {
  8: [posts.guidance, ({ spots }) => crewOf(spots, 'guidance')],
  9: [posts.photographer, ({ spots }) => crewOf(spots, 'photographer')],
  10: [posts.dresser, ({ spots }) => crewOf(spots, 'dresser')],
  11: [posts.beginner, ({ round }) => round.stages.beginner.clerks],
  12: [posts.refiner, ({ round }) => round.stages.refiner.clerks],
  13: [posts.designer, ({ round }) => round.stages.designer.clerks],
}

const woman = 1

const roundsOf = ({ collection }: Call, orderId: number) => collection('rounds').where({ orderId, delType: 0 })
const orderNumbered = (call: Call, orderNum: unknown) =>
  findOrder(call, call.collection('orders').where({ orderNum: String(orderNum) })[0]?.id)

/**
 * Moves the round's next shooting, with the spots that share its time or have none. A round that is all shot gets a
 * further shooting. Without a time, times stay as they are.
 */
function rebook(call: Call, round: Readonly<Round>, start: string) {
  const { body } = call
  const spots = call.collection('arrangements').where(keyOf(round))
  const open = spots.filter(({ photographerStatus }) => photographerStatus !== stageStates.done)
  const next = open
    .map((spot) => spot.photographerStartDate)
    .filter(Boolean)
    .toSorted()[0]
  const moved = open.filter(({ photographerStartDate }) => !photographerStartDate || photographerStartDate === next)
  const isFurther = !open.length && start && spots.every(({ photographerStartDate }) => photographerStartDate !== start)
  for (const spot of isFurther ? [undefined] : moved) {
    const crew = {
      photographerClerks: ledBy(call, body.photoerId, spot?.photographerClerks),
      dresserClerks: ledBy(call, body.dresserId, spot?.dresserClerks),
      guidanceClerks: ledBy(call, body.guidanceId, spot?.guidanceClerks),
    }
    const stays = !start || start === spot?.photographerStartDate
    const time = stays
      ? { start: spot?.photographerStartDate, end: spot?.photographerEndDate }
      : { start, storeId: body.storeId, isUseSchedule: 1, heedsDeadline: true }
    const refusal = bookShooting(
      call,
      { ...spot, ...keyOf(round), ...crew },
      { ...time, remark: String(body.remark ?? '') },
    )
    if (refusal) return refusal
  }
}

/** The boards and the list of shootings offer to book again. */
const rebookers = [...onBoards, '/takePhotos']

export const rebookingEndpoints = [
  route('post', 'sorvane/photograph/list', rebookers, (call) => {
    const order = orderNumbered(call, call.body.msg)
    const rows = order ? roundsOf(call, order.id).map((round) => orderRow(call, round)) : []
    return ok(pageOf(rows, { pageSize: rows.length }))
  }),
  route('get', 'sorvane/photograph/selectGurer', rebookers, (call) => {
    const [order, role] = [findOrder(call, call.query.orderId), roles[call.query.roleId ?? '']]
    if (!order) return orderGone
    if (!role) return ok([])
    const [post, staffIn] = role
    const holders = holdersOf(call, call.store.id, post).map(({ id, name }) => [id, name] as const)
    const present = roundsOf(call, order.id).flatMap((round) => staffIn(factsOf(call, round)))
    const names = new Map([...holders, ...present.map(({ clerkId, clerkName }) => [clerkId, clerkName] as const)])
    return ok([...names].map(([id, name]) => ({ id, name })))
  }),
  route('get', 'sorvane/photograph/selectOrderMsgByOrderId', rebookers, (call) => {
    const order = findOrder(call, call.query.orderId)
    const round = order && roundsOf(call, order.id)[0]
    if (!round) return orderGone
    const row = orderRow(call, round)
    const parents = [
      { name: row.customerName, mobile: row.customerMobile },
      { name: row.spouseName, mobile: row.spouseMobile },
    ]
    const [mother, father] = row.customerSex === woman ? parents : parents.toReversed()
    return ok({
      orderNum: row.orderNum,
      seryName: row.seryName,
      clerkName: row.clerkName,
      motherName: mother!.name,
      motherMobile: mother!.mobile,
      fatherName: father!.name,
      fatherMobile: father!.mobile,
      babyNames: order.babys.map(({ babyName }) => babyName),
    })
  }),
  route('get', 'sorvane/photograph/selectYuYue', rebookers, (call) => {
    const order = orderNumbered(call, call.query.orderNum)
    if (!order) return orderGone
    const changes = call.collection('changeRecords').where({ orderId: order.id, type: shootingTypeOf(order) })
    // spots that were moved together are one booking
    const bookings = new Map(
      changes.map((change) => [`${change.createTime} ${change.updateStartTime} ${change.remark}`, change]),
    )
    return ok([...bookings.values()].toReversed())
  }),
  route('post', 'sorvane/photograph/anginYuYue', rebookers, (call) => {
    const { body, collection } = call
    const round = findRound(call, body)
    if (!round) return orderGone
    if (body.appointmentTimel && !body.dangQiDate) return refuse('请选择预约拍摄时间')
    const start = body.appointmentTimel ? momentOf(`${body.appointmentTimel} ${body.dangQiDate}`) : ''
    const noted = collection('changeRecords').where(keyOf(round)).length
    const refusal = rebook(call, round, start)
    if (refusal) return refusal
    if (collection('changeRecords').where(keyOf(round)).length === noted) {
      const times = { lastStartTime: '', lastEndTime: '', updateStartTime: '', updateEndTime: '' }
      const type = shootingTypeOf(collection('orders').find(round.orderId))
      collection('changeRecords').insert({
        ...keyOf(round),
        type,
        ...times,
        clerkName: call.clerk.name,
        createTime: momentText(),
        remark: String(body.remark ?? ''),
      })
    }
    for (const stage of ['beginner', 'refiner', 'designer'] as const) {
      const { status, clerks } = round.stages[stage]
      if (status !== stageStates.done)
        changeStage(call, round.id, stage, { clerks: ledBy(call, body[`${stage}Id`], clerks) })
    }
    return ok(null, '预约成功')
  }),
]
