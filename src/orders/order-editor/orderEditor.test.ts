import { beforeEach, expect, test, vi } from 'vitest'
import { erpApi } from '@/common/apis'
import { toast } from '@/core/feedback'
import { addGrowthOrder } from '@test/orders'
import {
  button,
  choose,
  click,
  dialog,
  doubleClick,
  field,
  formErrors,
  fromMenu,
  optionsOf,
  press,
  pressInBox,
  rowOf,
  settled,
  toasts,
  type,
} from '@test/page'
import { dayAfter, freeDay, morning, offerPlaces, pickDay, shootElsewhere, unbookedOrder } from '@test/schedule'
import { openScreen, openStudio, type Studio } from '@test/screen'
import { useOrderForm } from '../order-form/useOrderForm'
import { flatOrderOf } from '../order/flatOrderOf'
import { loadOrder, updateOrder } from '../order/order.api'
import { orderScreens } from '../routes'
import PriceAndProductsDialog from './PriceAndProductsDialog.vue'

let studio: Studio
beforeEach(() => void (studio = openStudio({ as: '前台' })))
/** Where the service doesn't offer them, an order keeps its own. */
const shotTypes = 'erpOrder/getShotTypes data(*)'

const orders = () => studio.records.collection('orders')
const own = <Kind extends 'orderProducts' | 'orderServices' | 'arrangements' | 'rounds'>(kind: Kind, orderId: number) =>
  studio.records.collection(kind).where({ orderId } as object)
const pageText = () => document.querySelector('.form-page')!.textContent

const lastToast = () => toasts().at(-1)
const growthOrder = () => addGrowthOrder(studio)
async function openEditor(orderId: number, path = '/orderDetails', more = '') {
  const screen = await openScreen(orderScreens, { route: `${path}?orderId=${orderId}${more}` })
  await expect.poll(() => document.querySelector('.form-page form'), { timeout: 10_000 }).toBeTruthy()
  await settled()
  return screen
}
const roundMenu = (place: number) => document.querySelectorAll('[aria-label=更多操作]')[place]
const goOn = () => press('保存并下一步')
async function saveOrder() {
  await press('保存订单')
  await expect.poll(() => dialog()?.textContent).toContain('保存成功')
}

test.each([
  ['/orderDetails', { seryName: '三次成长记录' }],
  ['/orderCustomers', { seryName: '三次成长记录' }],
  ['/orderDetails', { serviceType: 4 }],
])('%s saves an untouched order as it was (%o), and leads back to the list', async (path, kind) => {
  const { id, orderNum } = orders().where({ storeId: 1, ...kind })[0]!
  const before = await loadOrder(id)
  const { at } = await openEditor(id, path)
  await goOn()
  await saveOrder()
  expect(await loadOrder(id)).toEqual(before)
  await press('返回订单列表')
  await expect.poll(at, { timeout: 10_000 }).toContain('/orderManage')
  await expect.poll(() => field('关键字').value).toBe(orderNum)
})

test.each(['/orderDetails', '/orderCustomers'])('%s knows the choices of another store by its order', async (path) => {
  studio = openStudio({ beyond: [shotTypes] })
  const { collection } = studio.records
  const customerOf = (order: { customerId: number }) => collection('customers').find(order.customerId)!
  const order = orders()
    .where({ storeId: 2, serviceType: 1 })
    .find((one) => customerOf(one).storeId === 2 && customerOf(one).channelId)!
  const { id: shotId, shotType } = collection('orderShotTypes').where({ storeId: 2 })[1]!
  orders().patch(order.id, { shotId })
  await openEditor(order.id, path)
  const shownAs = (label: string) => field(label).closest('.el-form-item')!.textContent + field(label).value
  const { channelName } = collection('channels').find(customerOf(order).channelId)!
  await expect.poll(() => shownAs('客户来源')).toContain(channelName)
  await expect.poll(() => shownAs('拍摄类型')).toContain(shotType)
})

