import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { keyOf, roundOf, serviceKinds, type Order, type Round } from '../common/orders/records'
import { balanceOf } from '../common/payments/balances'
import { auditStates, flowStatus, orderFlowKinds, signOf, type Flow } from '../common/payments/records'
import { flowsAlong } from '../common/payments/returns'
import { conditionKinds, countTypes, type Condition, type PlanItem } from '../common/salary/plans'
import { incomeOf, moneyLines } from './money'
import { shareLines, type ShareLine } from './shares'
import { workKinds, workLines, type WorkKind, type WorkLine } from './work'

// What salary plans count for somebody in a month. Everything counts once: in the month in which the last thing happened
// that the plan asks for. Money that an auditor has rejected counts nowhere.

/** `stepType`, and so what the figure is: yuan, a number of things, a percentage. */
export const figureTypes = { money: 1, pieces: 2, percentage: 3 } as const

/** Pages know the first four by their names. */
const moneyItems = {
  early: { stepId: 1, stepName: '订单前期' },
  late: { stepId: 2, stepName: '订单后期' },
  otherIncome: { stepId: 3, stepName: '其他收入' },
  recharge: { stepId: 4, stepName: '充值收入' },
  service: { stepId: 5, stepName: '服务收款' },
}
const codeOf = (kind: WorkKind) => {
  const codes: { share?: number; analysed?: number } = workKinds[kind]
  return 100 + (codes.share ?? 20 + codes.analysed!)
}
const workItems = new Map((Object.keys(workKinds) as WorkKind[]).map((kind) => [codeOf(kind), kind]))

/** What commissions are paid for. */
export const salaryItems = [
  ...Object.values(moneyItems).map((item) => ({ ...item, stepType: figureTypes.money })),
  ...[...workItems].map(([stepId, kind]) => ({
    stepId,
    stepName: `${workKinds[kind].text}（${workKinds[kind].unit}）`,
    stepType: figureTypes.pieces,
  })),
]

const figures = { own: 201, store: 202, part: 203, orders: 204 }
const [ofPerson, ofStore] = [1, 2]
/** What standards compare. */
export const salarySteps = [
  { stepId: figures.own, stepName: '个人业绩', stepType: figureTypes.money, type: ofPerson },
  { stepId: figures.store, stepName: '门店业绩', stepType: figureTypes.money, type: ofStore },
  { stepId: figures.part, stepName: '个人业绩占比', stepType: figureTypes.percentage, type: ofPerson },
  { stepId: figures.orders, stepName: '接单数', stepType: figureTypes.pieces, type: ofPerson },
]

function moneyItemOf({ flow, order }: ShareLine) {
  if (flow.otherOrderId) return moneyItems.otherIncome
  if (flow.status === flowStatus.recharge || flow.status === flowStatus.cardRefund) return moneyItems.recharge
  const stage = orderFlowKinds[flow.status]?.stage
  if (stage === 'middle' || order?.serviceType === serviceKinds.service) return moneyItems.service
  return stage && moneyItems[stage]
}

/** The moment by which all has happened; empty while something hasn't. */
const whenAll = (moments: string[]) => (moments.includes('') ? '' : (moments.toSorted().at(-1) ?? ''))

const isRejected = ({ auditStatus }: Readonly<Flow>) => auditStatus === auditStates.rejected

/** When all was paid of what a flow pays for; what is given back later has no effect on it. */
function paidUpAt(studio: Studio, flow: Readonly<Flow>) {
  const stage = orderFlowKinds[flow.status]?.stage
  const other = studio.collection('otherOrders').find(flow.otherOrderId)
  if (!stage && !other) return flow.paymentTime
  let open = cents(other ? other.receivables : balanceOf(studio, flow.orderId, flow.growNum)[stage!].due)
  const along = flowsAlong(studio, flow)
    .filter((one) => one.cancelStatus !== 1 && !isRejected(one))
    .toSorted((one, next) => (one.paymentTime < next.paymentTime ? -1 : 1))
  return along.find((one) => (open -= signOf(one) * cents(one.received)) <= 0)?.paymentTime ?? ''
}
function knownPaidUpAt(studio: Studio, flow: Readonly<Flow>) {
  const known = remember(studio, 'paid up', () => new Map<number, string>())
  if (!known.has(flow.id)) known.set(flow.id, paidUpAt(studio, flow))
  return known.get(flow.id)!
}

