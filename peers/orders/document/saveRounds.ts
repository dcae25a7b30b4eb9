import { serviceKinds } from '../../../facts/orders'
import { addProducts, moveToRound, removeProducts, whyMade, whyNotRemovable } from '../../common/delivery/orderProducts'
import { addRound } from '../../common/orders/openOrder'
import {
  blankOrderService,
  keyOf,
  type Order,
  type OrderProduct,
  type Round,
  liveRoundsOf,
} from '../../common/orders/records'
import { balanceOf, itemBalances } from '../../common/payments/balances'
import { orderFlowKinds } from '../../common/payments/records'
import { bookShooting, isOtherTime, whyNotBookable } from '../../common/schedule/book'
import { shootingTypeOf } from '../../common/schedule/places'
import { blankArrangement } from '../../common/schedule/records'
import { momentOf } from '../../kernel/days'
import { refuse, type Answer, type Call } from '../../kernel/endpoint'
import { cents } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { SentLine, SentOrder, SentRound } from './sentOrder'

export const outOfDate = refuse('订单已被他人修改，请关闭后重新打开')

type Stored = Readonly<Round>

/** Which stored round each sent one is, and which rounds go. Those that a colleague added meanwhile just stay. */
export interface Plan {
  rounds: (Stored | undefined)[]
  removed: Stored[]
  untouched: Stored[]
}

const lineKinds = [
  ['spots', 'arrangements', 'delScenicIds'],
  ['products', 'orderProducts', 'delDetailIds'],
  ['services', 'orderServices', 'delServiceIds'],
] as const

/**
 * Rounds are sent under their places, so each is known by the ids of its spots, or without any, by those of its other lines
 * unless they have come from a round that is there, too; else by its place.
 */
export function planOf(studio: Studio, orderId: number, sent: SentOrder): Plan {
  const { collection } = studio
  const living = liveRoundsOf(studio, orderId)
  const [ofSpots, ...ofOthers] = lineKinds
  const knownBy = (sentRound: SentRound, kinds: readonly (typeof lineKinds)[number][]) => {
    const [line] = kinds.flatMap(([part, kind]) => sentRound[part].flatMap(({ id }) => collection(kind).find(id) ?? []))
    return living.find(({ growNum }) => line?.orderId === orderId && line.growNum === growNum)
  }
  const bySpots = sent.rounds.map((sentRound) => knownBy(sentRound, [ofSpots]))
  const byLines = sent.rounds.map((sentRound, place) => {
    const other = knownBy(sentRound, ofOthers)
    return bySpots[place] ?? (bySpots.includes(other) ? undefined : other)
  })
  const isGivenUp = (round: Stored) =>
    !byLines.includes(round) &&
    collection('arrangements')
      .where(keyOf(round))
      .every(({ id }) => sent.delScenicIds.includes(id))
  // Under the same package, a booked round that is gone has been called off, whatever stands in its place.
  const isCalledOff = (round: Stored) =>
    collection('orders').find(orderId)?.seryId === sent.head.seryId &&
    collection('arrangements')
      .where(keyOf(round))
      .some((spot) => spot.photographerStartDate && !spot.photographerStatus)
  const rounds = byLines.map((round, place) => {
    const inPlace = living[place]
    return round ?? (inPlace && isGivenUp(inPlace) && !isCalledOff(inPlace) ? inPlace : undefined)
  })
  const others = living.filter((round) => !rounds.includes(round))
  return { rounds, removed: others.filter(isGivenUp), untouched: others.filter((round) => !isGivenUp(round)) }
}

const isOutOfDate = ({ collection }: Studio, orderId: number, sent: SentOrder, { rounds }: Plan) =>
  new Set(rounds.filter(Boolean)).size < rounds.filter(Boolean).length ||
  sent.rounds.some((sentRound, place) =>
    lineKinds.some(([part, kind]) =>
      sentRound[part].some(({ id }) => {
        const line = collection(kind).find(id)
        const isMovable = kind !== 'arrangements'
        return id && !(line?.orderId === orderId && (isMovable || line.growNum === rounds[place]?.growNum))
      }),
    ),
  )

/** The products that leave the order, and of what the customer has bought on top those that only go to another round. */
function leavingOf({ collection }: Studio, orderId: number, sent: SentOrder) {
  const fresh = sent.rounds.flatMap(({ products }) => products.filter(({ id }) => !id))
  const moved = new Map<SentLine<OrderProduct>, Readonly<OrderProduct>>()
  const struck = sent.delDetailIds.flatMap((id) => collection('orderProducts').find(id) ?? [])
  const removed = struck.filter((product) => {
    if (product.orderId !== orderId) return false
    // the form sends them there as new lines
    const isSame = ({ fields }: SentLine<OrderProduct>) =>
      fields.productId === product.productId && fields.source === product.source
    const line = product.addOnPrice > 0 && fresh.find((one) => !moved.has(one) && isSame(one))
    if (line) moved.set(line, product)
    return !line
  })
  return { removed, moved }
}

