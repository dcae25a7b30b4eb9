import { cashStates } from '../../../facts/money'
import type { OnlinePayment } from '../../../src/finance/capital-account/account.api'
import { businessTypes } from '../../common/catalogue/serviceTypes'
import type { Order } from '../../common/orders/records'
import { isOperator, notAllowed, outOfReach } from '../../common/organisation/access'
import { keepSheet } from '../../common/sheets'
import { payerOf } from '../../figures/money'
import { isWithin } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { accountFigures, onlineMoney } from './account'
import { capitalPage } from './payoutAccounts'

/** By their code in the search. */
const sources = { storeFront: '1', studio: '4', other: '3' }
const sourceNames: Record<string, string> = { 1: 'Sorvane门店', 4: 'Sorvane影楼', 3: '其他' }

function sourceOf(order: Readonly<Order> | undefined) {
  if (!order) return sources.other
  return order.isSorvaneStore === 1 ? sources.storeFront : sources.studio
}

/** The money that came into a store's account, the newest first. */
function paymentsOf(studio: Studio, storeId: number) {
  const { collection } = studio
  return onlineMoney(studio, storeId)
    .map(({ flow, amount }) => {
      const order = collection('orders').find(flow.orderId)
      const source = sourceOf(order)
      return {
        id: flow.id,
        serialNumber: flow.serialNumber,
        orderNum: order?.orderNum ?? '',
        orderSourceType: source,
        orderSource: sourceNames[source],
        orderType: order?.serviceType,
        orderTypeName: businessTypes.find(({ serviceType }) => serviceType === order?.serviceType)?.serviceName ?? '',
        customerName: payerOf(studio, { flow, customerId: order?.customerId ?? flow.customerId }).name,
        collectionType: flow.collectionType,
        payMethod: flow.payMethod,
        amount: yuan(amount),
        payTime: flow.paymentTime,
      }
    })
    .toSorted((one, other) => other.payTime.localeCompare(one.payTime) || other.id - one.id)
}
type Payment = ReturnType<typeof paymentsOf>[number]

function list(call: Call) {
  const { body, store } = call
  const found = filterRows(paymentsOf(call, store.id), body, {
    queryText: ({ orderNum, serialNumber, customerName }: Payment, text: string) =>
      mentions(text, orderNum, serialNumber, customerName),
    orderSourceType: (row, source: string) => String(source) === '0' || row.orderSourceType === String(source),
    orderType: true,
    minAmount: ({ amount }, least: number) => amount >= Number(least),
    maxAmount: ({ amount }, most: number) => amount <= Number(most),
  })
  return ok(
    pageOf(
      found.filter(({ payTime }) => isWithin(payTime, body.minPayTime, body.maxPayTime)) satisfies OnlinePayment[],
      body,
    ),
  )
}

/** A store sees its own account, the operator any. */
function accountStore(call: Call) {
  const { storeId } = call.query
  if (isOperator(call)) return call.collection('stores').find(storeId)
  return storeId === String(call.store.id) ? call.store : undefined
}

const statementColumns = [
  { field: 'time', label: '时间' },
  { field: 'kind', label: '类型' },
  { field: 'number', label: '订单号' },
  { field: 'name', label: '客户 / 收款人' },
  { field: 'amount', label: '金额' },
]

/** All that came into an account and went out of it, with what is under way. */
async function statement(call: Call) {
  if (!isOperator(call)) return notAllowed()
  const store = accountStore(call)
  if (!store) return outOfReach()
  const givenBack: number[] = [cashStates.refused, cashStates.failed]
  const lines = [
    ...paymentsOf(call, store.id).map(({ payTime, collectionType, orderNum, customerName, amount }) => ({
      time: payTime,
      kind: collectionType,
      number: orderNum,
      name: customerName,
      amount,
    })),
    ...call
      .collection('withdrawals')
      .where({ storeId: store.id })
      .filter(({ cashStatus }) => !givenBack.includes(cashStatus))
      .map(({ createTime, realName, cashAmount }) => ({
        time: createTime,
        kind: '提现',
        number: '',
        name: realName,
        amount: -cashAmount,
      })),
  ].toSorted((one, other) => one.time.localeCompare(other.time))
  return ok(await keepSheet(call, `${store.name}对账单`, statementColumns, lines))
}

const path = 'sorvane/capital'

export const accountMoneyEndpoints = [
  route('get', `${path}/getCaptitalTitle`, capitalPage, (call) => ok(accountFigures(call, call.store.id))),
  route('get', `${path}/getCashCaptital`, capitalPage, (call) => {
    const store = accountStore(call)
    return store ? ok(accountFigures(call, store.id)) : outOfReach()
  }),
  route('get', `${path}/getOrderTypes`, capitalPage, () =>
    ok(businessTypes.map(({ serviceType, serviceName }) => ({ serviceType, serviceName }))),
  ),
  route('post', `${path}/list`, capitalPage, list),
  route('get', `${path}/downloadCapitalDetail`, capitalPage, statement),
]
