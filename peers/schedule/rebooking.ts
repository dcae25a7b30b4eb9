import { boardPages } from '../common/callers'
import { findOrder, findRound, orderGone } from '../common/orders/findOrders'
import { listed } from '../common/orders/lists'
import { crewOf, factsOf, orderRow, rowOfSpot, type RoundFacts } from '../common/orders/orderRow'
import { changeStage, keyOf, liveRoundsOf, type Round, type Staff } from '../common/orders/records'
import { holdersOf } from '../common/organisation/access'
import { posts } from '../common/organisation/posts'
import { bookShooting, isOtherTime } from '../common/schedule/book'
import { bookingsIn } from '../common/schedule/changes'
import { isOpen, meantSpot, shotWith } from '../common/schedule/meantSpot'
import { shootingTypeOf } from '../common/schedule/places'
import { momentOf } from '../kernel/days'
import { ok, refuse, route, type Answer, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { crewWith, isSameStaff, ledBy, whyNotReplaced } from './arranging'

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

/** The round as its dialog shows it: with the spot that was named. */
function rowFor(call: Call, round: Readonly<Round>) {
  const facts = factsOf(call, round)
  const row = rowOfSpot(call, orderRow(call, round, facts), meantSpot(facts.spots, call.body.photoId))
  return listed(call, [row])[0]!
}

const orderNumbered = (call: Call, orderNum: unknown) =>
  findOrder(call, call.collection('orders').where({ orderNum: String(orderNum) })[0]?.id)

/**
 * Moves the meant shooting with the spots that are shot together with it, or takes its time away where none is sent; a
 * round that is all shot gets a further one. Whoever isn't replaced stays where they are.
 */
function rebook(call: Call, round: Readonly<Round>, time: { start: string; end: unknown }): Answer | undefined {
  const { body } = call
  const spots = call.collection('arrangements').where(keyOf(round))
  const meant = meantSpot(spots, body.photoId)
  const isOver = !meant || !isOpen(meant)
  if (!isOver && body.photoId && meant.id !== Number(body.photoId)) return refuse('该次拍摄刚刚完成，请重新打开后预约')

  const held = { start: meant?.photographerStartDate ?? '', end: meant?.photographerEndDate ?? '' }
  const isMoved = isOtherTime(time, held) && !(isOver && !time.start)
  const leaders = { photographer: body.photoerId, dresser: body.dresserId, guidance: body.guidanceId }
  const remark = String(body.remark ?? '')
  if (isOver && !isMoved) {
    const crew = crewWith(call, leaders, meant, meant)
    const isReplaced =
      meant && (Object.keys(crew) as (keyof typeof crew)[]).some((list) => !isSameStaff(crew[list], meant[list]))
    return !isReplaced
      ? noteRemark(call, round, remark)
      : refuse('拍摄已完成，不能更换人员；要再拍一次，请选择新的时间')
  }
  for (const spot of isOver ? [undefined] : shotWith(spots, meant)) {
    const sent = isMoved ? { ...time, storeId: body.photoStoreId, isUseSchedule: 1, heedsDeadline: true } : held
    const refusal = bookShooting(
      call,
      { ...spot, ...keyOf(round), ...crewWith(call, leaders, meant, spot) },
      { ...sent, remark },
    )
    if (refusal) return refusal
  }
}

/** There is nothing left to be shot that it could stand with. */
function noteRemark({ collection, clerk }: Call, round: Readonly<Round>, remark: string) {
  collection('changeRecords').insert({
    ...keyOf(round),
    type: shootingTypeOf(collection('orders').find(round.orderId)),
    lastStartTime: '',
    lastEndTime: '',
    updateStartTime: '',
    updateEndTime: '',
    clerkName: clerk.name,
    createTime: momentText(),
    remark,
  })
  return undefined
}

const laterPosts = ['beginner', 'refiner', 'designer'] as const

/** The boards and the list of shootings offer to book again. */
const rebookers = [...boardPages, '/takePhotos']

export const rebookingEndpoints = [
  route('post', 'sorvane/photograph/list', rebookers, (call) => {
    const order = orderNumbered(call, call.body.msg)
    const rows = order ? liveRoundsOf(call, order.id).map((round) => rowFor(call, round)) : []
    return ok(pageOf(rows, { pageSize: rows.length }))
  }),
  route('get', 'sorvane/photograph/selectGurer', rebookers, (call) => {
    const order = findOrder(call, call.query.orderId)
    const role = roles[call.query.roleId ?? '']
    if (!order) return orderGone
    if (!role) return ok([])
    const [post, staffIn] = role
    const holders = holdersOf(call, call.store.id, post).map(({ id, name }) => [id, name] as const)
    const present = liveRoundsOf(call, order.id).flatMap((round) => staffIn(factsOf(call, round)))
    const names = new Map([...holders, ...present.map(({ clerkId, clerkName }) => [clerkId, clerkName] as const)])
    return ok([...names].map(([id, name]) => ({ id, name })))
  }),
  route('get', 'sorvane/photograph/selectOrderMsgByOrderId', rebookers, (call) => {
    const order = findOrder(call, call.query.orderId)
    const round = order && liveRoundsOf(call, order.id)[0]
    if (!round) return orderGone
    const row = listed(call, [orderRow(call, round)])[0]!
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
    return ok(bookingsIn(call.collection('changeRecords').where({ orderId: order.id, type: shootingTypeOf(order) })))
  }),
  route('post', 'sorvane/photograph/anginYuYue', rebookers, (call) => {
    const { body } = call
    const round = findRound(call, body)
    if (!round) return orderGone
    const { appointmentTimel: day, dangQiDate: clock, photoEndTime: ending } = body
    if (day && !clock) return refuse('请选择预约拍摄时间')
    if (String(body.remark ?? '').length > 300) return refuse('备注最多300字')
    const time = day
      ? { start: momentOf(`${day} ${clock}`), end: ending && `${day} ${ending}` }
      : { start: '', end: '' }
    const staffFor = (stage: (typeof laterPosts)[number]) => ledBy(call, body[`${stage}Id`], round.stages[stage].clerks)
    const planned = Object.fromEntries(laterPosts.map((stage) => [stage, staffFor(stage)]))
    const refusal = whyNotReplaced(call, round, planned) ?? rebook(call, round, time)
    if (refusal) return refusal
    for (const stage of laterPosts) changeStage(call, round.id, stage, { clerks: planned[stage] })
    return ok(null, day ? '预约成功' : '已保存，本次拍摄没有预约时间')
  }),
]