test('the first step stops at a refusal with all that was typed, and changes only when all is saved', async () => {
  studio = openStudio({ as: '前台', beyond: [shotTypes] })
  const { id, customerId } = growthOrder()
  await openEditor(id)
  await type('客户姓名', '')
  await goOn()
  await expect.poll(formErrors).toEqual(['请输入客户姓名'])
  await type('客户姓名', '林晚')
  await choose('拍摄类型', '外景')

  const accept = studio.refuse('updateCustomerInfo', '稍后再试')
  await goOn()
  expect([toasts().at(-1), studio.sent('updateOrderArrange')]).toEqual(['稍后再试', []])
  accept()
  await choose('拍摄影棚', (await optionsOf('拍摄影棚')).at(-1)!)
  const reconnect = studio.cutOff('updateOrderArrange')
  await goOn()
  expect(field('客户姓名').value).toBe('林晚')
  reconnect()

  await goOn()
  expect(pageText()).toContain('套系信息')
  expect(studio.records.collection('customers').find(customerId)!.name).toBe('林晚')
  expect(studio.records.collection('orderShotTypes').find(orders().find(id)!.shotId)!.shotType).toBe('外景')
})

test('the round that is booked is the next one, also behind one in the recycle bin', async () => {
  const { id } = growthOrder()
  studio.records.collection('rounds').patch(own('rounds', id)[0]!.id, { delType: 4 })
  const studios = await openEditor(id).then(() => optionsOf('拍摄影棚'))
  await choose('拍摄影棚', studios.at(-1)!)
  expect(pageText()).toContain('拍摄预约（第一次拍摄）')
  await goOn()
  expect(studio.sent('updateOrderArrange')).toMatchObject([{ growNum: 2, studioName: studios.at(-1) }])
})

test('a slot is given away once, and a round that has begun keeps its time', async () => {
  offerPlaces(studio.records, 1)
  const [one, other] = [unbookedOrder(studio.records), unbookedOrder(studio.records)]
  const book = (key: object, photographerDate = `${freeDay} 09:00:00`) =>
    erpApi.post('sorvane/erpOrder/updateOrderArrange', { ...key, photographerDate, orderClerks: [{ clerkId: 1 }] })
  expect([(await book(one.key)).ok, (await book(one.key)).ok, (await book(other.key)).ok]).toEqual([true, true, false])
  expect(one.spots()[0]!.photographerEndDate).toBe(`${freeDay} 10:30:00`)
  for (const { id } of one.spots()) studio.records.collection('arrangements').patch(id, { photographerStatus: 1 })
  expect((await book(one.key, '')).ok).toBe(false)
})

test.each([true, false])('a booking names its slot only while the day has it: %s', async (isThere) => {
  const slot = offerPlaces(studio.records, 1)
  const { key, spots } = unbookedOrder(studio.records)
  const [photographerStartDate, photographerEndDate] = morning
  const booked = { photographerStartDate, photographerEndDate, dayId: isThere ? slot.id : 999 }
  for (const { id } of spots()) studio.records.collection('arrangements').patch(id, booked)
  await openEditor(key.orderId)
  await goOn()
  const [{ photographerDate, dayId }] = studio.sent('updateOrderArrange') as [Record<string, unknown>]
  expect([photographerDate, dayId]).toEqual([photographerStartDate, isThere ? slot.id : undefined])
})

test('an appointment stays until another one is chosen, or the user says that it goes', async () => {
  const { id } = growthOrder()
  const booked = () => own('arrangements', id)[0]!.photographerStartDate
  const before = `${dayAfter(69)} 09:00:00`
  studio.records
    .collection('arrangements')
    .patch(own('arrangements', id)[0]!.id, { photographerStartDate: before, photographerEndDate: before })
  studio.answer('appointmentShooting', ({ data }) =>
    data.photoDate === freeDay ? undefined : Response.json({ code: 1, data: [] }),
  )
  offerPlaces(studio.records, 1)
  await openEditor(id)

  await pickDay(dayAfter(71))
  expect([toasts().at(-1), field('选择日期').value]).toEqual(['当天没有档期', before.slice(0, 10)])
  await pickDay(freeDay)
  await goOn()
  expect(toasts().at(-1)).toBe('请选择拍摄预约时间')
  expect([studio.sent('updateOrderArrange'), booked()]).toEqual([[], before])

  await click(document.querySelector('[aria-label="清空日期"]'))
  await goOn()
  await pressInBox('取消')
  expect([studio.sent('updateOrderArrange'), booked()]).toEqual([[], before])
  await goOn()
  await pressInBox('确定')
  await expect.poll(booked).toBe('')
})

