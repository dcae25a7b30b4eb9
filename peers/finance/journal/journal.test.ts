import { expect, test } from 'vitest'
import { flowStatus } from '../../../facts/money'
import { serviceKinds } from '../../../facts/orders'
import { askStudio } from '../../../test/askStudio'
import type { MoneyLine } from '../../figures/money'
import { dayAfter } from '../../kernel/days'
import { categoriesOf } from '../categories'
import type { JournalRow } from './rows'

const manager = 1
const reception = 2
const photographer = 6
const finance = 21
const path = 'post /erpApi/sorvane/flowReport'

function open() {
  const { records, ask } = askStudio()
  const list = async (query: object, clerkId = manager) => {
    const reply = await ask(clerkId, `${path}/list`, { storeIds: [1], pageSize: 9999, ...query })
    expect(reply).toMatchObject({ code: 1 })
    return (reply.data as { list: { content: JournalRow[] } }).list.content
  }
  /** Gives the page to somebody who leads no store, with one of its buttons. */
  function grant(clerkId: number, idName: string) {
    const entries = records.collection('menuEntries')
    const page = entries.where({ url: '/dailyfinance' })[0]!
    const button = entries.where({ parentId: page.id, idName })[0]!
    records.collection('clerks').patch(clerkId, { granted: [page.id, button.id] })
  }
  return { collection: records.collection, ask, list, grant }
}

/** What the rows of the first store have in common that a query finds. */
test.each<[query: object, isMeant: (row: JournalRow) => boolean]>([
  [{ status: '4', chargeType: '前期充值' }, ({ collectedType }) => collectedType === '前期充值'],
  [{ status: '5' }, ({ collectedType }) => collectedType === '会员卡扣'],
  [{ capitalType: '2' }, ({ typeAmount }) => typeAmount === '支出'],
  [{ payMethodIds: ['1002', '1003'] }, ({ payMethod }) => ['微信', '支付宝'].includes(payMethod)],
  [{ payMethod: '微信' }, ({ payMethod }) => payMethod === '微信'],
  [{ auditStatuss: [0, 2] }, ({ auditStatus }) => auditStatus !== 1],
  [{ categoryIds: [12, 13] }, ({ categoryName }) => categoryName.startsWith('其他')],
  [{ businessIds: [0] }, ({ businessName }) => businessName === '儿童'],
  [{ beforeDay: 3 }, ({ collectedTime }) => collectedTime >= dayAfter(-2)],
])('%j finds its flows, and all of them', async (query, isMeant) => {
  const { list } = open()
  const [all, found] = [await list({}), await list(query)]
  expect(found).toEqual(all.filter(isMeant))
  expect(found.length).toBeGreaterThan(0)
  expect(found.length).toBeLessThan(all.length)
})

test('a payer is found who is no customer, and an order takes its money along to another one', async () => {
  const { collection, list } = open()
  const other = collection('otherOrders')
    .where({ storeId: 1, customerId: 0 })
    .find(({ id }) => collection('flows').where({ otherOrderId: id }).length > 0)!
  const payers = async (refeQuery: string) => new Set((await list({ refeQuery })).map((row) => row.customerName))
  expect(await payers(other.customerName)).toEqual(new Set([other.customerName]))

  const { orderId, customerId } = collection('flows').where({ storeId: 1, status: flowStatus.earnest })[0]!
  const { orderNum } = collection('orders').find(orderId)!
  const heir = collection('customers')
    .where({ storeId: 1 })
    .find(({ id }) => id !== customerId)!
  collection('orders').patch(orderId, { customerId: heir.id })
  expect(await payers(orderNum)).toEqual(new Set([heir.name]))
})

