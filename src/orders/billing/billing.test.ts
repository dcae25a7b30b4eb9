import dayjs from 'dayjs'
import { beforeEach, expect, test } from 'vitest'
import { addOrderDetailRoute, openOrderForms } from '@/common/order-detail/detailRoutes'
import { signedInUser } from '@/common/session'
import { draftStore } from '@/core/drafts'
import { today } from '@/core/helpers/dates'
import { storedRights } from '@/core/session'
import {
  button,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  flip,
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
import { openScreen, openState, openStudio, type Studio } from '@test/screen'
import type { OrderDocument } from '../order/document'
import NewOrder from './NewOrder.vue'
import OrderDetailTab from './OrderDetailTab.vue'
import SavedDialog from './SavedDialog.vue'
import { useNewOrder } from './useNewOrder'

let studio: Studio
beforeEach(() => void (studio = openStudio({ as: '前台' })))

async function openBilling(query = '') {
  const screen = await openScreen(NewOrder, { route: `/billing${query}` })
  // it looks first for what a dead window has left, and the database takes a few turns of its own
  await draftStore('unansweredOrders').draftOf('').part('').read()
  await settled()
  return screen
}
const lastSent = (path: string) => studio.sent(path).at(-1) as OrderDocument
const pageText = () => document.querySelector('.form-page')!.textContent

async function typePhone(phone: string) {
  await type('客户电话', phone)
  field('客户电话').dispatchEvent(new FocusEvent('blur'))
  await settled()
}
async function fillOrder(name = '林晚', phone = '13900001111', seryName = '三次成长记录') {
  await typePhone(phone)
  await type('客户姓名', name)
  await choose('套系名称', seryName)
}
const boysMother = () =>
  studio.records
    .collection('customers')
    .where({ storeId: 1 })
    .find(({ customerBabyList: [baby, second], mobile }) => baby?.babySex === 1 && baby.isBorn && !second && mobile)!

test('a known customer is loaded on request, a boy stays a boy, and another phone is another customer', async () => {
  await openBilling()
  const known = boysMother()
  await typePhone(known.mobile.slice(0, 10))
  expect(studio.sent('findByPhone')).toEqual([])
  await typePhone(known.mobile)
  await pressInBox('取消')
  // declined by mistake, the customer is offered again
  await typePhone(known.mobile)
  await pressInBox('确定')
  expect([field('客户姓名').value, field('宝宝姓名').value]).toEqual([known.name, known.customerBabyList[0]!.babyName])

  await choose('套系名称', '百天小月亮')
  const accept = studio.refuse('insertOrder', '稍后再试')
  await press('保存订单')
  expect(lastSent('insertOrder')).toMatchObject({
    order: { customerId: known.id },
    babys: [{ babySex: 0, isLunar: 0 }],
  })
  expect([toasts().at(-1), field('客户姓名').value]).toEqual(['稍后再试', known.name])

  accept()
  await typePhone('13900001111')
  expect(field('客户姓名').value).toBe(known.name)
  await press('保存订单')
  expect(JSON.stringify(lastSent('insertOrder'))).not.toMatch(/"(customerId|orderId|id)":|""/)
  expect(studio.records.collection('customers').find(known.id)).toEqual(known)
})

test('a picture that doesn’t arrive can be taken out while the order waits for it', async () => {
  const types = studio.records.collection('serviceTypes')
  for (const { id } of types.all()) types.patch(id, { isShowClothingDate: 1 })
  await openBilling()
  await fillOrder()
  studio.hold(/img/)
  await chooseFiles('服装图片', new File(['礼服'], '礼服.jpg', { type: 'image/jpeg' }))
  await press('保存订单')
  expect([
    document.querySelector('.el-loading-mask:not([style*="display: none"])'),
    studio.sent('insertOrder'),
  ]).toEqual([null, []])
  await click(document.querySelector('[title=取消上传]'))
  await expect.poll(() => studio.sent('insertOrder')).toHaveLength(1)
})

test('who saves too early goes on in the first field that is missing, once it takes keys again', async () => {
  await openBilling()
  await typePhone('13900001111')
  await type('客户姓名', '林晚')
  const savesAtFocus: boolean[] = []
  field('套系名称').addEventListener('focus', () =>
    savesAtFocus.push(button('保存订单')!.classList.contains('is-loading')),
  )
  await press('保存订单')
  expect(savesAtFocus).toEqual([false])
})

test('a price that was agreed on while the package is on its way stays, and another store gets no such package', async () => {
  await openBilling()
  const price = () => field('套系价格').value
  let arrive = studio.hold('getSeryById')
  await choose('套系名称', '三次成长记录')
  await type('套系价格', '888')
  await arrive()
  expect([price(), pageText()]).toEqual(['888', expect.stringContaining('三次成长记录')])

  arrive = studio.hold('getSeryById')
  const allow = studio.refuse('getSeryById', '套系已下架')
  await choose('套系名称', '百天小月亮')
  await type('套系价格', '66')
  await arrive()
  allow()
  expect([price(), pageText()]).toEqual(['888', expect.stringContaining('三次成长记录')])

  arrive = studio.hold('getSeryById')
  await choose('套系名称', '百天小月亮')
  await choose('开单门店', '晨光影像滨江店')
  await arrive()
  expect([price(), pageText()]).toEqual(['', expect.not.stringContaining('百天小月亮')])
})

test('whoever may not read phones takes none from a known customer, and gives none to another', async () => {
  const customers = studio.records.collection('customers')
  const { id, mobile } = customers.patch(boysMother().id, { spouseName: '周川', spousePhone: '13900004444' })!
  studio.records.collection('clerks').patch(signedInUser().clerkId, { isRead: 0 })
  await openBilling()
  for (const phone of [mobile, '13900001111']) {
    await typePhone(mobile)
    await pressInBox('确定')
    expect(field('联系人电话').value).toContain('****')
    await typePhone(phone)
    await choose('套系名称', '百天小月亮')
    if (phone !== mobile) {
      await press('保存订单')
      await expect.poll(formErrors).toEqual(['请输入正确的手机号格式'])
      await type('联系人电话', '')
    }
    await press('保存订单')
    await expect.poll(() => dialog()?.textContent).toContain('开单成功')
    await press('继续开单')
  }
  expect(customers.find(id)!.spousePhone).toBe('13900004444')
  expect(customers.where({ mobile: '13900001111' })).toMatchObject([{ spouseName: '周川', spousePhone: '' }])
})

test('a phone that nobody can look up is no known customer either, whose own phone brings them back', async () => {
  await openBilling()
  const known = boysMother()
  await typePhone(known.mobile)
  await pressInBox('确定')
  await choose('套系名称', '百天小月亮')
  const accept = studio.refuse('insertOrder', '稍后再试')
  const sentCustomer = async (phone: string) => {
    await typePhone(phone)
    await press('保存订单')
    return lastSent('insertOrder').order?.customerId
  }
  expect(await sentCustomer('0912345678')).toBe(undefined)
  expect(await sentCustomer(known.mobile)).toBe(known.id)
  accept()
})

test('a father who comes again is still the father', async () => {
  await openBilling()
  const customers = studio.records.collection('customers')
  const shootings = studio.records.collection('orders').where({ storeId: 1, serviceTypeId: 1 })
  const father = shootings.map(({ customerId }) => customers.find(customerId)!).find(({ mobile }) => mobile)!
  customers.patch(father.id, { sex: 0, spouseName: '林晚', isSpouseSameSex: false })
  await typePhone(father.mobile)
  await pressInBox('确定')
  await choose('套系名称', '百天小月亮')
  await press('保存订单')
  await expect.poll(() => dialog()?.textContent).toContain('开单成功')
  expect(studio.records.collection('customers').find(father.id)).toMatchObject({ sex: 0, isSpouseSameSex: false })
})

test('a link with a phone loads its customer without a question, once', async () => {
  const known = boysMother()
  const { go } = await openBilling(`?mobile=${known.mobile}&orderType=6`)
  expect(field('客户姓名').value).toBe(known.name)
  expect(pageText()).not.toContain('第二联系人')
  await type('订单备注', '周末来')
  await go('/elsewhere')
  await go('/billing')
  expect(field('订单备注').value).toBe('周末来')
})

test('a phone that is left for the next customer’s order is not looked up in that one', async () => {
  const { go } = await openBilling()
  const known = boysMother()
  const going = go(`/billing?mobile=${known.mobile}&orderType=0`)
  field('客户电话').dispatchEvent(new FocusEvent('blur')) // the mask takes the focus
  await going
  await expect.poll(() => field('客户姓名').value).toBe(known.name)
  expect(document.querySelector('.el-message-box')).toBeNull()
})

test('a wedding date, which is yet to come, stays with whom nobody knows one of, but not once it came with somebody', async () => {
  studio.records.collection('serviceTypes').patch(1, { isShowMarryDate: 1 })
  const customers = studio.records.collection('customers')
  const [lead, next, bride] = customers.where({ storeId: 1 }).filter(({ mobile, name }) => mobile && name)
  for (const { id } of [lead!, next!]) customers.patch(id, { marryDate: '' })
  customers.patch(bride!.id, { marryDate: '2027-05-20', marryDateLunar: 0 })
  const load = async ({ mobile }: { mobile: string }) => {
    await typePhone(mobile)
    await pressInBox('确定')
    return field('婚期').value
  }
  let page = await openBilling()
  async function reopen(phone: string) {
    await expect.poll(() => lastSent('beforeSave').storeCustomer?.mobile, { timeout: 5000 }).toBe(phone)
    page.close()
    page = await openBilling()
  }
  await type('婚期', dayjs().subtract(3, 'day').format('M-D'))
  const typed = field('婚期').value
  expect([typed > today(), await load(lead!), await load(next!)]).toEqual([true, typed, typed])
  const stranger = '13900001111'
  expect(await load(bride!)).toBe('2027-05-20')
  await typePhone(stranger)
  expect([field('婚期').value, await load(next!)]).toEqual(['2027-05-20', ''])

  await load(bride!)
  await typePhone(stranger)
  await reopen(stranger)
  expect([field('婚期').value, await load(next!)]).toEqual(['2027-05-20', ''])

  await reopen(next!.mobile)
  await type('婚期', typed)
  expect(await load(lead!)).toBe(typed)
})

test('an order waits for its package, also by key, and isn’t saved without it', async () => {
  await openBilling()
  await fillOrder()
  const save = async () => {
    window.dispatchEvent(new KeyboardEvent('keydown', { code: 'KeyS', ctrlKey: true }))
    await settled()
  }
  for (const isRefused of [true, false]) {
    const arrive = studio.hold('getSeryById')
    const allow = isRefused ? studio.refuse('getSeryById', '套系已下架') : () => {}
    await choose('套系名称', '百天小月亮')
    await save()
    expect(studio.sent('insertOrder')).toEqual([])
    await arrive()
    allow()
  }
  expect([studio.sent('insertOrder'), toasts().at(-1)]).toEqual([[], expect.stringContaining('核对')])
  await save()
  expect(studio.sent('insertOrder')).toMatchObject([{ order: { seryName: '百天小月亮' } }])
})

test('who is loaded replaces all that was typed or loaded for another, and the order goes out once that was seen', async () => {
  await openBilling()
  const [known, next] = studio.records
    .collection('customers')
    .where({ storeId: 1 })
    .filter(({ customerBabyList: [baby], birthday, spousePhone }) => baby?.isBorn && birthday && spousePhone)
  await choose('套系名称', '百天小月亮')
  await type('客户姓名', '林晚')
  await type('客户生日', '1990-05-06')
  await press('添加宝宝')
  await type('宝宝姓名', '果果')
  await type('客户电话', known!.mobile)
  await press('保存订单')
  await pressInBox('确定')
  const names = [...document.querySelectorAll('.baby')].map((baby) => field('宝宝姓名', baby).value)
  expect([field('客户姓名').value, ...names]).toEqual([
    known!.name,
    ...known!.customerBabyList.map(({ babyName }) => babyName),
  ])
  expect([studio.sent('insertOrder'), toasts().at(-1)]).toEqual([[], expect.stringContaining('核对')])

  await type('第二联系人', '周川')
  await typePhone(next!.mobile)
  await pressInBox('确定')
  await press('保存订单')
  const { id: customerId, name, birthday, spouseName, spousePhone: spouseMobile } = next!
  expect(lastSent('insertOrder')).toMatchObject({
    order: { customerId },
    storeCustomer: { name, birthday, spouseName, spouseMobile },
    babys: next!.customerBabyList.map(({ babyName, babyBirthday }) => ({ babyName, babyBirthday })),
  })
})

test.each([
  ['the street was corrected', '详细地址', true],
  ['another name was typed', '客户姓名', false],
])('who is declined stays the order’s customer only where they stand in it: %s', async (_, changed, isTheirs) => {
  await openBilling()
  const { id, mobile } = boysMother()
  await typePhone(mobile)
  await pressInBox('确定')
  await typePhone(mobile.slice(0, 10))
  await type(changed, '林晚')
  await choose('套系名称', '百天小月亮')
  await type('客户电话', mobile)
  studio.refuse('insertOrder', '稍后再试')
  await press('保存订单')
  const leavePhone = () => field('客户电话').dispatchEvent(new FocusEvent('blur'))
  leavePhone() // the question takes the focus
  await pressInBox('取消')
  expect(lastSent('insertOrder').order?.customerId).toBe(isTheirs ? id : undefined)
  leavePhone()
  await settled()
  leavePhone()
  await pressInBox('取消')
  expect(studio.sent('findByPhone')).toHaveLength(3)
})

test('a street goes with its customer, also where the draft has got the store’s town', async () => {
  const customers = studio.records.collection('customers')
  const [known, next] = customers.where({ storeId: 1 }).filter(({ address, mobile }) => address && mobile)
  customers.patch(known!.id, { province: '', city: '', country: '' })
  const first = await openBilling()
  await typePhone(known!.mobile)
  await pressInBox('确定')
  await expect.poll(() => lastSent('beforeSave')?.storeCustomer?.address, { timeout: 5000 }).toBe(known!.address)
  first.close()

  await openBilling()
  await typePhone(next!.mobile)
  await pressInBox('确定')
  expect(field('详细地址').value).toBe(next!.address)
})

test('a known customer whose name nobody has noted is offered once', async () => {
  await openBilling()
  const { id, mobile } = boysMother()
  studio.records.collection('customers').patch(id, { name: '' })
  await typePhone(mobile)
  await pressInBox('确定')
  await type('客户姓名', '林晚')
  await choose('套系名称', '百天小月亮')
  await press('保存订单')
  expect(studio.sent('insertOrder')).toMatchObject([{ order: { customerId: id }, storeCustomer: { name: '林晚' } }])
})

test('an order that was begun gives way to another customer’s only when the user says so', async () => {
  const { go } = await openBilling()
  const begin = async (name: string, phone: string) => {
    await typePhone(phone)
    await type('客户姓名', name)
  }
  await begin('林晚', '13900001111')
  await go('/billing?mobile=13900002222&orderType=0')
  await pressInBox('取消')
  expect([field('客户姓名').value, field('客户电话').value]).toEqual(['林晚', '13900001111'])
  await go('/billing?mobile=13900001111&orderType=0')
  expect(field('客户姓名').value).toBe('林晚')

  await go('/billing?mobile=13900003333&orderType=2')
  await type('客户姓名', '周川')
  await choose('服务类型', '儿童摄影')
  await pressInBox('取消')
  expect([pageText(), field('客户姓名').value]).toEqual([expect.stringContaining('孕妇摄影'), '周川'])
  await choose('套系名称', '孕味静待花开')
  await press('保存订单')
  await press('继续开单')
  expect(field('客户姓名').value).toBe('')
  await choose('服务类型', '儿童摄影')
  expect(field('客户姓名').value).toBe('林晚')

  await go('/billing?mobile=13900002222&orderType=0')
  await pressInBox('确定')
  expect([field('客户姓名').value, field('客户电话').value]).toEqual(['', '13900002222'])
})

test('an order that was begun for whom a link names takes in what the store knows by now, if the user says so', async () => {
  const { id, mobile } = boysMother()
  const link = `?mobile=${mobile}&orderType=0`
  const { go } = await openBilling(link)
  await type('订单备注', '周末来')
  await go('/elsewhere')
  studio.records.collection('customers').patch(id, { spousePhone: '13900004444' })
  await go(`/billing${link}`)
  await pressInBox('确定')
  await expect.poll(() => lastSent('beforeSave').storeCustomer?.spouseMobile, { timeout: 5000 }).toBe('13900004444')
  expect([field('联系人电话').value, field('订单备注').value]).toEqual(['13900004444', '周末来'])
})

test('who comes by a link while the last order is still being saved is next', async () => {
  const { go } = await openBilling('?mobile=13900001111&orderType=0')
  await type('客户姓名', '林晚')
  await choose('套系名称', '百天小月亮')
  const arrive = studio.hold('insertOrder')
  await press('保存订单')
  await go('/billing?mobile=13900002222&orderType=0')
  await arrive()
  await press('继续开单')
  expect(field('客户电话').value).toBe('13900002222')
})

test('an order that goes on under another service type is there again for whom it was begun', async () => {
  const link = '/billing?mobile=13900001111&orderType=0'
  const { go } = await openBilling(link.slice('/billing'.length))
  await type('客户姓名', '林晚')
  await choose('服务类型', '孕妇摄影')
  await type('订单备注', '周末来')
  await go(link)
  expect([field('客户姓名').value, field('订单备注').value]).toEqual(['林晚', ''])
  await choose('服务类型', '孕妇摄影')
  expect(field('订单备注').value).toBe('周末来')
})

test('what is typed while a draft of elsewhere is fetched stays with the order that it was typed into', async () => {
  await openBilling()
  const { clerkId, storeId } = signedInUser()
  const document = { order: { remark: '别处写的' }, storeCustomer: { name: '周川' } } as OrderDocument
  studio.records.collection('orderDrafts').insert({ clerkId, storeId, serviceTypeId: 2, document })
  await type('客户姓名', '林晚')
  const arrive = studio.hold('getBeforeSave')
  await choose('服务类型', '孕妇摄影')
  await type('订单备注', '周末来')
  await arrive()
  await expect.poll(() => field('客户姓名').value).toBe('周川')
  await choose('服务类型', '儿童摄影')
  expect([field('客户姓名').value, field('订单备注').value]).toEqual(['林晚', '周末来'])
})

test('an order that was begun at another computer leaves no draft there once it is saved under another service type', async () => {
  const other = await openBilling()
  await typePhone('13900002222')
  await type('客户姓名', '周川')
  await expect.poll(() => lastSent('beforeSave')?.storeCustomer?.name, { timeout: 5000 }).toBe('周川')
  other.close()
  localStorage.removeItem('unfinishedOrders')

  await openBilling()
  await choose('服务类型', '孕妇摄影')
  await choose('套系名称', '孕味静待花开')
  await press('保存订单')
  await expect.poll(() => dialog()?.textContent).toContain('开单成功')
  expect(JSON.stringify(studio.records.collection('orderDrafts').all())).not.toContain('周川')
})

test('an order waits for its service type and its store, and keeps what is typed meanwhile', async () => {
  await openBilling()
  await fillOrder()
  let arrive = studio.hold('getBeforeSave')
  await choose('服务类型', '孕妇摄影')
  await type('订单备注', '周末来')
  await press('保存订单')
  expect([studio.sent('insertOrder'), pageText()]).toEqual([[], expect.stringContaining('孕妇摄影')])
  await arrive()
  expect(studio.sent('insertOrder')).toMatchObject([{ order: { serviceTypeId: 2, remark: '周末来' } }])
  await press('继续开单')

  await fillOrder('周川', '13900002222')
  arrive = studio.hold('serviceType/findList')
  await choose('开单门店', '晨光影像滨江店')
  await press('保存订单')
  await arrive()
  expect(toasts().at(-1)).toBe('请选择套系名称')
})

test('a service order gets no package that was chosen before it became one', async () => {
  const { state: billing } = await openState(useNewOrder)
  const { id: seryId, seryName } = studio.records.collection('packages').where({ seryName: '百天小月亮' })[0]!
  const arrive = studio.hold('getSeryById')
  void billing.form.choosePackage(seryId, { seryTypeId: 1, seryType: '', seryName })
  await billing.chooseType(
    billing.form.typeChoices.find(({ serviceName }) => serviceName === '后期加购')!,
    () => true,
  )
  expect(billing.form.isTakingPackage).toBe(false) // nor does it wait for it
  await arrive()
  expect(billing.form.order).toMatchObject({ head: { seryId: '' }, rounds: [{ products: [] }] })
})

test('the checks speak in their order, and a double click saves once', async () => {
  await openBilling()
  const objection = async () => (await press('保存订单'), toasts().at(-1))
  expect(await objection()).toBe('请选择套系名称')
  await fillOrder()
  await type('套系价格', '')
  const product = document.querySelector('[aria-label=产品数量]')!.closest('.grid-row')!
  await flip(product)
  expect(await objection()).toBe('产品加急日期不能为空')
  await flip(product)
  expect(await objection()).toBe('请输入套系价格')
  await type('套系价格', '3000')
  await press('添加宝宝')
  expect(document.activeElement).toBe(field('宝宝姓名'))
  await press('保存订单')
  await expect.poll(formErrors).toEqual(['请输入宝宝姓名'])
  expect(studio.sent('insertOrder')).toEqual([])

  await type('宝宝姓名', '豆豆')
  const button = document.querySelector<HTMLElement>('footer .el-button--primary')!
  button.click()
  await click(button)
  expect(studio.sent('insertOrder')).toHaveLength(1)
  await expect.poll(() => dialog()?.textContent).toContain('开单成功')
})

test('a phone is asked for at the save, not before, and isn’t marked while it is typed', async () => {
  const { go } = await openBilling()
  const isMarked = () => field('客户电话').closest('.is-error') !== null
  const leave = async () => (field('客户电话').dispatchEvent(new FocusEvent('blur')), settled())
  await leave()
  expect(isMarked()).toBe(false)
  await press('保存订单')
  expect(isMarked()).toBe(true)
  await type('客户电话', '139')
  expect(isMarked()).toBe(false)
  await leave()
  expect(isMarked()).toBe(true)

  await type('客户电话', '')
  field('客户电话').blur()
  await go('/orderManage')
  await go('/billing')
  expect(document.activeElement).toBe(field('客户电话'))
})

test('a form whose exchange fails goes on working', async () => {
  const { state: billing } = await openState(useNewOrder)
  await expect.poll(() => billing.isBusy).toBe(false)
  const other = billing.form.typeChoices.find(({ serviceId }) => serviceId !== billing.form.type!.serviceId)!
  const { clerkId, storeId } = signedInUser()
  const broken = { orderGrowScenics: [null] } as unknown as OrderDocument
  studio.records
    .collection('orderDrafts')
    .insert({ clerkId, storeId, serviceTypeId: other.serviceId, document: broken })
  await expect(billing.chooseType(other, () => true)).rejects.toThrow()
  studio.records.collection('orderDrafts').removeWhere({ clerkId })
  await billing.chooseType(other, () => true)
  expect([billing.isBusy, billing.form.type]).toEqual([false, other])
})

test('each service type has its draft; a saved order leaves none behind', async () => {
  const first = await openBilling()
  await fillOrder()
  await choose('服务类型', '孕妇摄影')
  await type('客户姓名', '林晚晚')
  await choose('服务类型', '儿童摄影')
  expect([field('客户姓名').value, toasts().at(-1)]).toEqual(['林晚', '已打开未保存的订单（林晚，儿童摄影）'])
  await choose('服务类型', '孕妇摄影')
  await type('订单备注', '写到一半')
  await expect.poll(() => lastSent('beforeSave').order?.remark, { timeout: 5000 }).toBe('写到一半')
  await settled()
  first.close()

  const second = await openBilling()
  expect([field('客户姓名').value, field('订单备注').value]).toEqual(['林晚晚', '写到一半'])
  await press('保存订单')
  expect(lastSent('insertOrder')).not.toHaveProperty('babys')
  expect(lastSent('insertOrder').orderGrowScenics).toHaveLength(3)
  second.close()

  await openBilling()
  expect(field('客户姓名').value).toBe('')
  await choose('服务类型', '孕妇摄影')
  expect(field('客户姓名').value).toBe('')
})

test('what arrives behind the mask for one order takes no place of another type’s draft', async () => {
  await openBilling()
  await choose('服务类型', '孕妇摄影')
  await type('客户姓名', '周川')
  await choose('服务类型', '儿童摄影')
  await type('客户姓名', '林晚')
  const bringPackage = studio.hold('getSeryById')
  await choose('套系名称', '百天小月亮')
  const bringDraft = studio.hold('getBeforeSave')
  await choose('服务类型', '孕妇摄影')
  await bringPackage()
  await bringDraft()
  expect(field('客户姓名').value).toBe('周川')
})

test('another store takes no service type of the former one that is chosen meanwhile', async () => {
  await openBilling()
  await type('客户姓名', '林晚')
  const arrive = studio.hold('getBeforeSave')
  await choose('开单门店', '晨光影像滨江店')
  await choose('服务类型', '孕妇摄影')
  await arrive()
  await expect.poll(pageText).toContain('亲子写真')
  expect(pageText()).not.toContain('孕妇摄影')
})

test('a service order costs what its lines cost, and goes back to its own tab of the list', async () => {
  const { at } = await openBilling()
  await choose('服务类型', '后期加购')
  await typePhone('13900002222')
  await type('客户姓名', '周川')
  await press('添加服务')
  await expect.poll(() => dialog()?.querySelector('.grid-row')).toBeTruthy()
  dialog()!
    .querySelector('.grid-row td:nth-child(3)')!
    .dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  await settled()
  await press('确定')
  await type('请输入产品价格', '150')
  await type('服务数量', '0')
  await press('保存订单')
  expect(toasts().at(-1)).toBe('产品价格或产品数量不能为空')

  await type('服务数量', '2')
  await press('保存订单')
  await expect.poll(dialog).toBeTruthy()
  await press('返回订单列表')
  const order = studio.records.collection('orders').all().at(-1)!
  expect(order).toMatchObject({ serviceType: 4, seryPrice: 300 })
  expect([at(), sessionStorage.getItem('serviceorderNum')]).toEqual(['/orderManage?name=4&storeId=1', order.orderNum])
})

/** The path is gone once it has answered: after the look before a save, say. */
function afterFirst(path: string) {
  let isGone = false
  return studio.answer(path, () => {
    if (isGone) return Promise.reject(new TypeError('fetch failed'))
    isGone = true
  })
}
const allOrders = () => studio.records.collection('orders').all()

test('an order whose answer is lost is stored once, with what is typed after it, and also when the window dies', async () => {
  const before = allOrders().length
  const customers = studio.records.collection('customers').all().length
  const screen = await openBilling()
  await fillOrder()
  studio.loseAnswer('insertOrder')
  await press('保存订单')
  await expect.poll(() => dialog()?.textContent).toContain(`订单号 ${allOrders().at(-1)!.orderNum}`)
  await press('继续开单')

  await fillOrder('周川', '13900002222')
  studio.loseAnswer('insertOrder', 2)
  const reconnect = afterFirst('erpOrder/list')
  await press('保存订单')
  expect([dialog(), field('客户姓名').value]).toEqual([undefined, '周川'])
  reconnect()
  await type('订单备注', '靠窗的位置')
  await type('产品数量', '7')
  await press('增加次数')
  await press('保存订单')
  await expect.poll(() => dialog()?.textContent).toContain('开单成功')
  const { id, remark } = allOrders().at(-1)!
  const own = (kind: 'rounds' | 'orderProducts') => studio.records.collection(kind).where({ orderId: id } as object)
  expect([allOrders().length - before, remark, own('rounds').length]).toEqual([2, '靠窗的位置', 4])
  expect(own('orderProducts').map((line) => 'productNum' in line && line.productNum)).toContain(7)
  await press('继续开单')

  const writtenBefore = Object.entries(localStorage)
  await fillOrder('何苗', '13900003333')
  studio.loseAnswer('insertOrder', 2)
  const comeBack = afterFirst('erpOrder/list')
  await press('保存订单')
  comeBack()
  screen.close()
  // a killed browser forgets what it has put there last
  localStorage.clear()
  Object.assign(localStorage, Object.fromEntries(writtenBefore))
  await openBilling()
  expect([field('客户姓名').value, toasts().at(-1)]).toEqual(['', `订单 ${allOrders().at(-1)!.orderNum} 已经保存`])
  expect(studio.records.collection('customers').all()).toHaveLength(customers + 3)
})

test('a service order whose answer is lost is stored once', async () => {
  const before = allOrders().length
  await openBilling()
  await choose('服务类型', '后期加购')
  await typePhone('13900001111')
  await type('客户姓名', '林晚')
  studio.loseAnswer('insertOrder')
  await press('保存订单')
  await expect.poll(() => dialog()?.textContent).toContain('开单成功')
  expect(allOrders()).toHaveLength(before + 1)
})

test.each([
  ['has arrived', ['林晚'], false],
  ['has, and a change of it has failed', ['林晚'], true],
  ['hasn’t, which is told', [], false],
])(
  'before the next customer’s order is saved, the one without an answer is looked for: it %s',
  async (_, earlier, isChanged) => {
    const before = allOrders().length
    const { name, mobile } = boysMother()
    await openBilling()
    await fillOrder()
    if (earlier.length) studio.loseAnswer('insertOrder', 2)
    const reconnect = [afterFirst('erpOrder/list'), earlier.length ? () => {} : studio.cutOff('insertOrder')]
    await press('保存订单')
    for (const comeBack of reconnect) comeBack()
    if (isChanged) {
      await type('订单备注', '靠窗的位置')
      const answer = studio.cutOff('getOrderInfo')
      await press('保存订单')
      answer()
    }
    await typePhone(mobile)
    await pressInBox('确定')
    await press('保存订单')
    await expect.poll(() => dialog()?.textContent).toContain('开单成功')
    const customers = allOrders()
      .slice(before)
      .map(({ customerId }) => studio.records.collection('customers').find(customerId)!.name)
    expect(customers).toEqual([...earlier, name])
    expect(toasts().includes('林晚的订单没有保存')).toBe(!earlier.length)
  },
)

test('another store that says nothing keeps no order from being opened; its types are loaded when it is chosen', async () => {
  const isBroken = () => Promise.reject(new TypeError('fetch failed'))
  const reconnect = studio.answer('serviceType/findList', ({ data }) =>
    Number((data as { storeId: unknown }).storeId) === 1 ? undefined : isBroken(),
  )
  const findGroup = studio.cutOff(/getDravelStoreList/)
  const first = await openBilling()
  expect(field('服务类型').closest('.el-select')!.textContent).toContain('儿童摄影')
  first.close()
  const { one, show } = await openTabs()
  await show(one)
  expect(field('订单备注').disabled).toBe(false)

  findGroup()
  const second = await openBilling()
  await choose('开单门店', '晨光婚纱摄影城西店')
  expect(field('开单门店').closest('.el-select')!.textContent).not.toContain('城西店')
  reconnect()
  await choose('开单门店', '晨光婚纱摄影城西店')
  await type('客户姓名', '林晚')
  await expect.poll(() => lastSent('beforeSave').storeCustomer?.name, { timeout: 5000 }).toBe('林晚')
  second.close()
  await openBilling()
  expect(field('客户姓名').value).toBe('林晚')
})

test('an order for another store has a package of that one, is stored once, and found by whoever has opened it', async () => {
  const { at } = await openBilling()
  const before = allOrders().length
  await choose('套系名称', '三次成长记录')
  await choose('开单门店', '晨光婚纱摄影城西店')
  expect(pageText()).not.toContain('三次成长记录')
  expect(await optionsOf('拍摄影棚')).toEqual(['外景', '湖景影棚'])
  await fillOrder('林晚', '13900001111', '白色誓言')
  await click(field('来源渠道'))
  const channels = studio.records.collection('channels')
  const channel = channels
    .where({ storeId: 2, status: 1 })
    .find(({ parentId, channelType }) => parentId && channelType)!
  for (const { channelName } of [channels.find(channel.parentId)!, channel])
    await click([...document.querySelectorAll('.el-cascader-node')].findLast((one) => one.textContent === channelName))
  studio.loseAnswer('insertOrder', 2)
  await press('保存订单')
  await press('保存订单')
  await expect.poll(() => dialog()?.textContent).toContain('开单成功')
  const { id, orderNum, customerId, seryPrice } = allOrders().at(-1)!
  expect(allOrders().length - before).toBe(1)
  expect(studio.records.collection('customers').find(customerId)).toMatchObject({ storeId: 2, channelId: channel.id })
  await press('打印订单')
  await expect.poll(() => dialog()?.textContent).toContain('晨光婚纱摄影城西店订单')
  const price = seryPrice.toFixed(2)
  expect(dialog()!.textContent).toContain(`订单金额${price}欠款金额${price}`)
  await press('取消')
  await press('去收款')
  await expect.poll(() => dialog()?.textContent).toContain('确认收款')
  await type('收款金额', '100')
  await choose('收款类别', '订单定金')
  await choose('支付方式', '现金')
  await press('确认收款')
  expect(studio.records.collection('flows').where({ orderId: id })).toMatchObject([{ received: 100, storeId: 1 }])
  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  expect([at(), sessionStorage.getItem('selectOrderNum')]).toEqual(['/orderManage?name=1&storeId=2', orderNum])
})

test.each([
  ['a shooting order', 0, 'theGuestPayment_beforePay'],
  ['a service order', 4, 'theGuestPayment_servicePay'],
])('the payment of %s is offered to whoever may take that one', async (_, serviceType, right) => {
  const toPrint = { orderId: 1, orderNum: '1', serviceType, beginnerStoreId: 1 }
  async function isOfferedWith(flag: string) {
    storedRights.set({ [flag]: 1 })
    const screen = await openScreen(SavedDialog, { props: { orderNum: '1', isNew: true, toPrint } })
    const isOffered = dialog()!.textContent.includes('去收款')
    screen.close()
    return isOffered
  }
  const rights = ['theGuestPayment_beforePay', 'theGuestPayment_servicePay']
  for (const flag of rights) expect(await isOfferedWith(flag)).toBe(flag === right)
})

async function openTabs() {
  const screen = await openScreen({ render: () => null })
  const [one, other] = ['三次成长记录', '百天小月亮'].map(
    (seryName) => studio.records.collection('orders').where({ storeId: 1, seryName })[0],
  )
  const show = ({ id, orderNum }: { id: number; orderNum: string }, more = {}) =>
    screen.go({
      name: addOrderDetailRoute(screen.router, `${orderNum}-1`, OrderDetailTab),
      query: { orderId: id, ...more },
    })
  return { one: one!, other: other!, show }
}

test.each([
  ['their own order', 0, true],
  ['a colleague’s', 1, false],
])('staff without the right to all details change %s, wherever it was opened', async (_, others, mayChange) => {
  const { one, show } = await openTabs()
  const clerkId = signedInUser().clerkId + others
  studio.records.collection('orders').patch(one.id, { orderClerks: [{ clerkId, clerkName: '周川', storeId: 1 }] })
  storedRights.set({ orderManage_InfoEditMyOrder: 1 })
  await show(one)
  expect([!field('订单备注').disabled, !pageText().includes('仅查看')]).toEqual([mayChange, mayChange])
})

test('a tab asks before another service type undoes what the customer has selected', async () => {
  const { one, show } = await openTabs()
  const [round] = studio.records.collection('rounds').where({ orderId: one.id })
  const { stages } = round!
  studio.records
    .collection('rounds')
    .patch(round!.id, { stages: { ...stages, select: { ...stages.select, status: 2 } } })
  await show(one)
  await choose('服务类型', '孕妇摄影')
  await pressInBox('取消')
  expect([toasts().at(-1), pageText().includes('修改未保存')]).toEqual(['已取消修改', false])
  await choose('服务类型', '孕妇摄影')
  await pressInBox('确定')
  expect(pageText()).toContain('修改未保存')
})

test('a tab keeps its unsaved changes; an unchanged one shows what colleagues have saved', async () => {
  const { one, other, show } = await openTabs()
  await show(one)
  await type('订单备注', '还没保存')
  await show(other)
  for (const { id } of [one, other]) studio.records.collection('orders').patch(id, { remark: '同事改的' })
  await show(one)
  expect(field('订单备注').value).toBe('还没保存')
  await show(other)
  expect(field('订单备注').value).toBe('同事改的')
  expect(openOrderForms.get()).toHaveLength(2)

  const viewing = show(one, { type: 2 })
  await pressInBox('确定')
  await viewing
  expect(field('订单备注')).toMatchObject({ value: '同事改的', disabled: true })
  expect(pageText()).not.toContain('保存订单')
})

test('a stored order’s wedding date goes to no other customer, also once it came back with its own', async () => {
  const { one, show } = await openTabs()
  const { records } = studio
  records.collection('serviceTypes').patch(one.serviceTypeId, { isShowMarryDate: 1 })
  records.collection('orders').patch(one.id, { marryDate: '2027-05-20' })
  const others = records.collection('customers').where({ storeId: 1 })
  await show(one)
  for (const { id, mobile } of others.filter((other) => other.mobile && other.id !== one.customerId).slice(0, 2)) {
    records.collection('customers').patch(id, { marryDate: '' })
    await typePhone(mobile)
    expect(field('婚期').value).toBe('2027-05-20')
    await pressInBox('确定')
    expect(field('婚期').value).toBe('')
  }
})

test('what the form did not show is unchanged, though the service type asks for it by now', async () => {
  const { one, show } = await openTabs()
  const { records } = studio
  const hidden = { isShowSecondMan: 0, isShowAddChild: 0, isShowMarryDate: 0 }
  records.collection('serviceTypes').patch(one.serviceTypeId, hidden)
  records.collection('customers').patch(one.customerId, { spouseName: '周川', spousePhone: '13900004444' })
  const babys = [
    { babyName: '豆豆', babySex: 0, isBorn: 1, babyBirthday: '', childBrith: '', isLunar: 0, isLeapMonth: 0 },
  ]
  records.collection('orders').patch(one.id, { marryDate: '2020-05-20', babys })
  await show(one)
  records
    .collection('serviceTypes')
    .patch(one.serviceTypeId, { isShowSecondMan: 1, isShowAddChild: 1, isShowMarryDate: 1 })
  await type('订单备注', '我的')
  await press('保存订单')
  await expect.poll(dialog).toBeTruthy()
  expect(records.collection('orders').find(one.id)).toMatchObject({ remark: '我的', marryDate: '2020-05-20', babys })
  expect(records.collection('customers').find(one.customerId)).toMatchObject({
    spouseName: '周川',
    spousePhone: '13900004444',
  })
})

test('a product whose answer is lost is added once, and a tab takes back nothing of a colleague', async () => {
  const { one, show } = await openTabs()
  await show(one)
  const products = () => studio.records.collection('orderProducts').where({ orderId: one.id })
  const before = products().length
  await press('增加次数')
  await type('订单备注', '我的')
  const spot = studio.records.collection('arrangements').where({ orderId: one.id, growNum: 3 })[0]!
  studio.records.collection('orders').patch(one.id, { seryPrice: 8800 })
  studio.records.collection('arrangements').patch(spot.id, { remark: '同事的' })
  studio.loseAnswer('updateOrderInfo', 2)
  const reconnect = afterFirst('getOrderInfo')
  await press('保存订单')
  expect(dialog()).toBeUndefined()
  reconnect()
  await type('订单备注', '再改')
  await press('保存订单')
  await expect.poll(dialog).toBeTruthy()
  expect(studio.records.collection('orders').find(one.id)).toMatchObject({ remark: '再改', seryPrice: 8800 })
  expect(studio.records.collection('arrangements').find(spot.id)!.remark).toBe('同事的')
  expect([studio.records.collection('rounds').where({ orderId: one.id }).length, products().length]).toEqual([
    4,
    before,
  ])
})

test('a booked spot stays, and a second save makes no second copy of what the first has added', async () => {
  studio = openStudio({ as: '前台' })
  const { one, show } = await openTabs()
  const spots = studio.records.collection('arrangements')
  const booked = spots.patch(spots.where({ orderId: one.id, growNum: 1 })[0]!.id, { photographerStatus: 0 })!
  spots.insert({ ...booked, id: undefined, scenicName: '未约已拍', photographerStartDate: '', photographerStatus: 1 })
  const nextTime = { photographerStartDate: '2031-05-02 10:00:00', photographerEndDate: '2031-05-02 11:00:00' }
  spots.patch(spots.where({ orderId: one.id, growNum: 3 })[0]!.id, { ...nextTime, photographerStatus: 0 })
  await show(one)
  await press('删除景点', rowOf(booked.scenicName))
  expect(toasts().at(-1)).toBe('已约拍摄，不可删除景点')
  await press('删除景点', rowOf('未约已拍'))
  expect(toasts().at(-1)).toBe('已拍摄，不可删除景点')
  const removeRound = (place: number, name: string) =>
    fromMenu(document.querySelectorAll('[aria-label=更多操作]')[place], `删除${name}`)
  await removeRound(0, '第一次拍摄')
  expect(toasts().at(-1)).toBe('第一次拍摄已拍摄，不能删除')

  await press('增加次数')
  for (const remark of ['第一遍', '第二遍']) {
    await type('订单备注', remark)
    await press('保存订单')
    await expect.poll(dialog).toBeTruthy()
    await press('继续编辑')
  }
  expect(studio.records.collection('orders').find(one.id)!.remark).toBe('第二遍')

  await removeRound(2, '第三次拍摄')
  await press('保存订单')
  expect(document.querySelector('.el-message-box')!.textContent).toContain('已约的拍摄 2031-05-02 10:00-11:00')
  await pressInBox('取消')
  expect(studio.records.collection('rounds').where({ orderId: one.id })).toHaveLength(4)
})
