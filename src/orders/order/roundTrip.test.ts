import { expect, test } from 'vitest'
import { loadPackage } from '@/common/packageRounds'
import { signedInUser } from '@/common/session'
import { copyOf } from '@/core/helpers/copyOf'
import { omit } from '@/core/helpers/omit'
import type { CallResult } from '@/core/request'
import { addDemoPhotos } from '@test/imageServer'
import { balanceOf } from '@test/payments'
import { openStudio, type Studio } from '@test/screen'
import { addSpot, asNewLine, moveRound, newOrder, newRound, removeSpot, takePackage } from './changes'
import type { OrderPackage } from './document'
import { documentOf } from './documentOf'
import { customerPartOf, flatOrderOf, parentsPartOf } from './flatOrderOf'
import {
  asksFor,
  blankBaby,
  blankProduct,
  blankService,
  isServiceOrder,
  linesOf,
  roundFields,
  hasBegun,
  isBooked,
  type Order,
  type Round,
  type ServiceType,
  type Spot,
} from './order'
import { insertOrder, loadOrder, loadServiceTypes, updateCustomer, updateOrder } from './order.api'

async function done<T>(call: Promise<CallResult<T>>) {
  const result = await call
  if (!result.ok) throw new Error(result.msg)
  return result.data
}
const load = (orderId: number | '') => done(loadOrder(Number(orderId)))
const typesOf = async (...storeIds: number[]) =>
  (await Promise.all(storeIds.map((id) => done(loadServiceTypes(id))))).flatMap((types) => types ?? [])

const shapes = {
  document: (order: Order, loaded: Order, type?: ServiceType) => documentOf(order, { loaded, type }),
  flat: (order: Order, loaded: Order) => flatOrderOf(order, loaded),
}
const shapeNames = ['document', 'flat'] as const

/** The same choices at every run. */
function chance(seed: number) {
  let state = seed * 7919 + 13
  function below(limit: number) {
    state = (state * 48271) % 2147483647
    return Math.floor((state / 2147483647) * limit)
  }
  const oneOf = <T>(choices: readonly T[]) => choices[below(choices.length)]!
  return {
    below,
    oneOf,
    times: <T>(count: number, make: () => T) => Array.from({ length: count }, make),
    /** Empty and 0 are the values that get lost. */
    count: () => oneOf(['', 0, 1 + below(300)] as const),
    text: () => oneOf(['', '0', `备注 "${below(999)}" \\ 😀`]),
    day: () => `202${below(9)}-0${1 + below(9)}-1${below(9)}`,
  }
}