test('a day that is over keeps its totals: a deposit becomes a payment, a store of the group closes', async () => {
  const { collection, ask, list } = open()
  const day = dayAfter(-30)
  const paymentTime = `${day} 10:00:00`
  const { id: orderId, customerId } = collection('orders')
    .where({ storeId: 1, serviceType: serviceKinds.service })
    .find(({ id }) => !collection('orderServices').where({ orderId: id }).length)!
  collection('flows').removeWhere({ orderId })
  collection('orders').patch(orderId, { seryPrice: 500, discountAmount: 0 })
  const deposit = { payMethodId: '1002', collectionTypeId: 1, received: 200, paymentTime }
  const pay = (path: string, fields: object) =>
    ask(manager, `post /erpApi/sorvane/guest/payment/${path}`, { ...deposit, orderId, customerId, ...fields })
  const totals = async (query: object) => (await ask(manager, `${path}/getReportTitle`, query)).data
  const ofDay = { storeIds: [1], startTime: day, endTime: day }
  const { data: tradeId } = await pay('depositPayment', {})
  const then = await totals(ofDay)
  expect(await pay('depositToBefore', { tradeId })).toMatchObject({ code: 1 })
  expect(await totals(ofDay)).toEqual(then)
  const lines = await list({ ...ofDay, refeQuery: collection('orders').find(orderId)!.orderNum })
  expect(lines.map((row) => row.collectedType).toSorted()).toEqual(['押金转收款', '服务收款', '预约押金'])

  const ofGroup = await totals({})
  collection('stores').patch(2, { isDel: 1 })
  expect(await totals({})).toEqual(ofGroup)
})

test('categories of two levels are found beside those of three', async () => {
  const { collection, list } = open()
  const rental = collection('flows').where({ storeId: 1, categoryName3: '礼服租赁' })[0]!
  const earnest = categoriesOf({ kind: 'earnest' } as MoneyLine)
  const found = await list({
    categoryIds: [rental.categoryId, earnest.categoryId],
    categoryIds2: [rental.categoryId2, earnest.categoryId2],
    categoryIds3: [rental.categoryId3],
  })
  expect(new Set(found.map(({ categoryName2 }) => categoryName2))).toEqual(new Set(['租赁收入', '订单定金']))
})

test('who may look at three days only gets no more, whatever is asked', async () => {
  const { list, grant } = open()
  grant(photographer, 'nearlyThreeDate')
  const days = (await list({ beginTime: dayAfter(-300) }, photographer)).map(({ collectedTime }) => collectedTime)
  expect(days.length).toBeGreaterThan(0)
  expect(days.every((day) => day >= dayAfter(-2))).toBe(true)
})

test('two auditors take turns, each with a word in the log; rights and stores are kept apart', async () => {
  const { collection, ask, grant } = open()
  const [flow] = collection('flows').where({ storeId: 1, auditStatus: 0 })
  const [foreign] = collection('flows').where({ storeId: 2, auditStatus: 0 })
  const audit = (clerkId: number, id: number, auditStatus: unknown, auditRemark = '') =>
    ask(clerkId, `${path}/auditFlow`, { id, auditStatus, auditRemark })

  expect(await audit(finance, flow!.id, '2', '金额不符')).toMatchObject({ code: 1 })
  expect(await audit(manager, flow!.id, '1')).toMatchObject({ code: 1 })
  expect(await audit(finance, flow!.id, 0)).toMatchObject({ code: 1 })
  expect(await audit(manager, flow!.id, 0)).toMatchObject({ code: 0, msg: '该流水还未审核' })
  const { data } = await ask(manager, `${path}/getAuditList`, { flowId: flow!.id })
  expect(data).toMatchObject([{ auditStatus: 0 }, { auditStatus: 1 }, { auditStatus: 2, auditRemark: '金额不符' }])

  expect(await audit(reception, flow!.id, '1')).toMatchObject({ code: 0 })
  const ids = { flowIds: [flow!.id, foreign!.id], auditStatus: '1' }
  grant(photographer, 'examine')
  expect(await ask(photographer, `${path}/auditFlows`, ids)).toMatchObject({ code: 0 })
  expect(collection('flows').find(flow!.id)).toMatchObject({ auditStatus: 0 })
})