test('both steps offer a round in another store the times of that one, which knows no slots', async () => {
  const where = 'erpOrder/getOrderInfo data(orderGrowScenics(orderScenics(photoStoreId)))'
  const how = 'store/getDravelStoreList/: data(photoScheduleStatus)'
  studio = openStudio({ as: '前台', beyond: [where, how] })
  const { id } = growthOrder()
  shootElsewhere(studio.records, id)
  await openEditor(id)
  const slotDay = () => field('选择日期').closest('.booking-field')!.querySelector('.day-load-field')
  await expect.poll(slotDay).toBeNull()
  await goOn()
  expect(slotDay()).toBeNull()
})

test('rounds move with their products; those of a deleted one go unless they are moved', async () => {
  const { id } = growthOrder()
  const products = studio.records.collection('orderProducts')
  products.removeWhere({ orderId: id })
  const [line] = products.where({ sendedTime: '' })
  for (const [productName, growNum] of Object.entries({ 甲: 1, 乙留: 2, 乙弃: 2, 丙: 3 })) {
    products.insert({ ...line!, id: undefined, orderId: id, growNum, productName })
  }
  await openEditor(id)
  await goOn()
  await fromMenu(roundMenu(1), '删除第二次拍摄')
  await pressInBox('确定')
  await fromMenu(rowOf('乙留').querySelector('[aria-label=移到其他拍摄]'), '移到第一次拍摄')
  await fromMenu(roundMenu(1), '上移')
  await saveOrder()
  const places = own('orderProducts', id).map(({ productName, growNum }) => [productName, growNum])
  expect(Object.fromEntries(places)).toEqual({ 丙: 1, 甲: 2, 乙留: 2 })
})

test('what was shot stays, with its time, though the order does not tell of it', async () => {
  const { id } = growthOrder()
  const spots = studio.records.collection('arrangements')
  const shoot = (growNum: number) =>
    spots.where({ orderId: id, growNum }).map((spot) => spots.patch(spot.id, { photographerStatus: 1 }))
  const [first] = shoot(1)
  spots.insert({ ...first!, id: undefined, scenicName: '天台', photographerStartDate: '' })
  const later = { photographerStartDate: `${dayAfter(3)} 10:00:00`, photographerEndDate: `${dayAfter(3)} 11:00:00` }
  for (const spot of spots.where({ orderId: id, growNum: 2 })) spots.patch(spot.id, later)
  await openEditor(id)
  await goOn()
  await press('删除景点', rowOf('天台'))
  expect(lastToast()).toBe('已拍摄，不可删除景点')
  await fromMenu(roundMenu(0), '删除第一次拍摄')
  expect(lastToast()).toBe('第一次拍摄已拍摄，不能删除')

  const state = useOrderForm({ page: 'editor', orderId: id })
  async function moveTo(day: string) {
    await state.load()
    Object.assign(state.order.rounds[1]!.spots[0]!.booking, { day, start: '09:00', end: '10:00' })
    return () => state.save((order, loaded) => updateOrder(flatOrderOf(order, loaded)))
  }
  const save = await moveTo(dayAfter(5))
  orders().patch(id, { remark: '同事的备注' })
  expect((await save()).ok).toBe(true)
  const stored = () => spots.where({ orderId: id, growNum: 2 })[0]!
  const time = { photographerStartDate: `${dayAfter(5)} 09:00:00` }
  expect(stored()).toMatchObject(time)

  const saveLate = await moveTo(dayAfter(6))
  shoot(2)
  expect((await saveLate()).ok).toBe(true)
  expect(toasts()).toContain('订单已拍摄，拍摄时间保持不变')
  expect(stored()).toMatchObject(time)
})