function generator({ records }: Studio, seed: number) {
  const { below, oneOf, times, count, text, day } = chance(seed)
  const clerks = records.collection('clerks').where({ storeId: 1 })
  const staff = (least: number) =>
    [...new Set(times(least + below(3), () => oneOf(clerks)))].map(({ id, name }) => ({
      clerkId: id,
      name,
      storeId: 1,
    }))
  const urgency = () =>
    oneOf([
      { isUrgent: false, urgentDate: '' },
      { isUrgent: true, urgentDate: day() },
    ])
  const goods = () => ({
    productId: 1 + below(20),
    productName: `产品${below(99)}`,
    productPrice: oneOf([0, 0.1, 19.99, 1280]),
    productNum: 1 + below(4),
    pNumber: text(),
    remark: text(),
  })
  const product = () => ({
    ...blankProduct(),
    ...goods(),
    ...urgency(),
    source: oneOf(['原始', '加挑']),
    productType: '相册',
  })
  const service = () => ({
    ...blankService(),
    ...goods(),
    orderServiceClerks: staff(0),
    ...oneOf([{}, { serviceBeginTime: '2031-03-01 09:30', serviceEndTime: '2031-03-02 18:00' }]),
  })
  const baby = () => ({
    ...blankBaby(),
    babySex: below(2),
    isLunar: below(2),
    ...oneOf([
      { babyName: `宝${below(99)}`, babyBirthday: day() },
      { isBorn: 0, childBrith: day() },
    ]),
  })
  const spot = () => ({ id: 1 + below(12), scenicName: `景点${below(99)}`, level: String(below(3)) })
  const counts = () => ({ originalPhotoNum: count(), ruDi: oneOf([-1, count()]), ruCe: count(), pNumber: count() })

  function round({ head }: Order, products: number, type: ServiceType) {
    const made = newRound(head)
    for (const chosen of times(below(4), spot)) addSpot(made, made.spots[0]!, chosen)
    for (const row of made.spots) Object.assign(row, { clothNum: count(), styleGroups: count(), clothRemark: text() })
    Object.assign(made.spots[0]!, counts())
    return {
      ...made,
      products: times(products, product),
      services: asksFor(type, 'isShowServiceInfo') ? times(below(3), service) : [],
    }
  }

  function order(type: ServiceType) {
    const made = newOrder(signedInUser(), type)
    const roundCount = 1 + (seed % 5)
    Object.assign(made.head, {
      seryName: '套系',
      seryPrice: oneOf(['0', '2999.5']),
      remark: text(),
      viewDesign: below(3),
    })
    Object.assign(made.head, { orderClerks: staff(1), orderCreaters: staff(0), orderDevelopId: staff(0) })
    Object.assign(made.head, { clothingBorrowDate: day(), clothingImages: ['/a.png'], photoPeoNum: count() })
    Object.assign(made.customer, {
      name: '林晚',
      mobile: `139000${10000 + seed}`,
      birthday: day(),
      isLunar: below(2),
      customerSex: below(2),
    })
    if (asksFor(type, 'isShowSecondMan')) Object.assign(made.customer, { spouseName: '周川', spouseSex: below(2) })
    else made.customer.spouseSex = 1 - made.customer.customerSex
    if (asksFor(type, 'isShowExpectedDay')) Object.assign(made.head, { expectedDay: day(), expectedIsLunar: below(2) })
    if (asksFor(type, 'isShowAddChild')) made.babies = times(below(3), baby)
    made.rounds = times(roundCount, () => round(made, roundCount === 5 ? 12 : below(13), type))
    for (const [place, { spots }] of made.rounds.entries()) {
      Object.assign(spots[0]!, urgency())
      if (below(2))
        spots.at(-1)!.booking = {
          day: `2031-0${place + 1}-${10 + (seed % 18)}`,
          start: '07:10',
          end: '07:50',
          dayId: '',
        }
    }
    return made
  }

  /** What staff do to an order on any page. */
  function change(changed: Order, type: ServiceType) {
    const { rounds } = changed
    const grows = below(2) === 1
    const any = () => oneOf(rounds)
    const changes = [
      () => Object.assign(changed.head, { remark: text(), seryPrice: String(below(9000)), orderClerks: staff(1) }),
      () => Object.assign(changed.customer, { address: text(), birthday: oneOf(['', day()]) }),
      () => Object.assign(any().spots[0]!, counts()),
      () => Object.assign(oneOf(any().spots), { remark: text(), clothGroups: count() }),
      () => Object.assign(any().products[0] ?? {}, { pNumber: text(), remark: text() }),
      () => Object.assign(any().services[0] ?? {}, { orderServiceClerks: staff(0), remark: text() }),
      () => any().products.push(product()),
      () => any().products.splice(below(5), 2),
      () => any().services.splice(0, 1),
      () => any().products.push(...any().products.splice(below(5), 1).map(asNewLine)),
      () => any().services.push(...any().services.splice(0, 1).map(asNewLine)),
      () => [any()].forEach((one) => addSpot(one, one.spots[0]!, spot())),
      () =>
        [any()].forEach((one) => one.spots.length > 1 && !one.spots[0]!.booking.day && removeSpot(one, one.spots[0]!)),
      () =>
        grows ? rounds.push(round(changed, 2, type)) : rounds.length > 1 && rounds.splice(below(rounds.length), 1),
      () => moveRound(changed, below(rounds.length), below(rounds.length)),
    ]
    for (const one of times(1 + below(8), () => oneOf(changes))) one()
  }
  return { order, change }
}

/** The order without what the service tells of its own accord. */
const asShown = ({ head, customer, babies, rounds }: Order) =>
  JSON.parse(
    JSON.stringify(
      { head: omit(head, 'growNum', 'booking', 'studioId', 'sourceId', 'sourceType'), customer, babies, rounds },
      (field, value: unknown) => (field === 'kept' || field === 'shooting' ? undefined : value),
    ),
  ) as Pick<Order, 'rounds'>

/** An order as it must come back: new lines with some id, and every spot row with the values of its round. */
function expected(order: Order) {
  const withId = <Line extends { id?: number }>(line: Line) => ({ id: expect.any(Number) as number, ...line })
  const shown = asShown(order)
  return {
    ...shown,
    rounds: shown.rounds.map(({ spots, products, services }) => {
      const shared = Object.fromEntries(roundFields.map((field) => [field, spots[0]![field]]))
      return {
        spots: spots.map((spot) => withId({ ...spot, ...shared })),
        products: products.map(withId),
        services: services.map(withId),
      }
    }),
  }
}