/** A product at its factory can get a remark, but become neither fewer pieces nor another product. */
function whyNotChangeable({ collection }: Studio, { rounds }: SentOrder) {
  const changed = rounds.flatMap(({ products }) =>
    products.flatMap(({ id, fields }) => {
      const stored = collection('orderProducts').find(id)
      const isLess = stored && (fields.productNum! < stored.productNum || fields.productId !== stored.productId)
      return isLess ? stored : []
    }),
  )
  return whyMade(changed)
}

/** Work that was done and money that was taken don't vanish with a line. */
function whyLinesStay(studio: Studio, order: Readonly<Order>, sent: SentOrder, plan: Plan) {
  const { collection } = studio
  const sentServices = sent.rounds.flatMap(({ services }) => services)
  for (const round of liveRoundsOf(studio, order.id)) {
    const key = keyOf(round)
    const goes = plan.removed.includes(round)
    const { middle, late } = balanceOf(studio, order.id, round.growNum)
    const spots = collection('arrangements').where(key)
    if (goes && spots.some((spot) => spot.photographerStatus)) return `第${round.growNum}次拍摄已拍摄，不能删除`
    // a reset makes it look unshot, and its photos can't be taken again
    if (goes && (['photos', 'videos'] as const).some((kind) => collection(kind).where(key).length))
      return `第${round.growNum}次拍摄已有照片，不能删除`
    if (goes && middle.received + late.received > 0) return `第${round.growNum}次拍摄已有收款，请先退款`
    // a spot that takes the place of a shot one keeps who shot it
    const heirs = sent.rounds[plan.rounds.indexOf(round)]?.spots.filter(({ id }) => !id).length ?? 0
    const shot = spots.filter((spot) => spot.photographerStatus && sent.delScenicIds.includes(spot.id))
    if (!goes && shot.length > heirs) return `景点「${shot[0]!.scenicName}」已拍摄，不能删除`

    const stage = order.serviceType === serviceKinds.service ? 'early' : 'middle'
    for (const [id, { due, received }] of itemBalances(studio, order.id, round.growNum, stage)) {
      const { productPrice, productNum = 0 } = sentServices.find((line) => line.id === id)?.fields ?? {}
      const price = productPrice === undefined ? cents(due) : cents(productPrice) * productNum
      const left = sent.delServiceIds.includes(id) ? 0 : price
      if (left < Math.min(cents(received), cents(due))) {
        return `服务「${collection('orderServices').find(id)!.productName}」已收款，请先退款`
      }
    }
  }
  const { removed, moved } = leavingOf(studio, order.id, sent)
  return whyNotRemovable(studio, removed) ?? whyMade([...moved.values()]) ?? whyNotChangeable(studio, sent)
}

/** The time that a row asks for, if that is another than its spot has. A new row without one asks for nothing. */
function newTimeOf({ collection }: Studio, { id, time }: SentRound['spots'][number]) {
  const stored = collection('arrangements').find(id)
  const held = stored && { start: stored.photographerStartDate, end: stored.photographerEndDate }
  return time && isOtherTime(time, held) ? time : undefined
}

/** Everything that can be refused, before anything is written. `order` has no id while it is new. */
export function whyNotSavable(studio: Studio, order: Readonly<Order>, sent: SentOrder, plan: Plan): Answer | undefined {
  if (!sent.rounds.length) return refuse('请添加景点信息或拍摄次数')
  if (isOutOfDate(studio, order.id, sent, plan)) return outOfDate
  const lines = sent.rounds.flatMap(({ products, services }) => [...products, ...services])
  if (lines.some(({ fields }) => fields.productPrice! < 0 || fields.productNum! < 0)) return refuse('金额不能为负数')
  const obstacle = whyLinesStay(studio, order, sent, plan)
  if (obstacle) return refuse(obstacle)

  const wishes = sent.rounds.flatMap(({ spots }, place) =>
    spots.flatMap((row) => {
      const stored = studio.collection('arrangements').find(row.id)
      const { start, end } = newTimeOf(studio, row) ?? {}
      const round = { orderId: order.id, growNum: plan.rounds[place]?.growNum ?? -1 - place }
      const storeId = stored?.photoStoreId ?? order.storeId
      return start
        ? { ...round, type: shootingTypeOf(order), storeId, start, end, isUseSchedule: stored?.isUseSchedule }
        : []
    }),
  )
  if (wishes.some(({ start }) => !momentOf(start))) return refuse('日期格式不正确')
  return whyNotBookable(studio, ...wishes)
}

/** All that names a round by order and number follows it, or goes with it. The order's own money stays on the first. */
function renumber({ services, collection }: Call<unknown>, orderId: number, numbers: Map<number, number | undefined>) {
  const isOrderMoney = (flowId: unknown) => {
    const flow = collection('flows').find(flowId)
    return flow && (orderFlowKinds[flow.status]?.stage ?? 'early') === 'early'
  }
  for (const records of services.collections()) {
    for (const record of records.where({ orderId } as object) as { id: number; growNum?: number; flowId?: number }[]) {
      const flowId = Object.is(records, collection('flows')) ? record.id : record.flowId
      if (!numbers.has(record.growNum!) || isOrderMoney(flowId)) continue
      const growNum = numbers.get(record.growNum!)
      if (growNum) records.patch(record.id, { growNum } as object)
      // money that was given back stays in the books, apart from every round
      else if (flowId) records.patch(record.id, { growNum: 0 } as object)
      else records.remove(record.id)
    }
  }
}

