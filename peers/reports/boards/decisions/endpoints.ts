import type { DecisionRow, ServiceTypeNode } from '../../../../src/reports/decisions/decisions.api'
import { businessTypes } from '../../../common/catalogue/serviceTypes'
import { keyOf, type Order, type Round } from '../../../common/orders/records'
import { moneyKinds, moneyLines, sumsByKind, type MoneyKind, type MoneyLine } from '../../../figures/money'
import { isIn, periodOf } from '../../../figures/query'
import { workLines, type WorkKind } from '../../../figures/work'
import { ok, route, type Call } from '../../../kernel/endpoint'
import { filterRows, groupBy } from '../../../kernel/lists'
import { sumOf, yuan } from '../../../kernel/money'
import { decisionsPage } from '../pages'
import { askedCases, askedKinds, isAskedAmount, orderConditions, peopleRows, rowsOfCases } from './cases'

const askedMoney = (call: Call) =>
  moneyLines(call, new Set([call.store.id]), periodOf(call.body)).filter(({ amount }) => isAskedAmount(call, amount))

const incomes: MoneyKind[] = ['whole', 'earnest', 'rest', 'service', 'addOn']
const refunds: MoneyKind[] = ['earlyRefund', 'serviceRefund', 'addOnRefund']

/** What orders have brought, by their service type. */
function revenueRows(call: Call): DecisionRow[] {
  const ofOrders = askedMoney(call).flatMap((line) => (line.order ? [{ ...line, order: line.order }] : []))
  const lines = filterRows(ofOrders, call.body, orderConditions(call))
  function figuresOf(own: readonly MoneyLine[]) {
    const sums = sumsByKind(own)
    const totalOf = (kinds: MoneyKind[]) => yuan(sumOf(kinds, (kind) => sums[kind]))
    return {
      ...Object.fromEntries(incomes.map((kind) => [kind, yuan(sums[kind])])),
      amount: totalOf(incomes),
      refunds: totalOf(refunds),
      cardPayment: yuan(sums.cardPayment - sums.cardReturn),
    }
  }
  const rows = [...groupBy(lines, ({ order }) => order.serviceTypeId)].map(([id, own]) => ({
    serviceTypeName: call.collection('serviceTypes').find(id)?.serviceName ?? '未填写',
    ...figuresOf(own),
  }))
  return rows.length ? [...rows, { clerkId: -1, serviceTypeName: '合计', ...figuresOf(lines) }] : []
}

const ofCards: MoneyKind[] = ['earlyRecharge', 'addOnRecharge', 'cardPayment', 'cardReturn', 'cardRefund']

function memberRows(call: Call): DecisionRow[] {
  const lines = groupBy(askedMoney(call), ({ kind }) => kind)
  return ofCards.map((kind) => {
    const own = lines.get(kind) ?? []
    const amount = sumOf(own, (line) => line.amount)
    return {
      name: moneyKinds[kind].text,
      flowNum: own.length,
      customerNum: new Set(own.map(({ customerId }) => customerId)).size,
      amount: yuan(amount),
      averageAmount: yuan(own.length ? Math.round(amount / own.length) : 0),
    }
  })
}

const sellers: WorkKind[] = ['taker', 'secondTaker']
const openedAt = (_: Readonly<Round>, { createTime }: Readonly<Order>) => createTime
const selectedAt = ({ stages }: Readonly<Round>) => stages.select.finished
const shotAt = (call: Call) => (round: Readonly<Round>) => {
  const moments = call
    .collection('arrangements')
    .where(keyOf(round))
    .map(({ finished }) => finished)
  return moments.includes('') ? '' : (moments.toSorted().at(-1) ?? '')
}

const orderCases = (call: Call) => askedCases(call, openedAt).filter(({ price }) => isAskedAmount(call, price))
const selectionCases = (call: Call) => askedCases(call, selectedAt).filter(({ addOns }) => isAskedAmount(call, addOns))

/** What was sold at selections; of an order with several, its last one counts alone if that is asked. */
function selectionRows(call: Call) {
  const cases = selectionCases(call).toSorted((one, other) =>
    selectedAt(one.round).localeCompare(selectedAt(other.round)),
  )
  const isLastOnly = Number(call.body.isLastChooseAchievement) === 1
  const last = new Map(cases.map((one) => [one.order.id, one]))
  return rowsOfCases(call, isLastOnly ? [...last.values()] : cases, ['select', 'secondSelect'])
}