test.each(shapeNames)(
  'generated orders come back as they were saved and changed: %s',
  { timeout: 360_000 },
  async (shape) => {
    const studio = openStudio()
    const types = (await typesOf(1)).filter(({ status, serviceType }) => status === 1 && serviceType !== 4)
    for (let seed = 0; seed < 60; seed++) {
      const { order, change } = generator(studio, seed)
      const type = types[Math.floor(seed / 5) % types.length]!
      const typed = order(type)
      const { id, orderNum, customerId } = await done(insertOrder(documentOf(typed, { type })))
      let loaded = await load(id)
      Object.assign(typed.head, { orderId: id, orderNum, createTime: loaded.head.createTime })
      Object.assign(typed.customer, { customerId })
      expect(asShown(loaded), `order ${seed} as opened`).toEqual(expected(typed))

      for (let round = 0; round < 3; round++) {
        const changed = copyOf(loaded)
        change(changed, type)
        await done(updateOrder(shapes[shape](changed, loaded, type)))
        loaded = await load(id)
        expect(asShown(loaded), `order ${seed}, change ${round}`).toEqual(expected(changed))
      }
    }
  },
)

const kinds = [
  'orders',
  'rounds',
  'arrangements',
  'appointments',
  'orderProducts',
  'orderServices',
  'flows',
  'changeRecords',
] as const
const recordsOf = ({ records }: Studio) =>
  copyOf({
    ...Object.fromEntries(kinds.map((kind) => [kind, records.collection(kind).all()])),
    customers: records
      .collection('customers')
      .all()
      .map((customer) => ({ ...customer, updateTime: '', isSpouseSameSex: Boolean(customer.isSpouseSameSex) })),
  })

test.each([...shapeNames, 'customer parts'] as const)(
  'saving every order of the studio as it is leaves crews, bookings, stages and money alone: %s',
  { timeout: 360_000 },
  async (shape) => {
    const studio = openStudio()
    const types = await typesOf(1, 2)
    const before = recordsOf(studio)
    const orderIds = new Set(
      studio.records
        .collection('rounds')
        .where({ delType: 0 })
        .map(({ orderId }) => orderId),
    )
    expect(orderIds.size).toBeGreaterThan(40)
    for (const orderId of orderIds) {
      const order = await load(orderId)
      const type = types.find(({ serviceId }) => serviceId === order.head.serviceTypeId)
      // an order that was only reserved has no package yet, and can't be saved without one
      if (!order.head.seryName && !isServiceOrder(order)) continue
      if (shape !== 'customer parts') await done(updateOrder(shapes[shape](order, order, type)))
      else
        for (const part of [customerPartOf(order), parentsPartOf(order), documentOf(order)])
          await done(updateCustomer(part))
    }
    expect(recordsOf(studio)).toEqual(before)
  },
)

/** A growth package whose first round is done and whose last is still to come. */
async function growthOrder({ records }: Studio) {
  const spots = records.collection('arrangements')
  const { id } = records
    .collection('orders')
    .where({ storeId: 1, seryName: '三次成长记录' })
    .find(({ id: orderId }) => {
      const isShot = (growNum: number) => spots.where({ orderId, growNum })[0]?.photographerStatus
      return isShot(1) && !isShot(3)
    })!
  const loaded = await load(id)
  return { orderId: id, loaded, order: copyOf(loaded) }
}

test.each(shapeNames)(
  'a round takes its number, its stages and its crew along, and leaves the money: %s',
  async (shape) => {
    const studio = openStudio()
    const { orderId, loaded, order } = await growthOrder(studio)
    const roundAt = (growNum: number) => ({
      round: { ...studio.records.collection('rounds').where({ orderId, growNum })[0], growNum: 0 },
      crew: studio.records.collection('arrangements').where({ orderId, growNum })[0]!.photographerClerks,
      visits: studio.records
        .collection('appointments')
        .where({ orderId, growNum })
        .map(({ id }) => id),
      late: balanceOf(studio.records, orderId, growNum).late,
    })
    const first = roundAt(1)
    const { early } = balanceOf(studio.records, orderId, 1)

    moveRound(order, 2, 0)
    await done(updateOrder(shapes[shape](order, loaded)))
    expect(roundAt(2)).toEqual(first)
    expect(balanceOf(studio.records, orderId, 1).early).toEqual(early)
  },
)

