import { beforeEach, expect, test, vi } from 'vitest'
import { toast } from '@/core/feedback'
import { openStudio } from '@test/screen'
import { startOverAs, takeFamily } from '../order-editor/editorRules'
import { orderLocks } from '../order-form/orderLocks'
import { mayRemoveRound } from '../order-form/roundRemoval'
import { newRound, takeCustomer, takePackage } from './changes'
import type { KnownCustomer } from './document'
import { documentOf } from './documentOf'
import { arrangementPartOf, flatOrderOf, parentsPartOf } from './flatOrderOf'
import { blankService, linesOf, priceOf, type Order, type ServiceType } from './order'
import { loadOrder, withRoles } from './order.api'
import { readOrder } from './readOrder'

beforeEach(() => void openStudio())

/** A reply as any service may send it, with fields at every level that the page doesn't know. */
const stored = (serviceType = 1) => ({
  campaign: { id: 5 },
  order: {
    orderId: 7,
    storeId: 1,
    orderNum: 'A7',
    serviceTypeId: 3,
    serviceType,
    customerId: 90,
    seryId: 12,
    seryName: '套系',
    seryPrice: 350,
    sourceId: 44,
    sourceType: '老客户介绍',
    photographerDate: '2031-05-02 10:00:00',
    dayId: 61,
    studioId: 8,
    growNum: 1,
    originalPhotoNum: 80,
    bottomEntryNum: 30,
    entryNum: 20,
    refinedNum: 25,
    orderServiceClerks: [{ clerkId: 5, departmentId: 2 }],
    serviceBeginTime: '2031-05-02 09:00:00',
    contractNum: 'HT-1',
    orderClerks: [{ clerkId: 4, clerkName: '周川', departmentId: 2 }],
  },
  storeCustomer: { customerId: 90, name: '林晚', mobile: '13900000001', channelId: 11, wechat: 'lw' },
  parents: [{ customerId: 93 }],
  babys: [{ id: 6, babyName: '米米', isBorn: 1, babySex: 0 }],
  orderGrowScenics: [
    { growNum: 1, orderId: 7, team: 'A', orderScenics: [{ id: 21, scenicName: '花房', seryId: 12, teamId: 2 }] },
  ],
  orderGrowProducts: [{ growNum: 1, products: [{ id: 31, productName: '相册', productPrice: 99, batch: 'x' }] }],
  orderGrowServices: [
    {
      growNum: 1,
      orderServices: [
        {
          id: 41,
          productName: '化妆',
          productPrice: 200,
          productNum: 2,
          arrears: 150,
          moneyAffiliation: 2,
        },
      ],
    },
  ],
})
const asSent = (body: object) =>
  JSON.parse(JSON.stringify(body, (_, value: unknown) => (value === '' ? undefined : value)))

/** What both shapes give back as it came. */
const bookingAsItCame = { studioId: 8, photographerDate: '2031-05-02 10:00:00', dayId: 61 }
const headAsItCame = {
  sourceId: 44,
  sourceType: '老客户介绍',
  originalPhotoNum: 80,
  bottomEntryNum: 30,
  entryNum: 20,
  refinedNum: 25,
  orderServiceClerks: [{ clerkId: 5, departmentId: 2 }],
  serviceBeginTime: '2031-05-02 09:00:00',
  contractNum: 'HT-1',
}
const spot = { id: 21, scenicName: '花房', seryId: 12, teamId: 2 }
const service = { id: 41, arrears: 150 }
const customer = { customerId: 90, channelId: '11', wechat: 'lw' }
const baby = { id: 6, babyName: '米米' }