test('neither step takes back what a colleague changes meanwhile; what both changed is asked', async () => {
  const { id } = growthOrder()
  const spot = () => own('arrangements', id)[0] as { id: number; photographerStartDate: string }
  const rebook = (time: string) =>
    studio.records
      .collection('arrangements')
      .patch(spot().id, { photographerStartDate: time, photographerEndDate: time })
  const { orderClerks } = orders().find(id)!
  await openEditor(id)
  await type('客户姓名', '林晚')
  const colleagues = [...orderClerks, { ...orderClerks[0]!, clerkId: 2 }]
  orders().patch(id, { orderClerks: colleagues, seryPrice: 7777 })
  rebook('2031-03-04 10:00:00')
  const told = vi.spyOn(toast, 'info')
  await goOn()
  expect(told.mock.calls.join()).toContain('同事刚修改了')
  expect(
    orders()
      .find(id)!
      .orderClerks.map(({ clerkId }) => clerkId),
  ).toEqual(colleagues.map(({ clerkId }) => clerkId))
  expect(spot().photographerStartDate).toBe('2031-03-04 10:00:00')

  await type('拍摄人数', '5')
  await type('套系价格', '6000')
  orders().patch(id, { remark: '同事的备注', seryPrice: 6500 })
  rebook('2031-03-05 11:00:00')
  await press('保存订单')
  await pressInBox('保留同事的')
  await expect.poll(() => dialog()?.textContent).toContain('保存成功')
  expect(orders().find(id)).toMatchObject({ remark: '同事的备注', seryPrice: 6500, photoPeoNum: 5 })
  expect(spot().photographerStartDate).toBe('2031-03-05 11:00:00')
})

test('another package than the order has by now is chosen again, with what a colleague has booked', async () => {
  const { id } = growthOrder()
  const [spot] = own('arrangements', id)
  const { collection } = studio.records
  collection('arrangements').patch(spot!.id, { photographerStartDate: '', photographerEndDate: '' })
  const extra = { id: undefined, productId: 1e6, productName: '手工相框', productPrice: 380 }
  collection('orderProducts').insert({ ...own('orderProducts', id)[0]!, ...extra })
  await openEditor(id)
  await goOn()
  await type('订单备注', '我的')
  await choose('套系名称', '五年成长陪伴')
  expect(lastToast()).toMatch(/^另外添加的手工相框已由/)
  const time = { photographerStartDate: '2031-03-04 10:00:00', photographerEndDate: '2031-03-04 11:00:00' }
  collection('arrangements').patch(spot!.id, time)
  await press('保存订单')
  expect(lastToast()).toContain('请重新修改')
  expect(studio.sent('updateOrderInfo')).toEqual([])

  await choose('套系名称', '五年成长陪伴')
  await saveOrder()
  expect(orders().find(id)).toMatchObject({ seryName: '五年成长陪伴', remark: '我的' })
  expect(own('arrangements', id)).toContainEqual(expect.objectContaining({ id: spot!.id, ...time }))
})

test.each(['/orderDetails', '/orderCustomers'])('%s keeps the photo rights with another package', async (path) => {
  const { id } = growthOrder()
  const rights = { viewOriginal: 2, viewIntensive: 0 }
  orders().patch(id, rights)
  await openEditor(id, path)
  await goOn()
  await choose('套系名称', '五年成长陪伴')
  await saveOrder()
  expect(orders().find(id)).toMatchObject({ seryName: '五年成长陪伴', ...rights })
})

test('another package counts as saved where only the answer got lost', async () => {
  const { id } = growthOrder()
  await openEditor(id)
  await goOn()
  await choose('套系名称', '五年成长陪伴')
  studio.loseAnswer('updateOrderInfo')
  await saveOrder()
  expect(toasts()).toContain('刚才的保存已经生效')
})

test('an order that had no package gets the photo rights of its first one', async () => {
  const { id, viewOriginal, viewIntensive } = growthOrder()
  orders().patch(id, { seryId: '', seryName: '保留订单', viewOriginal: 0, viewIntensive: 0 })
  await openEditor(id, '/orderCustomers')
  await goOn()
  await choose('套系名称', '三次成长记录')
  await saveOrder()
  expect(orders().find(id)).toMatchObject({ viewOriginal, viewIntensive })
})