test.each(shapeNames)('an order keeps what is no longer offered to it, and takes nothing such: %s', async (shape) => {
  const studio = openStudio()
  const { records } = studio
  const { loaded, order } = await growthOrder(studio)
  const { seryId, serviceTypeId } = loaded.head
  const disabled = records.collection('serviceTypes').patch(serviceTypeId, { status: 0 })!
  const other = records.collection('serviceTypes').insert({ ...disabled, id: undefined })
  const [foreign] = records.collection('packages').where({ storeId: 2 })
  records.collection('packages').patch(seryId, { storeId: 2 })

  const answerTo = async (head: Partial<Order['head']>) =>
    (await updateOrder(shapes[shape]({ ...order, head: { ...order.head, ...head } }, loaded))).msg
  expect(await answerTo({ remark: '仍可修改' })).toBe('修改成功')
  expect(await answerTo({ serviceTypeId: other.id })).toContain('已停用')
  expect(await answerTo({ seryId: foreign!.id, seryName: foreign!.seryName })).toBe('请选择开单门店的套系')
})

test('what has been shot or paid is not removed, and a refusal changes nothing', async () => {
  const studio = openStudio()
  const { loaded, order } = await growthOrder(studio)
  const before = recordsOf(studio)
  const refusalOf = async (changed: Order, from = loaded) =>
    (await updateOrder(documentOf(changed, { loaded: from }))).msg

  order.head.remark = '不该留下'
  expect(await refusalOf({ ...order, rounds: order.rounds.slice(1) })).toBe('第1次拍摄已拍摄，不能删除')
  expect(await refusalOf({ ...order, head: { ...order.head, seryPrice: '1' } })).toContain('不能低于已收金额')

  const [spot] = studio.records.collection('arrangements').where({ orderId: loaded.head.orderId as number, growNum: 1 })
  const second = studio.records
    .collection('arrangements')
    .insert({ ...spot!, id: undefined, photographerStartDate: '' })
  const wider = await load(loaded.head.orderId)
  const shrunk = copyOf(wider)
  shrunk.rounds[0]!.spots.pop()
  expect(await refusalOf(shrunk, wider)).toBe(`景点「${second.scenicName}」已拍摄，不能删除`)
  studio.records.collection('arrangements').remove(second.id)

  const serviceOrders = await Promise.all(
    studio.records
      .collection('orders')
      .where({ serviceType: 4 })
      .map(({ id }) => load(id)),
  )
  const paid = serviceOrders.find((one) => linesOf(one, 'services').some((line) => line.arrearsStatus))!
  expect(await refusalOf({ ...paid, rounds: [{ ...paid.rounds[0]!, services: [] }] }, paid)).toContain('已收款')
  expect(recordsOf(studio)).toEqual(before)
})

test('a round that holds photos is not removed, though it was reset to be shot again', async () => {
  const studio = openStudio()
  const { records } = studio
  const { orderId, loaded, order } = await growthOrder(studio)
  const round = { orderId, growNum: 1 }
  addDemoPhotos(records, round, 0, 1)
  for (const { id } of records.collection('arrangements').where(round))
    records.collection('arrangements').patch(id, { photographerStatus: 0, finished: '' })
  const { msg } = await updateOrder(documentOf({ ...order, rounds: order.rounds.slice(1) }, { loaded }))
  expect(msg).toBe('第1次拍摄已有照片，不能删除')
  expect(records.collection('photos').where(round).length).toBeGreaterThan(0)
})

test.each([
  ['each spot as a round', 'products', 3],
  ['all products in one list', 'productList', 1],
] as const)('a package that comes with %s brings the same into an order', async (_, missing, filledRounds) => {
  const { answer, records } = openStudio()
  const { id } = records.collection('packages').where({ storeId: 1, seryName: '三次成长记录' })[0]!
  async function taken() {
    const found = (await done(loadPackage<OrderPackage>(id)))!
    const order = newOrder(signedInUser())
    takePackage(order, id, found)
    const spots = linesOf(order, 'spots').map(({ scenicId, originalPhotoNum }) => [scenicId, originalPhotoNum])
    const products = linesOf(order, 'products').map((line) => [line.productId, line.productName, line.productNum])
    return { found, order, lines: { spots, products } }
  }
  const inRounds = await taken()
  const rounds = { seryGrowScenics: [], seryGrowProducts: null, seryGrowServiceProducts: null }
  answer('getSeryById', { code: 1, data: { ...inRounds.found, ...rounds, [missing]: null } })
  const flat = await taken()
  expect(flat.lines).toEqual(inRounds.lines)
  expect(flat.order.rounds.filter(({ products }) => products.length)).toHaveLength(filledRounds)
})