test('an order goes back whole, with what only its service knows', () => {
  const order = readOrder(stored())
  const document = asSent(documentOf(order, { loaded: order }))
  expect(document).toMatchObject({
    campaign: { id: 5 },
    order: {
      ...headAsItCame,
      ...bookingAsItCame,
      customerId: 90,
      seryPrice: '350',
      orderClerks: [{ clerkId: 4, departmentId: 2 }],
    },
    storeCustomer: customer,
    babys: [baby],
    orderGrowScenics: [{ team: 'A', orderScenics: [spot] }],
    orderGrowProducts: [{ products: [{ id: 31, batch: 'x' }] }],
    orderGrowServices: [{ orderServices: [service] }],
  })
  // nothing is said of a shooting that the service hasn't told of
  expect(document.orderGrowScenics[0].orderScenics[0]).not.toHaveProperty('photographerStatus')

  expect(asSent(flatOrderOf(order, order))).toMatchObject({
    order: headAsItCame,
    storeCustomer: { ...customer, sourceId: '44' },
    babys: [baby],
    orderScenics: [spot],
    orderProducts: [{ products: [{ detailId: 31, batch: 'x' }] }],
    orderServices: [service],
  })
  expect(asSent(arrangementPartOf(order, '一号棚'))).toMatchObject(bookingAsItCame)
  expect(parentsPartOf(order)).toMatchObject({ parents: [{ customerId: 93 }], order: { sourceId: '44' } })
})

test('ids with more digits than a number holds keep them all', () => {
  const [orderId, customerId, seryId, productId] = [1, 2, 3, 4].map((last) => `123456789012345678${last}`)
  const { order, storeCustomer, ...reply } = stored()
  const orderGrowProducts = [{ growNum: 1, products: [{ id: 31, productId }] }]
  const told = {
    ...reply,
    order: { ...order, orderId, customerId, seryId },
    storeCustomer: { ...storeCustomer, customerId },
  }
  const read = readOrder({ ...told, orderGrowProducts } as object)
  expect(documentOf(read, { loaded: read })).toMatchObject({
    order: { orderId, customerId, seryId },
    storeCustomer: { customerId },
    orderGrowProducts: [{ products: [{ productId }] }],
  })
})

test.each<[string, (order: Order) => unknown, string | number]>([
  ['its remark changes', ({ head }) => (head.remark = '加急'), 350],
  ['a line changes', (order) => (linesOf(order, 'services')[0]!.productNum = 3), 600],
  ['a line goes', ({ rounds }) => rounds[0]!.services.pop(), 0],
])('the price that was agreed for services, after %s', (_, change, price) => {
  const order = readOrder(stored(4))
  const loaded = readOrder(stored(4))
  change(order)
  expect(priceOf(order)).toBe(price)
  expect(documentOf(order, { loaded }).order!.seryPrice).toBe(price)
  expect(flatOrderOf(order, loaded).order.seryPrice).toBe(price)
})

test('a stored order repeats what it is in either shape; a new one says it once', () => {
  const order = readOrder(stored())
  order.head.marryIsLunar = 1
  const repeated = { orderType: 1, marryDateLunar: '1', isLeapMonth: 0 }
  expect([documentOf(order), flatOrderOf(order, order)]).toMatchObject([{ order: repeated }, { order: repeated }])
  expect(documentOf({ ...order, head: { ...order.head, orderId: '' } }).order).not.toHaveProperty('orderType')
})

test.each([
  ['one list', 1, { discountUnitPrice: 99, pNumber: '8 寸', pnumber: '8 寸' }],
  ['a list for each round', 0, { productPrice: 99, pnumber: '8 寸' }],
])('products in %s tell their price and size by the names that are known there', (_, kind, expected) => {
  const order = readOrder(stored(kind))
  linesOf(order, 'products')[0]!.pNumber = '8 寸'
  const [sent] = asSent(flatOrderOf(order, order)).orderProducts[0].products
  expect(sent).toMatchObject(expected)
  expect('discountUnitPrice' in sent).toBe(kind === 1)
})

test('a slot that is no slot names none', () => {
  const { order, ...others } = stored()
  const read = readOrder({ ...others, order: { ...order, dayId: 0 } })
  expect(asSent(arrangementPartOf(read, ''))).not.toHaveProperty('dayId')
})