/** Lines that were sent with another round than they are stored with. */
function moveLines(call: Call<unknown>, sent: SentOrder, rounds: readonly Stored[]) {
  for (const [place, { products, services }] of sent.rounds.entries()) {
    const { growNum } = rounds[place]!
    const stored = products.flatMap(({ id }) => call.collection('orderProducts').find(id) ?? [])
    const moved = stored.filter((product) => product.growNum !== growNum)
    if (moved.length) moveToRound(call, moved, growNum)
    for (const { id } of services) call.collection('orderServices').patch(id, { growNum })
  }
}

/** Numbers the rounds anew, around those in the recycle bin, and gives the stored one of each that was sent. */
function arrangeRounds(call: Call<unknown>, order: Readonly<Order>, sent: SentOrder, plan: Plan) {
  const rounds = call.collection('rounds')
  const all = rounds.where({ orderId: order.id })
  let highest = Math.max(
    order.lastRound ?? 0,
    ...all.map(({ arrangeNum }) => Number(arrangeNum.split('-').at(-1)) || 0),
  )
  // new ones come behind all others until the lines that go to them are there
  let free = Math.max(0, ...all.map(({ growNum }) => growNum))
  const present = [...plan.rounds, ...plan.untouched].map(
    (round) => round ?? addRound(call, order, ++free, { arrangeNum: `${order.orderNum}-${++highest}` }),
  )
  moveLines(call, sent, present)

  let last = 0
  function nextNumber() {
    do last++
    while (all.some(({ growNum, delType }) => delType && growNum === last))
    return last
  }
  const numbers = new Map<number, number | undefined>(plan.removed.map(({ growNum }) => [growNum, undefined]))
  for (const round of present) {
    const growNum = nextNumber()
    if (round.growNum !== growNum) numbers.set(round.growNum, growNum)
  }
  if (numbers.size) renumber(call, order.id, numbers)
  if (plan.removed.length || plan.rounds.includes(undefined))
    call.collection('orders').patch(order.id, { lastRound: highest })
  return present.map(({ id }) => rounds.find(id)!)
}

/** A spot that replaces a booked one, as with another package, takes over its time, its crew and how far it has come. */
function saveSpots(call: Call<unknown>, order: Readonly<Order>, round: Stored, sent: SentOrder, sentRound: SentRound) {
  const spots = call.collection('arrangements')
  const key = keyOf(round)
  const removed = spots.where(key).filter(({ id }) => sent.delScenicIds.includes(id))
  const handedOn = removed
    .filter((spot) => spot.photographerStartDate || spot.photographerStatus)
    .toSorted((one, other) => Number(other.photographerStatus > 0) - Number(one.photographerStatus > 0))
  const ids = sentRound.spots.map((row) => {
    const time = newTimeOf(call, row)
    const { id } =
      spots.patch(row.id ?? handedOn.shift()?.id, row.fields) ??
      spots.insert({ ...blankArrangement, ...key, photoStoreId: order.storeId, ...row.fields })
    if (time) bookShooting(call, { ...key, id }, time)
    return id
  })
  spots.remove(...removed.map(({ id }) => id).filter((id) => !ids.includes(id)))
  if (spots.where(key).some(({ id }, place) => place < ids.length && id !== ids[place])) spots.sort(ids)
}

/** Tells what has become of the sales that asked for products which have left. */
export function saveRounds(call: Call<unknown>, order: Readonly<Order>, sent: SentOrder, plan: Plan) {
  const products = call.collection('orderProducts')
  const services = call.collection('orderServices')
  const { removed, moved } = leavingOf(call, order.id, sent)
  const notes = removeProducts(call, removed)
  services.remove(...sent.delServiceIds.filter((id) => services.find(id)?.orderId === order.id))

  const rounds = arrangeRounds(call, order, sent, plan)
  for (const [place, sentRound] of sent.rounds.entries()) {
    const round = rounds[place]!
    const fresh = <Record>({ fields }: SentLine<Record>) => ({ productId: 0, ...keyOf(round), ...fields })
    call.collection('rounds').patch(round.id, sentRound.fields)
    if (order.serviceType !== serviceKinds.service) saveSpots(call, order, round, sent, sentRound)
    const added = sentRound.products.filter((line) => {
      const stored = products.find(line.id ?? moved.get(line)?.id)
      if (stored && stored.growNum !== round.growNum) moveToRound(call, [stored], round.growNum)
      return !products.patch(stored?.id, line.fields)
    })
    // a sale goes with its round, so what it asked for is still to be charged
    const lineOf = (line: SentLine<OrderProduct>) => ({ addOnPrice: moved.get(line)?.addOnPrice ?? 0, ...line.fields })
    addProducts(call, round, added.map(lineOf))
    for (const line of sentRound.services) {
      if (!services.patch(line.id, line.fields)) services.insert({ ...blankOrderService, ...fresh(line) })
    }
  }
  return notes
}
