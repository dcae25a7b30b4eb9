import { removals, serviceKinds } from '../../facts/orders'
import { addRound } from '../common/orders/openOrder'
import { blankOrderService, keyOf, roundOf } from '../common/orders/records'
import { colleague, inTurn, momentAt } from '../customers/demoPeople'
import { dayAfter } from '../kernel/days'
import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { addDemoOrder, nameDemoOrder, openDemoOrder, type DemoOrderName, type DemoRound } from './demoOrder'
import { leaveVoidedCopy } from './reshoots'

const childPackages = [
  '百天小月亮',
  '周岁抓周礼',
  '小王子的星球',
  '我们仨亲子时光',
  '城堡公主日记',
  '孕味静待花开',
  '恐龙探险队',
  '四世同堂全家福',
  '周岁森林派对',
]
const weddingPackages = ['白色誓言', '城市夜色', '中式喜嫁', '海岸线旅拍']

/** An order that is needed later says what for. */
const as = (name: DemoOrderName, ...round: DemoRound) => ({ name, round })

// prettier-ignore
const childRounds: (DemoRound | ReturnType<typeof as>)[] = [
  // picked up, in the store and fetched today, at the factories
  [16, -62], [16, -45], [16, -33], as('inStore', 15, -28), [15, -28], as('reworked', 15, -28), [15, -26],
  as('mailed', 14, -23), as('arrived', 14, -21),
  // design and looks, two of them today
  as('designed', 13, -18), as('withoutProducts', 13, -16), [12, -12], [12, -11], [11, -11], [10, -12],
  as('refunded', 10, -10), [10, -8], [9, -6],
  // selections, four of them today
  [8, -5, 0], [7, -5, 1], [7, -5, 2], [7, -5, 3], [7, -4], [7, -3], [6, -3], [5, -2], [4, -3], [4, -1],
  // today's shootings: the first slot is full, the last one free
  [4, 0, 0], [4, 0, 0], [3, 0, 1], [2, 0, 1], [2, 0, 2], [2, 0, 2], [2, 0, 3], [2, 0, 3],
  // the next two weeks, and orders of today that have no date yet
  ...Array.from({ length: 13 }, (_, index): DemoRound => [2, index + 1]), [1], [1],
]
// prettier-ignore
const weddingRounds: DemoRound[] = [[16, -50], [15, -28], [13, -17], [10, -9], [7, -5], [4, -2], [2, 0], [2, 0], [2, 3], [2, 9], [1]]

/** Day of the service, whether it was done, and what was bought; one order has only a price. */
const serviceOrders: [day: number, isDone: boolean, products: string[]][] = [
  [-8, true, ['外景跟拍']],
  [0, false, ['上门满月照', '加拍一组造型']],
  [0, false, ['外景跟拍']],
  [4, false, ['加拍一组造型']],
  [6, false, []],
]

function addServiceOrder(studio: Studio, [day, isDone, names]: (typeof serviceOrders)[number]) {
  const { collection } = studio
  const products = names.map((productName) => collection('products').where({ storeId: 1, productName })[0]!)
  const order = openDemoOrder(studio, 1, serviceKinds.service, Math.min(day, 0) - 3, {
    seryPrice: products.reduce((sum, { productPrice }) => sum + Number(productPrice), 0) || 600,
    ...(!names.length && {
      remark: '礼服租赁',
      clothingBorrowDate: dayAfter(day),
      clothingReturnDate: dayAfter(day + 2),
    }),
  })
  const key = keyOf(addRound(studio, order, 1))
  products.forEach(({ id, productName, productPrice, productTypeId }, index) =>
    collection('orderServices').insert({
      ...blankOrderService,
      ...key,
      productId: id,
      productName,
      productPrice: Number(productPrice),
      productTypeName: collection('dictEntries').find(productTypeId)!.value,
      orderServiceClerks: [colleague(studio, 1, '摄影师', order.id)],
      serviceBeginTime: momentAt(index ? day + 3 : day, '17:00'),
      serviceEndTime: momentAt(index ? day + 3 : day, '18:00'),
      serviceStatus: Number(isDone),
      finished: isDone ? momentAt(day, '18:00') : '',
    }),
  )
}

export function seedOrders(studio: Studio) {
  const { collection } = studio
  const add = (storeId: number, sery: string, ...rounds: DemoRound[]) => addDemoOrder(studio, { storeId, sery, rounds })

  for (const [turn, entry] of childRounds.entries()) {
    const order = add(1, inTurn(childPackages, turn), 'name' in entry ? entry.round : entry)
    if ('name' in entry) nameDemoOrder(studio, entry.name, order)
  }
  add(1, '三次成长记录', [16, -200], [9, -7], [2, 12])
  add(1, '春秋两次约定', [14, -22])
  for (const round of [
    [6, -4],
    [2, 0, 0],
    [2, 0, 1],
    [2, 2],
  ] satisfies DemoRound[]) {
    addDemoOrder(studio, { storeId: 1, sery: '初见满月纪念', rounds: [round], kind: serviceKinds.homeVisit })
  }
  for (const service of serviceOrders) addServiceOrder(studio, service)
  weddingRounds.forEach((round, turn) => add(2, inTurn(weddingPackages, turn), round))

  const urgent = roundOf(studio, { orderId: add(1, '周岁抓周礼', [10, -9]).id })!
  collection('rounds').patch(urgent.id, { isUrgent: 1, urgentDate: dayAfter(4) })
  leaveVoidedCopy(studio, roundOf(studio, { orderId: add(1, '百天小月亮', [2, 5]).id })!, '宝宝当天状态不好，免费重拍')
  const gone = [
    [removals.deleted, '重复开单'],
    [removals.deleted, '客户取消，未付款'],
    [removals.chargedBack, '客户搬去外地，协商退单'],
  ] as const
  gone.forEach(([delType, delReason], index) => {
    const round = roundOf(studio, { orderId: add(1, inTurn(childPackages, index), [2, -2 - index]).id })!
    collection('rounds').patch(round.id, { delType, delReason, delTime: minutesAgo((index + 3) * 24 * 60) })
  })
}