test('a service order goes out without shootings, and its times keep their seconds', () => {
  const { orderGrowServices, ...others } = stored(4)
  const period = ['2031-05-02 09:00:30', '2031-05-02 10:00:30']
  Object.assign(orderGrowServices[0]!.orderServices[0]!, { serviceDateArr: period })
  const order = readOrder({ ...others, orderGrowServices })
  expect(linesOf(order, 'services')[0]!.serviceBeginTime).toBe('2031-05-02 09:00')
  const sent = asSent(flatOrderOf(order, order))
  expect(Object.keys(sent).toSorted()).toEqual(
    ['storeCustomer', 'orderId', 'order', 'orderServices', 'orderProducts', 'delServiceIds'].toSorted(),
  )
  expect(sent.orderServices[0].serviceDateArr).toEqual(period)
})

test('products of a round that has no spots are no round, and stay as they are', () => {
  const { orderGrowProducts, ...others } = stored(0)
  const read = readOrder({
    ...others,
    orderGrowProducts: [...orderGrowProducts, { growNum: 2, products: [{ id: 32 }] }],
  })
  expect(read.rounds).toHaveLength(1)
  expect(documentOf(read, { loaded: read }).delDetailIds).toEqual([])
})

test('staff whom the service tells by their ids alone are shown and sent with their names', async () => {
  const { answer, records } = openStudio()
  const [helper, developer] = records.collection('clerks').where({ storeId: 1, status: 1 }).slice(-2)
  const { order, ...others } = stored()
  const orderServiceClerks = [{ clerkId: helper!.id, departmentId: 2 }]
  const head = { ...order, developId: String(developer!.id), createrId: 4, orderServiceClerks }
  answer('getOrderInfo', { code: 1, data: { ...others, order: head } })
  const loaded = await loadOrder(7)
  expect(loaded).toMatchObject({ ok: true, data: { head: { orderDevelopId: [{ name: developer!.name }] } } })
  const read = loaded.ok ? loaded.data : undefined
  expect(asSent(flatOrderOf(read!, read!)).order).toMatchObject({
    developer: developer!.name,
    createrName: '周川', // as the order itself calls her
    orderServiceClerks: [{ clerkId: helper!.id, departmentId: 2, clerkName: helper!.name }],
  })
})

test('a round that was paid stays, also beside a smaller package', () => {
  const order = readOrder(stored(0))
  const paid = order.rounds[0]!
  const message = vi.spyOn(toast, 'warning')
  expect(mayRemoveRound(paid, 0)).toBe(false)
  expect(message).toHaveBeenCalledWith('第一次拍摄已收款，不能删除')
  order.rounds.unshift(newRound(order.head))
  takePackage(order, 13, { seryName: '一次拍摄', seryGrowScenics: [{ growNum: 1, seryScenics: [] }] })
  expect(order.rounds.map(({ services }) => services.map(({ id }) => id))).toEqual([[], [41]])
})

test('what came with a package is paid with it, and goes with it; what was paid by itself stays', () => {
  const goods = { productName: '相册', productPrice: 99, productNum: 1, isReceipt: 1 }
  const order = readOrder({
    ...stored(0),
    orderGrowProducts: [
      {
        growNum: 1,
        products: [
          { ...goods, id: 31, source: '原始' },
          { ...goods, id: 32, source: '升级' },
        ],
      },
    ],
    orderGrowServices: [
      {
        growNum: 1,
        orderServices: [
          { ...goods, id: 41, moneyAffiliation: 1, arrears: 0 },
          { ...goods, id: 42, moneyAffiliation: 2, arrears: 0 },
        ],
      },
    ],
  })
  const heldLines = () => {
    const { product, service } = orderLocks(order, 'editor', () => true)
    return [...linesOf(order, 'products').filter(product), ...linesOf(order, 'services').filter(service)]
  }
  expect(heldLines().map(({ id }) => id)).toEqual([32, 42])
  takePackage(order, 13, { seryGrowScenics: [{ growNum: 1, seryScenics: [] }] })
  expect([...linesOf(order, 'products'), ...linesOf(order, 'services')].map(({ id }) => id)).toEqual([32, 42])

  order.head.serviceType = 4
  linesOf(order, 'services')[0]!.moneyAffiliation = 1
  expect(heldLines().map(({ id }) => id)).toEqual([32, 42])
})