test('another service type asks after a selection, needs another package, and keeps services and booking', async () => {
  const { id } = growthOrder()
  const [service] = studio.records.collection('orderServices').all()
  studio.records.collection('orderServices').insert({ ...service!, id: undefined, orderId: id, growNum: 1 })
  const [services, { photographerStartDate }] = [own('orderServices', id).length, own('arrangements', id)[0]!]
  const round = () => studio.records.collection('rounds').where({ orderId: id })[0]!
  const { stages } = round()
  studio.records
    .collection('rounds')
    .patch(round().id, { stages: { ...stages, select: { ...stages.select, status: 1 } } })
  await openEditor(id)
  await goOn()
  const arrive = studio.hold('erpOrder/list')
  await choose('服务类型', '孕妇摄影')
  await press('保存订单')
  await arrive()
  await pressInBox('取消')
  expect([toasts().at(-1), pageText().includes('第三次拍摄')]).toEqual(['已取消修改', true])
  expect(studio.sent('updateOrderInfo')).toEqual([])

  await choose('服务类型', '孕妇摄影')
  await pressInBox('确定')
  await press('保存订单')
  expect(toasts().at(-1)).toBe('请选择套系')
  expect(await optionsOf('套系名称')).not.toContain('三次成长记录')
  await choose('套系名称', '孕味静待花开')
  await type('套系价格', '')
  await press('保存订单')
  expect(toasts().at(-1)).toBe('套系价格不能为空!')
  await type('套系价格', '9000')
  await saveOrder()
  expect(orders().find(id)).toMatchObject({ serviceType: 2, seryName: '孕味静待花开', seryPrice: 9000 })
  expect(own('orderServices', id)).toHaveLength(services)
  expect(round().stages.select.status).toBe(0)
  expect(own('arrangements', id)[0]).toMatchObject({ photographerStartDate })
})

test.each([
  ['all', ['customer/findByPhone data(content(*))']],
  ['little', []],
])('the order goes over to a known customer of whom the search tells %s, and neither is harmed', async (_, beyond) => {
  studio = openStudio({ as: '前台', beyond })
  const { id, customerId, orderDevelopId } = growthOrder()
  const customers = studio.records.collection('customers')
  const former = customers.find(customerId)!
  const known = customers.where({ storeId: 1 }).find((one) => one.mobile && one.channelId !== former.channelId)!
  await openEditor(id)
  await type('客户电话', known.mobile)
  field('客户电话').dispatchEvent(new FocusEvent('blur'))
  await pressInBox('确定')
  await goOn()
  expect(orders().find(id)).toMatchObject({ customerId: known.id, orderDevelopId })
  const { name, channelId, address, spouseName } = known
  expect(customers.find(known.id)).toMatchObject({ name, channelId, address, spouseName })
  expect(customers.find(customerId)).toEqual(former)
})

test.each(['/orderDetails', '/orderCustomers'])(
  '%s: a customer whom an order was nearly given to keeps the own record when a correction of the former wins',
  async (path) => {
    const { id, customerId } = growthOrder()
    const customers = studio.records.collection('customers')
    const { name } = customers.find(customerId)!
    const known = customers.where({ storeId: 1 }).find((one) => one.mobile && one.name !== name)!
    await openEditor(id, path)
    await type('客户电话', known.mobile)
    field('客户电话').dispatchEvent(new FocusEvent('blur'))
    await pressInBox('确定')
    customers.patch(customerId, { address: '湖滨路 8 号' })
    await goOn()
    await pressInBox('保留同事的')
    await settled()
    expect(orders().find(id)).toMatchObject({ customerId })
    expect(customers.find(customerId)).toMatchObject({ name, address: '湖滨路 8 号' })
    expect(customers.find(known.id)).toEqual(known)
  },
)

test('a step whose phone turns out to be another customer’s is saved once that was seen; another phone brings the own one back', async () => {
  const { id, customerId, babys } = growthOrder()
  const before = babys.map(({ babyName }) => babyName)
  const customers = studio.records.collection('customers')
  const former = customers.find(customerId)!
  const known = customers
    .where({ storeId: 1 })
    .find(({ mobile, address, name }) => mobile && address && name !== former.name)!
  await openEditor(id)
  await type('客户电话', known.mobile)
  await goOn()
  await pressInBox('确定')
  expect([studio.sent('updateCustomerInfo'), toasts().at(-1)]).toEqual([[], expect.stringContaining('核对')])
  const shown = () => ['客户姓名', '详细地址'].map((label) => field(label).value)
  expect(shown()).toEqual([known.name, known.address])
  const accept = studio.refuse('updateCustomerInfo', '稍后再试')
  orders().patch(id, { remark: '同事的' })
  await goOn()
  accept()

  await type('客户电话', '13900001111')
  await doubleClick(() => button('保存并下一步'))
  expect(shown()).toEqual([former.name, former.address])
  await goOn()
  expect(customers.find(customerId)).toMatchObject({ name: former.name, mobile: '13900001111' })
  expect(customers.find(known.id)).toEqual(known)
  const { babys: now } = orders().find(id)!
  expect(now.map(({ babyName }) => babyName)).toEqual(before)
})

