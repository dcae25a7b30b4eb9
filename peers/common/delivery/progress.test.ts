import { expect, test } from 'vitest'
import { appointmentTypes } from '../../../facts/schedule'
import { askStudio } from '../../../test/askStudio'
import { colleague } from '../../customers/demoPeople'
import { addDemoOrder, demoOrder } from '../../orders/demoOrder'
import { planOf, whyNotSavable } from '../../orders/document/saveRounds'
import type { SentOrder } from '../../orders/document/sentOrder'
import { orderRow } from '../orders/orderRow'
import { roundOf } from '../orders/records'
import { moveProducts, productStateTexts, productStatusOf, type Step } from './progress'

/** An unpaid order of three products that are ready to be sent. */
function openOrder() {
  const { records, ask } = askStudio()
  const { id: orderId } = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[13, -18]] })
  const clerk = records.collection('clerks').find(colleague(records, 1, '前台').clerkId)!
  const products = () => records.collection('orderProducts').where({ orderId })
  return {
    records,
    orderId,
    products,
    row: () => orderRow(records, roundOf(records, { orderId })!),
    log: () =>
      records
        .collection('operationLog')
        .where({ orderId })
        .map(({ content }) => content),
    post: (path: string, body: object, as = clerk.id) =>
      ask(as, `post /erpApi/${path}`, { orderId, growNum: 1, ...body }),
    get: (path: string) => ask(clerk.id, `get /erpApi/${path}`),
    /** "-send" takes that step back. Gives the last objection. */
    move: (moves: string, count?: number) =>
      moves
        .split(' ')
        .map((name) => ({ step: name.replace('-', '') as Step, done: !name.startsWith('-'), postNumber: 'SF1' }))
        .map((move) => moveProducts({ collection: records.collection, clerk }, products().slice(0, count), move))
        .at(-1),
  }
}

test.each([
  ['send arrive take', '已取件', '已取件完成'],
  ['send arrive take -take', '已到店', '已到店'],
  ['send arrive take -arrive', '已发出', '已发厂家'],
  ['send mail receive', '已取件', '已取件完成'],
  ['send mail receive take -send', '未发出', '已设计待发厂家'],
  ['send arrive take rework', '已返工', '已发厂家'],
  ['send arrive rework mail', '已邮寄', '已发厂家'],
  ['send rework arrive -rework', '已发出', '已发厂家'],
  // taking back what was never done takes nothing with it
  ['send arrive take -rework -mail', '已取件', '已取件完成'],
  ['arrive', '已到店', '已到店'],
])('%s: the products are %s, their order %s', (moves, state, orderStatus) => {
  const { move, products, row } = openOrder()
  move(moves)
  expect([productStateTexts[productStatusOf(products()[0]!)], row().orderStatus]).toEqual([state, orderStatus])
})

test.each([
  ['send mail arrive', '已邮寄，不能设为到店'],
  ['send arrive mail', '已到店，不能邮寄'],
  ['send receive', '还未邮寄'],
])('%s is refused', (moves, words) => expect(openOrder().move(moves)).toContain(words))

test('a round and its appointment follow the last of their products, and the log tells each step once', async () => {
  const { move, row, log, post, records, orderId, products } = openOrder()
  await post('sorvane/hairpiece/updatePickUp', {
    operateType: 0,
    deliveryWay: '送件上门',
    bookingPickUp: '2031-05-01 10:00',
  })
  const appointment = () => records.collection('appointments').where({ orderId, type: appointmentTypes.pickup })[0]!
  move('send mail', 1)
  expect(row()).toMatchObject({ orderStatus: '已设计待发厂家', sendedTime: '', deliveryWay: '送件上门' })
  move('take take', 2)
  expect([row().takedTime, appointment().status]).toEqual(['', 0])
  move('take')
  expect([row().orderStatus, appointment().status]).toEqual(['已取件完成', 1])
  move('-mail', 1)
  expect([row().takedTime, appointment().status, products()[0]!.postNumber]).toEqual(['', 0, ''])

  const [first, second, third] = products().map(({ productName }) => productName)
  expect(log()).toEqual([
    '预约取件时间：2031-05-01 10:00，取件方式：送件上门',
    `${first}已发出`,
    `${first}已邮寄（单号SF1）`,
    `${first}、${second}已取件`,
    `${third}已取件`,
    `${first}重置为未邮寄`,
  ])
})