test('a service that the billing form hides outlasts a package with fewer shootings', () => {
  const read = () => {
    const { orderGrowScenics, orderGrowServices, ...others } = stored(0)
    const [service] = orderGrowServices[0]!.orderServices
    return readOrder({
      ...others,
      orderGrowScenics: [...orderGrowScenics, { growNum: 2, orderScenics: [{ id: 22 }] }],
      orderGrowServices: [{ growNum: 2, orderServices: [{ ...service!, arrears: null }] }],
    })
  }
  const [order, loaded] = [read(), read()]
  takePackage(order, 13, { seryGrowScenics: [{ growNum: 1, seryScenics: [] }] }, { keepsServices: true })
  const type = { isShowServiceInfo: 0 } as ServiceType
  expect(documentOf(order, { loaded, type })).toMatchObject({ delScenicIds: [21, 22], delServiceIds: [] })
  expect(flatOrderOf(order, loaded).orderServices).toMatchObject([{ id: 41, growNum: 1 }])
})

test('a new service of the second round outlasts another service type', () => {
  const order = readOrder(stored())
  order.rounds.push(
    { ...newRound(order.head), services: [{ ...blankService(), productName: '跟妆' }] },
    newRound(order.head),
  )
  startOverAs(order, { serviceId: 5, serviceName: '孕妇', serviceType: 2 } as ServiceType)
  expect(order.rounds.map(({ services }) => services.map(({ productName }) => productName))).toEqual([
    ['化妆'],
    ['跟妆'],
  ])
})

test.each([null, undefined])(
  'a father stays the father where search and last order say %s of it',
  async (customerSex) => {
    const { answer, records, sent } = openStudio()
    const customers = records.collection('customers')
    const { customerId } = records.collection('orders').where({ storeId: 1, serviceTypeId: 1 })[0]!
    const { name, mobile } = customers.find(customerId)!
    answer('getOrderInfo', { code: 1, data: { storeCustomer: { customerId, customerSex } } })
    const roles = { customerSex, spouseSex: customerSex }
    const known = await withRoles({ customerId, name, mobile, ...roles } as KnownCustomer)
    expect(sent('getOrderInfo')).toHaveLength(1)
    for (const take of [takeCustomer, takeFamily]) {
      const order = readOrder({ ...stored(), storeCustomer: { customerSex: 0, spouseSex: 1 } })
      take(order, known)
      expect(order.customer).toMatchObject({ customerId, customerSex: 0, spouseSex: 1 })
    }
  },
)

test('another package brings its own counts', () => {
  const order = readOrder(stored())
  const spot = { originalPhotoNum: 40, ruDi: -1, ruCe: 10 }
  takePackage(order, 13, { seryGrowScenics: [{ growNum: 1, seryScenics: [spot] }], entryNum: 45, refinedNum: '' })
  const counts = { originalPhotoNum: 40, bottomEntryNum: 40, entryNum: 45, refinedNum: 0 }
  expect(flatOrderOf(order, readOrder(stored())).order).toMatchObject(counts)
  expect(documentOf(order).order).toMatchObject(counts)
})

test('who works on the services, and when, follows them once they change', () => {
  const order = readOrder(stored(4))
  linesOf(order, 'services')[0]!.orderServiceClerks = [{ clerkId: 9, name: '林晓棠' }]
  expect(flatOrderOf(order, readOrder(stored(4))).order).toMatchObject({ orderServiceClerks: [{ clerkId: 9 }] })
})

test.each([
  ['a draft', undefined, undefined],
  ['a stored order', 7, 90],
])('a phone that nobody has is another customer; %s is sent for customer %o', (_, orderId, customerId) => {
  const { order, ...others } = stored()
  const read = readOrder({ ...others, order: { ...order, orderId } })
  read.customer.customerId = ''
  expect(asSent(documentOf(read)).order.customerId).toBe(customerId)
})