test('the page of customers and order writes no child of the former customer into another one’s record', async () => {
  const { id, babys } = growthOrder()
  const customers = studio.records.collection('customers')
  const known = customers
    .where({ storeId: 1 })
    .find(({ mobile, customerBabyList: [baby] }) => mobile && baby && baby.babyName !== babys[0]!.babyName)!
  await openEditor(id, '/orderCustomers')
  await type('客户电话', known.mobile)
  await goOn()
  await pressInBox('确定')
  let reconnect = () => {}
  const holdOn = studio.answer('updateOrderArrange', () => void (reconnect = studio.cutOff('getOrderInfo')))
  await goOn()
  for (const comeBack of [holdOn, reconnect]) comeBack()
  await press('重新加载')
  await goOn()
  await press('上一步')
  await pressInBox('确定')
  await goOn()
  await saveOrder()
  const children = known.customerBabyList.map(({ babyName }) => ({ babyName }))
  expect(orders().find(id)).toMatchObject({ customerId: known.id, babys: children })
  expect(customers.find(known.id)!.customerBabyList).toEqual(known.customerBabyList)
})

test('what a colleague makes of the children stays when the order has to be loaded once more', async () => {
  const { id, babys } = growthOrder()
  await openEditor(id, '/orderCustomers')
  let reconnect = () => {}
  const holdOn = studio.answer('updateOrderArrange', () => void (reconnect = studio.cutOff('getOrderInfo')))
  await goOn()
  for (const comeBack of [holdOn, reconnect]) comeBack()
  orders().patch(id, { babys: [{ ...babys[0]!, babyName: '果果' }] })
  await press('重新加载')
  await goOn()
  await saveOrder()
  expect(orders().find(id)!.babys).toMatchObject([{ babyName: '果果' }])
})

test('no step is saved for the former customer while one who was searched for is on the way', async () => {
  const { id, customerId } = growthOrder()
  const known = studio.records
    .collection('customers')
    .where({ storeId: 1 })
    .find((one) => one.mobile && one.id !== customerId)!
  await openEditor(id)
  await press('查找客户')
  await type('请输入姓名或电话', known.mobile, dialog())
  await press('查询', dialog())
  const goOnWith = studio.hold('erpOrder/list')
  await press('选择', rowOf(known.mobile))
  await goOn()
  expect(studio.sent('updateCustomerInfo')).toEqual([])
  await goOnWith()
  expect(field('客户姓名').value).toBe(known.name)
})

test('another package and back leaves the stored products, with the photos that were chosen for them', async () => {
  const { id, seryName } = growthOrder()
  const ofFirst = { orderId: id, growNum: 1 }
  const { collection } = studio.records
  const photographerStartDate = `${dayAfter(-3)} 10:00:00`
  collection('arrangements').patch(collection('arrangements').where(ofFirst)[0]!.id, { photographerStartDate })
  const idsOf = () =>
    collection('orderProducts')
      .where(ofFirst)
      .map((line) => line.id)
  const before = idsOf()
  await openEditor(id)
  await goOn()
  await choose('套系名称', '五年成长陪伴')
  await choose('套系名称', seryName)
  await saveOrder()
  expect(idsOf()).toEqual(before)
})

test('the page of customers and order keeps the roles, a new source, and the products of a deleted round', async () => {
  const { id, customerId } = growthOrder()
  const idsOf = () => own('orderProducts', id).map((line) => line.id)
  const [removed, ...others] = idsOf()
  await openEditor(id, '/orderCustomers')
  expect(pageText()).not.toMatch(/宝宝信息|介绍人|开发人/)
  await press('添加客户来源')
  const prompt = document.querySelector<HTMLInputElement>('.el-message-box input')!
  prompt.value = '电梯广告'
  prompt.dispatchEvent(new Event('input'))
  await pressInBox('确定')
  await choose('客户来源', '电梯广告')
  await choose('客户称呼', '爸爸')
  await goOn()
  await fromMenu(roundMenu(2), '删除第三次拍摄')
  await press('删除', rowOf(own('orderProducts', id)[0]!.productName))
  await saveOrder()

  const customer = studio.records.collection('customers').find(customerId)!
  expect([customer.sex, studio.records.collection('channels').find(customer.channelId)!.channelName]).toEqual([
    0,
    '电梯广告',
  ])
  // photos, payments and the way to the customer hang on the stored lines, which outlast their round
  expect([own('rounds', id).length, new Set(idsOf())]).toEqual([2, new Set(others)])
  expect(studio.sent<{ delDetailIds: number[] }>('updateOrderInfo')[0]!.delDetailIds).toEqual([removed])
})