const crew: WorkKind[] = [
  'photographer',
  'secondPhotographer',
  'photoAssistant',
  'dresser',
  'secondDresser',
  'dresserAssistant',
  'guidance',
  'secondGuidance',
  'guidanceAssistant',
]

/** With what one person has shot on the average. */
function shootings(call: Call) {
  const photoAnalyzeData = rowsOfCases(call, askedCases(call, shotAt(call)), askedKinds(call, crew))
  const people = photoAnalyzeData.filter(({ clerkId }) => clerkId !== -1)
  const count = sumOf(people, ({ roundNum }) => Number(roundNum))
  return { photoAnalyzeData, avgDigestion: people.length ? Math.round((10 * count) / people.length) / 10 : 0 }
}

/** Work of these kinds that was finished in the period, on the asked orders. */
function finishedWork(call: Call, kinds: readonly WorkKind[]) {
  const period = periodOf(call.body)
  const own = workLines(call).filter(
    ({ kind, order, finished }) => order.storeId === call.store.id && kinds.includes(kind) && isIn(period, finished),
  )
  return filterRows(own, call.body, orderConditions(call))
}
const ordersIn = (lines: readonly { order: Readonly<Order> }[]) => new Set(lines.map(({ order }) => order.id)).size

/** Photos that are marked as 不核算 are left out, or alone. */
const checkTypes = { counted: 1, uncounted: 2 }
const digital = ['beginner', 'refiner', 'lookRefiner', 'designer', 'lookDesigner'] as const

function digitalRows(call: Call) {
  const checkType = Number(call.body.checkType)
  function piecesOf({ pieces, uncounted }: { pieces: number; uncounted: number }) {
    if (checkType === checkTypes.counted) return pieces - uncounted
    return checkType === checkTypes.uncounted ? uncounted : pieces
  }
  return peopleRows(call, finishedWork(call, digital), (own) => ({
    orderNum: ordersIn(own),
    ...Object.fromEntries(
      digital.map((wanted) => [wanted, sumOf(own, (line) => (line.kind === wanted ? piecesOf(line) : 0))]),
    ),
  }))
}

/** `timeType`: only one of them is counted; both otherwise. */
const pickupCounts = { products: 2, orders: 3 }

function pickupRows(call: Call) {
  const timeType = Number(call.body.timeType)
  return peopleRows(call, finishedWork(call, askedKinds(call, ['sender', 'handOver'])), (own) => ({
    productNum: timeType === pickupCounts.orders ? null : sumOf(own, ({ pieces }) => pieces),
    orderNum: timeType === pickupCounts.products ? null : ordersIn(own),
  }))
}

const serviceTypes = ({ collection, store }: Call): ServiceTypeNode[] => {
  const own = groupBy(collection('serviceTypes').where({ storeId: store.id }), ({ serviceType }) => serviceType)
  return businessTypes
    .filter(({ serviceType }) => own.has(serviceType))
    .map(({ serviceType, serviceName }) => ({
      id: serviceType,
      name: serviceName,
      childList: own.get(serviceType)!.map((type) => ({ id: type.id, name: type.serviceName, childList: null })),
    }))
}

const path = 'sorvane/dataReport'
const flag = (name: string) => `decisionAnalysis_${name}`

export const decisionEndpoints = [
  route('get', 'serviceType/getTree', decisionsPage, (call) => ok(serviceTypes(call))),
  route('post', `${path}/getRevenueData`, flag('RevenueData'), (call) => ok(revenueRows(call))),
  route('post', `${path}/getMemberData`, flag('MemberData'), (call) => ok(memberRows(call))),
  route('post', `${path}/v2/getOrderData`, flag('OrderData'), (call) =>
    ok(rowsOfCases(call, orderCases(call), sellers)),
  ),
  route('post', `${path}/getSelectData`, flag('OrderData'), (call) => ok(selectionRows(call))),
  route('post', `${path}/v2/getPhotoAnalyzeData`, flag('PhotoAnalyzeData'), (call) => ok(shootings(call))),
  route('post', `${path}/getSelectAnalyzeData`, flag('SelectAnalyzeData'), (call) =>
    ok(rowsOfCases(call, selectionCases(call), askedKinds(call))),
  ),
  route('post', `${path}/getBeforeOrderData`, flag('BeforeOrderData'), (call) =>
    ok(rowsOfCases(call, orderCases(call), askedKinds(call))),
  ),
  route('post', `${path}/getDesignedData`, flag('DesignedData'), (call) => ok(digitalRows(call))),
  route('post', `${path}/getPickUpData`, flag('PickUpData'), (call) => ok(pickupRows(call))),
]