/** When money that moved at this time counts. */
const countedAt = (studio: Studio, flow: Readonly<Flow>, time: string, countType: number) =>
  countType === countTypes.paidUp ? whenAll([time, knownPaidUpAt(studio, flow)]) : time

/** By the code of a condition. */
const processes = ['shooting', 'beginner', 'select', 'refiner', 'designer', 'taked'] as const
function finishedAt({ collection }: Studio, round: Readonly<Round> | undefined, code: unknown) {
  const process = processes[Number(code)]
  if (!round || !process) return ''
  if (process !== 'shooting') return round.stages[process].finished
  return whenAll(
    collection('arrangements')
      .where(keyOf(round))
      .map(({ finished }) => finished),
  )
}

const links = { 6: 'exploiterId', 7: 'purificationId', 8: 'netSalesId', 9: 'clerkId' } as const

interface Line {
  clerkId: number
  time: string
  order?: Readonly<Order>
  round?: Readonly<Round>
  /** Of money. */
  flow?: Readonly<Flow>
}

/** When a line counts under these conditions; empty while it doesn't. */
function countsAt(studio: Studio, { clerkId, time, order, round, flow }: Line, conditions: readonly Condition[]) {
  const { collection } = studio
  const chosen = (kind: number) => conditions.filter(({ type }) => type === kind).map(({ status }) => String(status))
  const isOneOf = (kind: number, own: () => unknown[]) =>
    !chosen(kind).length || own().some((one) => chosen(kind).includes(String(one)))
  const customer = () => collection('customers').find(order?.customerId ?? flow?.customerId)
  const payments = () =>
    flow
      ? [flow]
      : collection('flows')
          .where({ orderId: order!.id })
          .filter((one) => signOf(one) === 1)
  const { process, payMethod, channel, link } = conditionKinds
  const isMeant =
    isOneOf(payMethod, () => payments().map(({ payMethodId }) => payMethodId)) &&
    isOneOf(channel, () => [customer()?.channelId]) &&
    isOneOf(link, () =>
      Object.entries(links).flatMap(([code, field]) => (customer()?.[field] === clerkId ? [code] : [])),
    )
  return isMeant ? whenAll([time, ...chosen(process).map((code) => finishedAt(studio, round, code))]) : ''
}

/** Somebody's month: "2026-03". */
export interface Month {
  clerkIds: readonly number[]
  month: string
}

/** Of a plan's item: what it pays for. Its id is 0 where nobody is paid by it. */
type Counted = Pick<PlanItem, 'id' | 'stepId' | 'conditions'>

/**
 * By what a salary knows that an item has paid for something. What a month has paid isn't paid by another one, though its
 * last thing happens anew: a larger package is paid up again, photos are retouched once more.
 */
const payKeys = {
  share: ({ id }: Counted, { flow, share }: ShareLine) => `${id}:${flow.id}.${share.id}`,
  work: ({ id }: Counted, line: WorkLine) => `${id}:${line.kind}.${line.id}`,
}
function paidElsewhere({ collection }: Studio, { clerkIds, month }: Month): ReadonlySet<string> {
  const salaries = clerkIds.flatMap((clerkId) => collection('salaries').where({ clerkId }))
  return new Set(salaries.flatMap(({ calculateDate, paidFor }) => (calculateDate === month ? [] : paidFor)))
}