test('shot types and unused sources are deleted in their lists; a spot becomes a round; going back asks', async () => {
  studio = openStudio({ as: '前台', beyond: [shotTypes] })
  const { id } = growthOrder()
  const channels = studio.records.collection('channels')
  const unused = channels.insert({ ...channels.where({ channelName: '抖音' })[0]!, id: undefined, channelName: '报纸' })
  await openEditor(id, '/orderCustomers')
  await choose('拍摄类型', '旅拍')
  await optionsOf('拍摄类型')
  await click(document.querySelector('[aria-label=删除旅拍]'))
  await optionsOf('客户来源')
  await click(document.querySelector('[aria-label=删除报纸]'))
  await pressInBox('确定')
  await goOn()
  expect([orders().find(id)!.shotId, channels.find(unused.id)]).toEqual(['', undefined])

  await press('按景点增加次数')
  await press('添加至套系')
  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  await press('上一步')
  await pressInBox('取消')
  await saveOrder()
  expect(own('rounds', id)).toHaveLength(4)
})

test('an order that is only looked at shows both steps with its own counts, and takes no input', async () => {
  const { id } = growthOrder()
  const found = await erpApi.post<{ order: object }>('sorvane/erpOrder/getOrderInfo', { orderId: id })
  if (!found.ok) throw new Error(found.msg)
  const data = { ...found.data, order: { ...found.data.order, bottomEntryNum: 45 } }
  studio.answer('getOrderInfo', { code: 1, data })
  await openEditor(id, '/orderDetails', '&type=2')
  expect(pageText()).toMatch(/客户信息.*入底 45.*产品信息/s)
  expect([...document.querySelectorAll('.form-page :is(input, textarea, button):not(:disabled)')]).toEqual([])
})

test('the quick edit changes price and products alone, and never goes below what was paid', async () => {
  const { id, orderNum } = orders().where({ storeId: 1, seryName: '三次成长记录' })[0]!
  const others = () => [own('arrangements', id), own('orderServices', id), own('rounds', id)]
  const before = others()
  await openScreen(PriceAndProductsDialog, { props: { row: { orderId: id, orderNum, beforeRreceived: 500 } } })
  await type('套系价格', '1')
  await press('确定')
  expect(toasts().at(-1)).toBe('套系价格不能小于前期收款价格！')

  await type('套系价格', '9999')
  await type('产品数量', '7')
  await press('确定')
  expect(orders().find(id)!.seryPrice).toBe(9999)
  expect(own('orderProducts', id).filter(({ productNum }) => productNum === 7)).toHaveLength(1)
  expect(others()).toEqual(before)
})

test('the quick edit shows another package that the order has got meanwhile, since it can bring none back', async () => {
  const { id, orderNum } = growthOrder()
  await openScreen(PriceAndProductsDialog, { props: { row: { orderId: id, orderNum } } })
  await type('产品数量', '7')
  const another = studio.records.collection('packages').where({ seryName: '五年成长陪伴' })[0]!
  orders().patch(id, { seryId: another.id, seryName: another.seryName })
  await press('确定')
  expect(toasts().at(-1)).toContain('已显示最新的套系')
  expect([studio.sent('erpOrder/update'), dialog()!.textContent]).toEqual([[], expect.stringContaining('五年成长陪伴')])
})

test('a product that is being made leaves an order only with the knowledge of the user', async () => {
  const { id, orderNum } = growthOrder()
  const [line] = own('orderProducts', id)
  studio.records.collection('orderProducts').patch(line!.id, { sendedTime: `${dayAfter(-3)} 10:00:00` })
  await openScreen(PriceAndProductsDialog, { props: { row: { orderId: id, orderNum } } })
  await press('删除', rowOf(line!.productName))
  await press('确定')
  expect(document.querySelector('.el-message-box')!.textContent).toContain(`「${line!.productName}」已发出`)
  await pressInBox('取消')
  expect([studio.sent('erpOrder/update'), own('orderProducts', id)[0]!.id]).toEqual([[], line!.id])
})