test('another package replaces spots and products, while the rounds keep their times and the work on their photos', async () => {
  const studio = openStudio()
  const { orderId, loaded, order } = await growthOrder(studio)
  const line = { ...studio.records.collection('orderServices').all()[0]!, id: undefined, orderId, growNum: 1 }
  studio.records.collection('orderProducts').removeWhere({ orderId })
  const later = studio.records.collection('orderServices').insert({ ...line, source: 2, moneyAffiliation: 2 })
  const before = studio.records.collection('rounds').where({ orderId })
  const stored = await load(orderId)
  Object.assign(order, copyOf(stored))

  const { id } = studio.records.collection('packages').where({ seryName: '五年成长陪伴' })[0]!
  takePackage(order, id, (await done(loadPackage<OrderPackage>(id)))!)
  const document = documentOf(order, { loaded: stored })
  // the time, the crew and who has shot it hang on a stored spot, which any service would delete with them
  const idsIn = (spots: Spot[]) => spots.flatMap((spot) => spot.id ?? [])
  const hold = ({ spots }: Round) => spots.some((spot) => isBooked(spot) || hasBegun(spot))
  expect(order.rounds.slice(0, 3).map(({ spots }) => idsIn(spots).length > 0)).toEqual(stored.rounds.map(hold))
  expect([...idsIn(linesOf(order, 'spots')), ...document.delScenicIds!]).toEqual(idsIn(linesOf(stored, 'spots')))
  await done(updateOrder(document))

  const { seryLabel } = studio.records.collection('packages').find(id)!
  studio.records.collection('packages').remove(id)
  expect(studio.records.collection('orders').find(orderId)).toMatchObject({ seryLabel })
  const { rounds } = await load(orderId)
  expect(rounds).toHaveLength(5)
  expect(rounds[0]!.spots[0]).toMatchObject({
    booking: loaded.rounds[0]!.spots[0]!.booking,
    shooting: 1,
  })
  expect(rounds[0]!.services.map((one) => one.id)).toContain(later.id)
  const now = studio.records.collection('rounds').where({ orderId })
  expect(now.slice(0, 3)).toMatchObject(
    before.map(({ id: own, arrangeNum, stages: { beginner, select, refiner, designer } }) => ({
      id: own,
      arrangeNum,
      // the new products are still to be made
      stages: { beginner, select, refiner, designer },
    })),
  )
  expect(new Set(now.map(({ arrangeNum }) => arrangeNum)).size).toBe(5)
})

test("a colleague's new line outlasts a save; a line that a colleague has removed stops it", async () => {
  const studio = openStudio()
  const { orderId, loaded, order } = await growthOrder(studio)
  const theirs = copyOf(loaded)
  theirs.rounds[2]!.products.push({ ...blankProduct(), productId: 1, productName: '同事加的', productPrice: 5 })
  await done(updateOrder(documentOf(theirs, { loaded })))
  await done(updateOrder(documentOf(order, { loaded })))
  expect(linesOf(await load(orderId), 'products').at(-1)!.productName).toBe('同事加的')

  studio.records.collection('orderProducts').remove(order.rounds[2]!.products[0]!.id)
  expect((await updateOrder(documentOf(order, { loaded }))).msg).toContain('已被他人修改')
})

test('a booked round that is removed gives its place back, also when a new one follows it', async () => {
  const studio = openStudio()
  const { orderId, loaded, order } = await growthOrder(studio)
  order.rounds[2]!.spots[0]!.booking = { day: '2031-05-02', start: '07:10', end: '07:10', dayId: '' }
  await done(updateOrder(flatOrderOf(order, loaded)))
  const booked = await load(orderId)
  expect(booked.rounds[2]!.spots[0]!.booking.day).toBe('2031-05-02')

  const rounds = booked.rounds.with(2, newRound(booked.head))
  await done(updateOrder(documentOf({ ...booked, rounds }, { loaded: booked })))
  expect((await load(orderId)).rounds[2]!.spots[0]!.booking.day).toBe('')
})