/** The performance of these people, of one item or of all. */
function sharesIn(studio: Studio, { clerkIds, month }: Month, countType: number, item?: Counted) {
  return shareLines(studio).filter((line) => {
    const { flow, order, share } = line
    if (!clerkIds.includes(share.clerkId) || isRejected(flow)) return false
    if (item && moneyItemOf(line)?.stepId !== item.stepId) return false
    const time = countedAt(studio, flow, line.time, countType)
    const round = order && roundOf(studio, { orderId: order.id, growNum: share.growNum || flow.growNum })
    const counted = { clerkId: share.clerkId, time, order, round, flow }
    return countsAt(studio, counted, item?.conditions ?? []).startsWith(month)
  })
}
const inYuan = (shares: ShareLine[]) => yuan(sumOf(shares, ({ amount }) => amount))

/** What somebody would have earned in a month from money that an auditor has rejected. */
export const rejectedOf = (studio: Studio, { clerkIds, month }: Month) =>
  inYuan(
    shareLines(studio).filter(
      ({ flow, share, time }) => isRejected(flow) && clerkIds.includes(share.clerkId) && time.startsWith(month),
    ),
  )

/**
 * The work that an item of a commission plan pays for by the piece, with the `time` in which it counts. Nobody is paid for
 * photos that are marked as 不核算.
 */
export function workOf(studio: Studio, person: Month, item: Counted) {
  const paid = paidElsewhere(studio, person)
  return workLines(studio).flatMap((line) => {
    if (line.kind !== workItems.get(item.stepId) || !person.clerkIds.includes(line.clerkId)) return []
    const time = countsAt(studio, { ...line, time: line.finished }, item.conditions)
    const isOpen = time.startsWith(person.month) && !paid.has(payKeys.work(item, line))
    return isOpen ? { ...line, time, pieces: line.pieces - line.uncounted } : []
  })
}

/** What an item of a commission plan pays for, in yuan or pieces, and by what the salary will know it. */
export function itemOf(studio: Studio, person: Month, item: Counted, countType: number) {
  if (workItems.has(item.stepId)) {
    const work = workOf(studio, person, item)
    return { value: sumOf(work, ({ pieces }) => pieces), paidFor: work.map((line) => payKeys.work(item, line)) }
  }
  const paid = paidElsewhere(studio, person)
  const shares = sharesIn(studio, person, countType, item).filter((line) => !paid.has(payKeys.share(item, line)))
  return { value: inYuan(shares), paidFor: shares.map((line) => payKeys.share(item, line)) }
}

/** All that somebody did of one kind, or earned from one kind of income. */
export const totalOf = (studio: Studio, person: Month, stepId: number, countType: number) =>
  itemOf(studio, person, { id: 0, stepId, conditions: [] }, countType).value

/** What a store has taken in, as reports tell it. */
function incomeIn(studio: Studio, storeId: number, month: string, countType: number) {
  const lines = moneyLines(studio, new Set([storeId]), { from: '', until: '' })
  const counted = lines.filter(
    ({ flow, time }) => !isRejected(flow) && countedAt(studio, flow, time, countType).startsWith(month),
  )
  return yuan(incomeOf(studio, counted))
}

/** What a standard compares. */
export function figureOf(studio: Studio, person: Month, stepId: number, countType: number): number {
  const { collection } = studio
  const { storeId } = collection('clerks').find(person.clerkIds[0])!
  if (stepId === figures.orders) return totalOf(studio, person, codeOf('taker'), countType)
  if (stepId === figures.store) return incomeIn(studio, storeId, person.month, countType)
  const own = inYuan(sharesIn(studio, person, countType))
  if (stepId !== figures.part) return own
  const clerkIds = collection('clerks')
    .where({ storeId })
    .map(({ id }) => id)
  const all = inYuan(sharesIn(studio, { ...person, clerkIds }, countType))
  return Math.round((own / (all || 1)) * 10_000) / 100
}