test("a member card's orders know of a rework", async () => {
  const { move, get, orderId } = openOrder()
  move('send rework', 1)
  const { data } = await get(`sorvane/customer/selectProduct?orderId=${orderId}`)
  expect(data).toMatchObject({ content: [{ isReturned: '1' }, { isReturned: '0' }, { isReturned: '0' }] })
})

test('nothing moves for a stranger, under another order, or without products where there are some', async () => {
  const { post, products, records, log } = openOrder()
  const send = { isSend: '1', detailIds: [products()[0]!.id] }
  const { id: orderId } = demoOrder(records, 'inStore')
  const replies = [
    await post('sorvane/hairpiece/updateProductStatus', send, colleague(records, 1, '化妆师').clerkId),
    await post('sorvane/hairpiece/updateProductStatus', { ...send, orderId }),
    await post('sorvane/hairpiece/updateProductFactory', { id: products()[0]!.id, factoryId: 1 }),
    await post('sorvane/hairpiece/updateEmptyProductOrderStatus', { photoParamsList: [{ orderId, growNum: 1 }] }),
  ]
  const words = ['没有权限', '产品不存在', '没有权限', '有产品']
  expect(replies.map(({ msg }) => msg)).toEqual(words.map((text) => expect.stringContaining(text)))
  expect(log()).toEqual([])
})

test('the list finds a product by its own urgency, by its number, and by any dresser of its shooting', async () => {
  const { post, products, records, orderId } = openOrder()
  const [first, second] = products()
  records.collection('orderProducts').patch(first!.id, { isUrgent: 1 })
  const dresserClerks = [colleague(records, 1, '化妆师'), colleague(records, 1, '前台')]
  records
    .collection('arrangements')
    .patch(records.collection('arrangements').where({ orderId })[0]!.id, { dresserClerks })
  async function found(query: object) {
    const { data } = await post('sorvane/hairpiece/newExportList', query)
    return (data as { id: number; orderId: number }[]).filter((row) => row.orderId === orderId).map(({ id }) => id)
  }
  expect(await found({ isUrgent: '1' })).toEqual([first!.id])
  expect(await found({ isUrgent: '0' })).toHaveLength(2)
  expect(await found({ productId: second!.productId })).toEqual([second!.id])
  expect(await found({ dresserId: dresserClerks[1]!.clerkId })).toHaveLength(3)
})

test('the sums are those of the overdue pickups, where these are asked for', async () => {
  const { post, records, orderId } = openOrder()
  const { orderNum: queryParams } = records.collection('orders').find(orderId)!
  const sums = async (needDeal: number | null) =>
    (await post('sorvane/hairpiece/productCount', { projecttype: 1, step: 5, queryParams, needDeal })).data
  expect([await sums(0), await sums(null)]).toMatchObject([
    { totalProductPrice: 0, allCount: 1 },
    { totalProductPrice: expect.not.toBeOneOf([0]), allCount: 1 },
  ])
})

test('a booking without a time is logged as called off only where there was one', async () => {
  const { post, log } = openOrder()
  for (const booking of [{ deliveryWay: '邮寄' }, { bookingPickUp: '2031-05-01 10:00' }, {}, {}])
    await post('sorvane/hairpiece/updatePickUp', { operateType: 0, ...booking })
  expect(log()).toEqual(['取件方式：邮寄', '预约取件时间：2031-05-01 10:00', '取消预约取件'])
})

test.each([
  ['send', '已发厂家，不能删除'],
  ['arrive take', '已取件，不能删除'],
])('after "%s" a product stays in its order, even if an older form strikes it', (moves, words) => {
  const { move, products, records, orderId } = openOrder()
  const order = records.collection('orders').find(orderId)!
  const sent = {
    head: order,
    rounds: [{ spots: [], products: [], services: [] }],
    delScenicIds: [],
    delServiceIds: [],
    delDetailIds: [products()[0]!.id],
  } as unknown as SentOrder
  move(moves, 1)
  expect(JSON.stringify(whyNotSavable(records, order, sent, planOf(records, orderId, sent)))).toContain(words)
})
