import { expect, test } from 'vitest'
import { noBooking } from '@/common/slots'
import { appointmentTypes, scheduleTypes } from '@facts/schedule'
import {
  button,
  cellsOf,
  choose,
  click,
  dialog,
  field,
  opens,
  press,
  pressInBox,
  rowOf,
  settled,
  tick,
  toasts,
  type,
} from '@test/page'
import { addFlow, balanceOf } from '@test/payments'
import { freeDay, morning, offerPlaces } from '@test/schedule'
import { openScreen, openState, openStudio, type Studio } from '@test/screen'
import { addRunningSelection, orderRow, roundOf, settingsOf } from '@test/settling'
import { readSelectionSettings } from '../selectionSettings'
import { usePackageChange } from './change-package/usePackageChange'
import type { SelectionResult } from './result.api'
import { loadOrder } from './result.api'
import { bodyOf, formOf, whyIncomplete, type ResultForm } from './resultForm'
import SettleDialog from './SettleDialog.vue'
import type { SettleDraft } from './settlement'

const adding = 'selectedFilm/addPickProducts data(*)'

interface Opening {
  sery?: string
  beyond?: string[]
  draft?: Partial<SettleDraft>
  prepare?: (studio: Studio, selection: ReturnType<typeof addRunningSelection>) => unknown
}

async function open({ sery, draft, beyond, prepare }: Opening = {}) {
  const studio = openStudio({ as: '前台', beyond })
  const { records } = studio
  const selection = addRunningSelection(records, sery)
  prepare?.(studio, selection)
  const { round, customer, key } = selection
  const screen = await openScreen(SettleDialog, { props: { round, customer, selectStatus: '2', draft } })
  return {
    ...screen,
    ...selection,
    row: () => orderRow(records, roundOf(records, key)!),
    lines: (growNum = 1) => records.collection('orderProducts').where({ ...key, growNum }),
    picks: () => selection.photos.slice(0, 4).map(({ id }) => records.collection('photos').find(id)!.detailIds),
    draft: () => screen.page.emitted<[SettleDraft?]>('update:draft')!.at(-1)![0],
  }
}

const lastToast = () => toasts().at(-1)
const question = () => [...document.querySelectorAll('.el-message-box')].at(-1)!.textContent
const firstSlot = { day: freeDay, start: '09:00', end: '10:30', dayId: '' as const }

async function sell(amount: string, what: string) {
  await type('加挑金额', amount)
  await type('加挑产品', what)
  await press('添加加挑记录')
}

/** Chooses the first product on offer, so many times. */
async function chooseOffer(times = 1) {
  const offer = dialog()!.querySelector('.grid-row')!
  for (let time = 0; time < times; time++) {
    offer.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
    await settled()
  }
  await press('确定', dialog())
}

test.each<[Partial<ResultForm>, demanded: boolean, onSlots: boolean, string | undefined]>([
  [{}, false, true, undefined],
  [{ refinerCount: '' }, true, true, '精修张数不能为空!'],
  [{ designerCount: '' }, true, true, '设计P数不能为空!'],
  [{ fineLook: noBooking(freeDay) }, true, true, '精修看板预约时间不能为空!'],
  [{}, true, false, '精修看板预约日期不能为空!'],
  [{ fineLook: noBooking(freeDay) }, false, true, '请选择精修看版预约时间'],
  [{ fineLook: firstSlot, designLook: noBooking(freeDay) }, true, true, '请选择设计看版预约时间'],
  [{ fineLook: firstSlot }, true, true, undefined],
])('with %j (demanded: %s, on slots: %s) the end is refused with %s', (fields, demanded, onSlots, expected) => {
  const form = { ...formOf({ refinerCount: 0, designerCount: 0 }), ...fields }
  const demands = { counts: demanded, fineLook: demanded, onSlots: { fineLook: onSlots, designLook: onSlots } }
  expect(whyIncomplete(form, demands)).toBe(expected)
})

test('a design that is planned for an hour keeps it, unless it gets another day', () => {
  const stored = { designerDate: '2027-03-08 14:00:00' } as SelectionResult
  const demands = { counts: false, fineLook: false, onSlots: { fineLook: true, designLook: true } }
  const sentFor = (designerDate: string) => bodyOf({ ...formOf(stored), designerDate }, stored, demands).designerDate
  expect(['2027-03-08', '2027-03-09', ''].map(sentFor)).toEqual([stored.designerDate, '2027-03-09', ''])
})

test('a store that was never asked records nobody and shows no prices, but demands the counts', () =>
  expect(readSelectionSettings({})).toMatchObject({
    autoSoundRecord: 0,
    selectImgType: 0,
    showProductPrice: 0,
    afterAchievementOn: 1,
  }))

test('products are added, upgraded with their photos, noted on and deleted', async () => {
  const { products, lines, picks, photos, refuse } = await open({
    beyond: [
      'selectedFilm/upgradeProduct',
      'selectedFilm/addPickProducts',
      'selectedFilm/updateProductNote',
      'selectedFilm/getProductImgsByOrderId data(*)',
    ],
  })
  const first = products[0]!
  expect(cellsOf(first.productName)).toMatchObject({ 数量: '3', 编号: expect.stringContaining(photos[2]!.imgName) })

  await tick('入册')
  await press('产品升级')
  expect(lastToast()).toBe('该产品不能进行升级')
  await tick('入册', first.productName)
  await press('产品升级')
  await chooseOffer()
  expect(cellsOf(`(${first.productName})`)).toMatchObject({ 数量: '3', 来源: '升级' })

  const allow = refuse('addPickProducts', '服务正忙')
  await press('加挑产品')
  await chooseOffer(2)
  allow()
  await press('确定', dialog())
  expect(lines().filter(({ source }) => source === '加挑')).toMatchObject([{ productNum: 1 }, { productNum: 1 }])

  await type('备注', '加急', rowOf('升级'))
  expect(lines()[0]!.remark).toBe('加急')
  await tick('加挑')
  await press('删除')
  expect(lines().filter(({ source }) => source === '加挑')).toHaveLength(1)
  await tick('入底')
  await press('删除')
  expect(lastToast()).toBe('入底不能删除')
  await tick('入底')
  await tick('升级')
  await press('删除')
  expect(question()).toMatch(/要另外收费.*的3张照片会一并移出，不能恢复/)
  await pressInBox('确定')
  expect([lines().some(({ id }) => id === first.id), picks()[0]]).toEqual([false, [-1]])
})

test('a product that the factory has is changed only with the knowledge of the user, and a paid one stays', async () => {
  const { products, sent } = await open({
    prepare({ records }, { products: [first, second], key, round }) {
      records.collection('orderProducts').patch(first!.id, { sendedTime: '2026-11-01 10:00:00' })
      records.collection('orderProducts').patch(second!.id, { source: '加挑' })
      const sales = records.collection('addOnSales')
      const sold = { ...key, receivables: 380, products: [{ detailId: second!.id, price: 380 }] }
      sales.insert({ ...sales.all()[0]!, id: undefined, ...sold })
      const flow = { ...key, customerId: Number(round.customerId), storeId: 1, status: 3 }
      addFlow(records, { ...flow, collectionTypeId: 3, received: 380 })
    },
  })
  await tick(products[1]!.productName)
  await press('删除')
  expect(lastToast()).toBe(`产品「${products[1]!.productName}」已收款，请先退款`)

  await tick(products[1]!.productName, products[0]!.productName) // the first not any more
  await Promise.all([1, 2].map(() => press('删除')))
  expect(document.querySelectorAll('.el-message-box')).toHaveLength(1)
  for (const button of ['', '全部重选']) {
    if (button) await press(button)
    expect(question()).toContain(`产品「${products[0]!.productName}」已发出。`)
    await pressInBox('取消')
  }
  await press('产品升级')
  await chooseOffer()
  expect(question()).toContain(`产品「${products[0]!.productName}」已发出。仍要升级吗？`)
  await pressInBox('取消')
  expect(sent(/delAddPickProducts|reSelect|upgradeProduct/)).toEqual([])
})

test('an upgraded product can go though its package is paid, and who took money for add-ons is told of that', async () => {
  const { products, key, round, records } = await open({
    prepare({ records: studio }, { products: [first], key: of }) {
      const paidPackage = { source: '升级', arrearsStatus: 1 } as object
      studio.collection('orderProducts').patch(first!.id, paidPackage)
      studio.collection('addOnSales').removeWhere(of)
    },
  })
  const { id, productName } = products[0]!
  const sales = records.collection('addOnSales')
  const sale = sales.insert({ ...sales.all()[0]!, id: undefined, ...key, receivables: 380, products: [] })
  const customerId = Number(round.customerId)
  addFlow(records, { ...key, customerId, storeId: 1, status: 3, collectionTypeId: 3, received: 380 })
  await tick(productName)
  await press('删除')
  expect(question()).toContain(`加挑已收款，其中可能有升级${productName}的差价`)
  await pressInBox('取消')
  sales.remove(sale.id)
  await press('删除')
  expect(question()).not.toContain('差价')
  await pressInBox('确定')
  expect(records.collection('orderProducts').find(id)).toBeUndefined()
})

test('whoever meets an order with another package sees its name and what is owed for it', async () => {
  const { products, round, records } = await open()
  const { seryPrice } = records.collection('orders').find(round.orderId)!
  const owed = () => Number([...document.querySelectorAll('.fact-strip dd')].at(-1)!.textContent)
  const before = owed()
  records.collection('orders').patch(round.orderId, { seryName: '全家福', seryPrice: seryPrice + 1000 })
  records.collection('orderProducts').remove(products[0]!.id)

  await tick(products[0]!.productName)
  await press('删除')
  await pressInBox('确定')
  expect(document.querySelector('.fact-strip')!.textContent).toContain('全家福')
  expect(owed()).toBe(before + 1000)
})

test('a service that tells a product by its name alone is asked for the rest, and a note that it cannot keep stays typed', async () => {
  const { products, lines, photos, records } = await open({
    prepare: ({ records: studio }, { products: [first] }) =>
      studio.collection('orderProducts').patch(first!.id, { productPrice: 380, pNumber: '12寸', remark: '加急' }),
  })
  const { id, productName } = products[0]!
  expect(cellsOf(productName)).toMatchObject({
    售价: '380.00',
    数量: '3',
    编号: expect.stringContaining(photos[2]!.imgName),
  })
  const row = rowOf(productName)
  expect([field('产品规格', row).value, field('备注', row).value]).toEqual(['12寸', '加急'])
  expect(dialog()!.textContent).toContain('转套')

  await type('备注', '不急', row)
  expect([lastToast(), field('备注', row).value, lines().find((line) => line.id === id)!.remark]).toEqual([
    '当前服务器不提供这项功能',
    '不急',
    '加急',
  ])
  expect(records.collection('orderProducts').find(id)!.pNumber).toBe('12寸')
})

test('an empty reply is told, and can be asked for again', async () => {
  let undo = () => {}
  await open({ prepare: ({ answer }) => void (undo = answer('getSelectedFilmInfo', { code: 1, data: null })) })
  expect(dialog()!.textContent).toContain('加载失败')
  undo()
  await press('重新加载', dialog())
  expect(dialog()!.textContent).toContain('后续安排')
})

test('a round whose products the service leaves out has none', async () => {
  const order = {
    order: { seryId: 1 },
    orderGrowScenics: [{ growNum: 1 }],
    orderGrowProducts: [{ timeName: '第一次' }],
  }
  openStudio().answer('getOrderInfo', { code: 1, data: order })
  expect(await loadOrder(1)).toMatchObject({ data: { rounds: [{ products: [] }] } })
})

test('products move to the next round without their photos, and 全部重选 empties all', async () => {
  const { products, lines, picks, sent } = await open({ sery: '三次成长记录' })
  expect(dialog()!.textContent).not.toContain('转套')
  await tick('入底', products[0]!.productName)
  await press('转移到下次使用')
  expect([lastToast(), sent('switchNext')]).toEqual(['入底不能转移到下一次使用', []])
  await tick('入底')
  await press('转移到下次使用')
  await pressInBox('确定')
  expect(lines(2).map(({ id }) => id)).toContain(products[0]!.id)
  expect(picks()).toEqual([[-1], [-1], [-1], [-1]])

  await press('全部重选')
  await pressInBox('确定')
  expect(picks().flat()).toEqual([])
})

test('a selection that is emptied after its end has to be completed anew', async () => {
  const { row } = await open({ draft: { step: 'plan', changes: { refinerCount: '0', designerCount: '0' } } })
  await press('保存')
  expect(document.activeElement).toBe(button('确定', dialog()))
  await press('确定', dialog())
  await press('产品')
  await press('全部重选')
  await pressInBox('确定')
  expect(row().selectStatus).toBe('2')
  await press('保存')
  expect([row().selectStatus, dialog()!.textContent]).toEqual(['2', expect.stringContaining('选片状态')])
})

test('a selection that a colleague has ended meanwhile is not opened again by a save', async () => {
  const { row, records, key } = await open({
    draft: { step: 'plan', changes: { refinerCount: '0', designerCount: '0' } },
  })
  const round = roundOf(records, key)!
  const select = { ...round.stages.select, status: 1 }
  records.collection('rounds').patch(round.id, { stages: { ...round.stages, select } })
  await press('保存')
  expect([dialog()!.textContent.includes('选片状态'), row().selectStatus]).toEqual([false, '1'])
})

test('whoever may not see what was sold can end the selection all the same', async () => {
  const { row } = await open({
    draft: { step: 'plan', changes: { refinerCount: '0', designerCount: '0' } },
    prepare: ({ refuse }) => refuse('getPickOrderTrades', '没有权限'),
  })
  await press('保存')
  await press('确定', dialog())
  expect(row().selectStatus).toBe('1')
})

test.each([
  ['and says what it costs', ['selectedFilm/getSelectedFilmInfo data(uncharged(*))']],
  ['whose lines alone tell of it', []],
])('an added product is paid by nobody until a sale asks for it: a service %s', async (_, beyond) => {
  const { page, records } = await open({ beyond: [adding, ...beyond] })
  records
    .collection('products')
    .all()
    .forEach(({ id }) => records.collection('products').patch(id, { productPrice: '380' }))
  await press('加挑产品')
  await chooseOffer()
  await press('关闭')
  expect(document.querySelector('.el-message-box')!.textContent).toContain('尚未添加加挑记录')
  await pressInBox('取消')
  if (!beyond.length) await click(dialog()!.querySelector('.uncharged .el-checkbox')) // nobody knows whether it is for sale, but staff
  expect([page.emitted('close'), field('加挑金额').value]).toEqual([undefined, '380'])
  await press('添加加挑记录')
  await press('关闭')
  expect(page.emitted('close')).toHaveLength(1)
})

test('who closes, or ends the selection, is told of each product and each sale that nobody has charged', async () => {
  await open({
    beyond: ['selectedFilm/getSelectedFilmInfo data(uncharged(*))'],
    draft: { step: 'addOns', changes: { refinerCount: '0', designerCount: '0' } },
    prepare: ({ records }, { products }) =>
      records
        .collection('orderProducts')
        .insert({ ...products[0]!, id: undefined, addOnPrice: 380, productName: '挂画' }),
  })
  await type('加挑金额', '200')
  await type('加挑产品', '加选 10 张')
  const told = '正在填写的加挑、加挑产品（挂画）尚未添加加挑记录, 不会向客户收费'
  await press('关闭')
  expect(question()).toContain(told)
  await pressInBox('取消')
  await press('保存')
  expect(dialog()!.textContent).toContain(told)
})

test('each step shows what was sold, paid and deleted in another', async () => {
  const { records, key, products, round } = await open()
  const [first] = products
  await tick(first!.productName)
  await press('加挑与收款')
  await sell('380', '挂画')
  const [sale] = records.collection('addOnSales').where(key)
  records.collection('orderProducts').patch(first!.id, { source: '加挑' })
  records.collection('addOnSales').patch(sale!.id, { products: [{ detailId: first!.id, price: 380 }] })
  const flow = { ...key, customerId: Number(round.customerId), storeId: 1, status: 3 }
  addFlow(records, { ...flow, collectionTypeId: 3, received: 380 })
  await press('产品')
  await press('删除')
  expect(lastToast()).toBe(`产品「${first!.productName}」已收款，请先退款`)

  records.collection('addOnSales').remove(sale!.id)
  await press('加挑与收款')
  expect(() => rowOf('挂画')).toThrow()
})

test('what is offered and a colleague has sold while another step was shown stands among the sales alone', async () => {
  const { records, key, products } = await open({
    beyond: ['selectedFilm/getSelectedFilmInfo data(uncharged(*))'],
    prepare: (studio, { products: [first] }) =>
      studio.records.collection('orderProducts').patch(first!.id, { addOnPrice: 380, source: '加挑' }),
  })
  const [{ id: detailId, productName: addProduct }] = products as [(typeof products)[0]]
  const sales = records.collection('addOnSales')
  await press('加挑与收款')
  expect(field('加挑金额').value).toBe('380')
  await press('产品')
  const sold = { ...key, receivables: 380, addProduct, products: [{ detailId, price: 380 }] }
  sales.insert({ ...sales.all()[0]!, id: undefined, ...sold })
  await press('加挑与收款')
  expect([field('加挑金额').value, cellsOf('380.00').应收]).toEqual(['', '380.00'])
})

test('a service that doesn’t tell what is paid has nothing offered by itself, and several of one product cost as much', async () => {
  const { sent, page } = await open({
    prepare({ records }, { key, products }) {
      const lines = records.collection('orderProducts')
      const line = { ...products[0]!, id: undefined, source: '加挑', productPrice: 100 }
      for (const name of ['圣经册', '摆台']) lines.insert({ ...line, productName: name, productNum: 3 })
      const sales = records.collection('addOnSales')
      sales.insert({ ...sales.all()[0]!, id: undefined, ...key, receivables: 900, addProduct: '森林圣经册' })
    },
  })
  await press('加挑与收款')
  expect([field('加挑金额').value, field('加挑产品').value]).toEqual(['', ''])
  await press('圣经册 300.00')
  expect([field('加挑金额').value, field('加挑产品').value]).toEqual(['300', '圣经册'])
  await press('圣经册 300.00')
  await press('关闭')
  expect([page.emitted('close'), sent('addPickOrderTrade')]).toEqual([[[]], []])
})

test('an add-on is owed at once, and one whose answer got lost is not added again', async () => {
  const { row, records, key, answer, cutOff, sent, draft } = await open()
  const { arrears } = row()
  await press('加挑与收款')
  await press('添加加挑记录')
  expect(lastToast()).toBe('请输入加挑金额')
  await sell('380.5', '加选 5 张')
  expect(cellsOf('加选 5 张')).toMatchObject({ 应收: '380.50', 欠款: '380.50', 销售人员: row().selectner })
  expect(dialog()!.querySelector('.fact-strip')!.textContent).toContain((arrears + 380.5).toFixed(2))

  const sales = records.collection('addOnSales')
  const { id: _, ...sale } = sales.where(key)[0]!
  const reconnect = cutOff()
  const undo = answer('addPickOrderTrade', () => {
    sales.insert({ ...sale, addProduct: '摆台', receivables: 0 })
    return Promise.reject(new TypeError('fetch failed'))
  })
  await sell('0', '摆台')
  expect(draft()?.sale).toMatchObject({ receivables: '0', addProduct: '摆台' })
  reconnect()
  undo()
  await press('添加加挑记录')
  expect([sent('addPickOrderTrade').length, sales.where(key).length, draft()?.sale]).toEqual([2, 2, undefined])
})

test('a sale that was there before the list of sales could be read is nobody’s new one', async () => {
  let show!: () => unknown
  const { sent } = await open({
    prepare({ records, refuse }, { key }) {
      const sales = records.collection('addOnSales')
      sales.insert({ ...sales.all()[0]!, id: undefined, ...key, receivables: 360, addProduct: '相框' })
      show = refuse('getPickOrderTrades', '服务正忙')
    },
  })
  await press('加挑与收款')
  show()
  await sell('360', '相框')
  expect(sent('addPickOrderTrade')).toHaveLength(1)
})

test('a sale that a colleague has just added is charged a second time only after a look at it', async () => {
  const { records, key, sent } = await open()
  await press('加挑与收款')
  await sell('360', '相框')
  await type('加挑金额', '360')
  await type('加挑产品', '挂画')
  await press('产品')
  const sales = records.collection('addOnSales')
  sales.insert({ ...sales.where(key)[0]!, id: undefined, addProduct: '挂画' })
  await press('加挑与收款')
  await press('添加加挑记录')
  expect([lastToast(), sent('addPickOrderTrade').length]).toEqual([
    '同事刚添加了同样的加挑记录，本次尚未添加。请核对后再添加',
    1,
  ])
  expect(cellsOf('挂画')).toMatchObject({ 应收: '360.00' })
  await press('添加加挑记录')
  expect(sent('addPickOrderTrade')).toHaveLength(2)
})

test('a sale that was under way when its window died is not offered again by the next', async () => {
  const { records, key, round, customer, hold, draft, close } = await open({ draft: { step: 'addOns' } })
  hold('addPickOrderTrade')
  await sell('380', '摆台')
  const left = draft()
  close()

  const { page } = await openScreen(SettleDialog, { props: { round, customer, draft: left } })
  expect([lastToast(), field('加挑金额').value]).toEqual(['刚才的保存已经生效', ''])
  expect(page.emitted<[SettleDraft]>('update:draft')!.at(-1)![0]).toEqual({ step: 'addOns', changes: {} })
  expect(records.collection('addOnSales').where(key)).toHaveLength(1)
})

test('a sale that is changed after its answer got lost is not added beside it unnoticed', async () => {
  const { records, key, cutOff } = await open({ draft: { step: 'addOns' } })
  const reconnect = cutOff('addPickOrderTrade')
  await sell('380', '摆台')
  reconnect()
  const { id: _, ...other } = records.collection('addOnSales').all()[0]!
  records.collection('addOnSales').insert({ ...other, ...key, receivables: 380, addProduct: '摆台' })
  const selling = sell('300', '摆台')
  await pressInBox('取消')
  await selling
  expect(field('加挑金额').value).toBe('300')
  expect(records.collection('addOnSales').where(key)).toMatchObject([{ receivables: 380 }])
  expect(dialog()!.querySelector('.fact-strip')!.textContent).toContain('380.00')
})

test('the same sale of another round is not taken for one that got lost', async () => {
  const { records, key, cutOff } = await open({ sery: '三次成长记录', draft: { step: 'addOns' } })
  const sales = records.collection('addOnSales')
  const reconnect = cutOff('addPickOrderTrade')
  await sell('380', '摆台')
  reconnect()
  const { id: _, ...other } = sales.all()[0]!
  sales.insert({ ...other, ...key, growNum: 2, receivables: 380, addProduct: '摆台' })
  await press('整个订单')
  await press('添加加挑记录')
  expect(sales.where(key)).toHaveLength(1)
})

test('a customer without a card gets one that is booked on the round', async () => {
  const { records, key, customer, row } = await open()
  const { arrears } = row()
  await press('加挑与收款')
  await press('加挑充值')
  await opens('该手机号没有会员卡')
  await press('充值', dialog())
  expect(lastToast()).toBe('当前会员不存在')
  await type('会员手机号', '13900007777')
  await pressInBox('确定')
  await opens('卡号')
  await choose('支付方式', '现金', dialog())
  await type('充值金额', '1000', dialog())
  await type('实收金额', '800', dialog())
  await press('确定', dialog())
  expect(records.collection('memberCards').all().at(-1)).toMatchObject({ name: customer.name, mobile: '13900007777' })
  expect(records.collection('flows').where(key)).toMatchObject([{ chargeType: '加挑充值', received: 800 }])
  expect(row().arrears).toBe(arrears)
})

test('of several cards only those of this store are offered, and the marked one is recharged', async () => {
  const { records, key, customer } = await open()
  const cards = records.collection('memberCards')
  const [first, second] = cards.where({ storeId: 1 })
  const foreign = cards.where({ storeId: 2 })[0]!
  for (const { id } of [first!, second!, foreign]) cards.patch(id, { mobile: customer.mobile })
  await press('加挑与收款')
  await press('加挑充值')
  await opens(second!.cardNumber)
  expect(dialog()!.textContent).not.toContain(foreign.cardNumber)
  await press(first!.cardNumber, dialog())
  await press('充值', dialog())
  await opens('会员卡充值')
  await choose('支付方式', '现金', dialog())
  await type('充值金额', '500', dialog())
  await type('实收金额', '500', dialog())
  await press('确定', dialog())
  await pressInBox('取消')
  expect(records.collection('flows').where(key)).toMatchObject([{ memberId: first!.id, giveAmount: 0, received: 500 }])
})

test('the end is reported only once it is accepted; it books the look and gives the selector a share', async () => {
  const { page, records, key, row, refuse, sent } = await open({
    draft: { changes: { fineLook: firstSlot, tSorvaneRemarks: '肤色自然' } },
    prepare({ records: studio }, { round: { orderId, customerId } }) {
      offerPlaces(studio, 1, scheduleTypes.lookRefiner)
      addFlow(studio, { orderId, customerId, storeId: 1, status: 3, collectionTypeId: 3, received: 100 })
    },
  })
  await press('保存')
  expect([lastToast(), sent('selectEnd/')]).toEqual(['精修张数不能为空!', []])
  await type('精修张数', '0')
  await type('设计P数', '12')
  const allow = refuse('selectEnd/', '服务正忙')
  await press('保存')
  await press('确定', dialog())
  expect([lastToast(), page.emitted('saved'), localStorage.isChoosePhotosDialog]).toEqual([
    '服务正忙',
    undefined,
    undefined,
  ])

  allow()
  await press('确定', dialog())
  expect(page.emitted('saved')).toEqual([[1]])
  expect(Number(localStorage.isChoosePhotosDialog)).toBeGreaterThan(0)
  expect(row()).toMatchObject({ selectStatus: '1', refinerCount: 0, designerCount: 12, lookRefinerDate: morning[0] })
  expect(records.collection('appointments').where({ ...key, type: appointmentTypes.lookRefiner })).toHaveLength(1)
  expect(records.collection('flows').where(key)[0]!.achievements).toMatchObject([
    { clerkName: row().selectner, achievementAmount: 80 },
  ])
})

test('a full slot refuses the whole form, which stays in the draft until it is given up', async () => {
  const { page, row, draft } = await open({
    draft: { step: 'plan', changes: { fineLook: firstSlot, designLook: firstSlot } },
    prepare({ records }) {
      offerPlaces(records, 1, scheduleTypes.lookRefiner)
      offerPlaces(records, 0, scheduleTypes.lookDesign)
    },
  })
  await type('精修张数', '30')
  expect([lastToast(), row().lookRefinerDate, row().refinerCount]).toEqual(['档期已占用', '', ''])
  expect(draft()?.changes).toEqual({ refinerCount: '30', fineLook: firstSlot, designLook: firstSlot })

  await press('关闭')
  await pressInBox('取消')
  expect(page.emitted('close')).toBeUndefined()
  await press('关闭')
  await pressInBox('确定')
  expect([page.emitted('close'), draft()]).toEqual([[[]], undefined])
})

test('fields save in turn, the end waits for them, and they keep what a colleague has set meanwhile', async () => {
  const { records, key, row, hold, draft } = await open({ draft: { step: 'plan' } })
  const save = hold('saveSelectInfo')
  await type('溶图张数', '2')
  await press('保存')
  expect(button('关闭')).toMatchObject({ disabled: true }) // held by its save, which Esc gives up
  await save()
  expect(lastToast()).toBe('精修张数不能为空!')

  records.collection('rounds').patch(roundOf(records, key)!.id, { designerCount: 18 })
  const release = hold('saveSelectInfo')
  await type('精修张数', '30')
  await type('精修张数', '31')
  await release()
  expect(row()).toMatchObject({ refinerCount: 31, designerCount: 18 })
  expect([field('设计P数').value, draft()?.changes]).toEqual(['18', {}])
})

test('half an appointment holds back the fields and the sheet', async () => {
  const { sent } = await open({ draft: { step: 'plan', changes: { fineLook: noBooking(freeDay) } } })
  await type('溶图张数', '2')
  expect(toasts()).toEqual([])
  await press('产品')
  await press('打单')
  expect([lastToast(), sent(/saveSelectInfo|getConfirmInfo/)]).toEqual(['请选择精修看版预约时间', []])
})

test('a look ends with its slot, which the platform alone tells, and no appointment is cancelled unless that is meant', async () => {
  const changes = { fineLook: noBooking(freeDay), bookingPickUp: morning[0] }
  const { sent, answer } = await open({ draft: { step: 'plan', changes } })
  answer('saveSelectInfo', { code: 1 })
  answer('photograph/appointmentShooting', ({ path }) =>
    Response.json({
      code: 1,
      data: [
        { serviceTime: '10:00', ...(/order\//.test(path) && { serviceStartTime: '10:00', serviceEndTime: '11:30' }) },
      ],
    }),
  )
  await choose('预约时间', '10:00-11:30', dialog()!.querySelector('.booking-field')!)
  const look = { lookRefinerStartDate: `${freeDay} 10:00`, lookRefinerEndDate: `${freeDay} 11:30` }
  expect(sent('saveSelectInfo')).toMatchObject([look])

  for (const [empty, reply, saves] of [
    [() => press('清空日期'), '取消', 1],
    [() => type('预约取件时间', ''), '取消', 1],
    [() => press('清空日期'), '确定', 2],
  ] as const) {
    await empty()
    await pressInBox(reply)
    expect(sent('saveSelectInfo')).toHaveLength(saves)
  }
})

test('a time that goes is cancelled by no other field’s save while the user is asked', async () => {
  const { sent, hold } = await open({ draft: { step: 'plan', changes: { fineLook: firstSlot } } })
  await type('溶图张数', '1')
  const release = hold('getSelectedFilmInfo')
  await type('溶图张数', '2')
  await press('清空日期')
  await release()
  const look = { lookRefinerStartDate: `${freeDay} 09:00` }
  expect(sent('saveSelectInfo')).toMatchObject([look, { ...look, rongCount: 2 }])
  await pressInBox('取消')
  const dayShown = dialog()!.querySelector<HTMLInputElement>('.booking-field input')!.value
  expect([sent('saveSelectInfo').length, dayShown]).toEqual([2, expect.stringContaining(freeDay)])
})

test('what is typed beside a product is on the sheet that is printed at once', async () => {
  const { products, hold, sent } = await open({ beyond: ['selectedFilm/updateProductNote'] })
  const release = hold('updateProductNote')
  const row = rowOf(products[0]!.productName)
  await type('备注', '加', row)
  const remark = row.querySelector<HTMLInputElement>('[aria-label=备注]')!
  remark.value = '加急'
  remark.dispatchEvent(new Event('input', { bubbles: true }))
  await press('打单')
  expect(sent('getConfirmInfo')).toEqual([])
  await release()
  await settled()
  expect([sent('updateProductNote').length, sent('getConfirmInfo').length]).toEqual([2, 1])
})

test('a remark that the service can’t keep holds back no sheet, once the user knows', async () => {
  const { products, sent } = await open()
  await type('备注', '加急', rowOf(products[0]!.productName))
  await press('打单')
  expect(sent('getConfirmInfo')).toEqual([])
  await pressInBox('确定')
  expect(sent('getConfirmInfo')).toHaveLength(1)
})

test('a store without slots books any moment, one without prices shows none, and closing saves', async () => {
  const { page, sent, products } = await open({
    draft: { changes: { fineLook: firstSlot } },
    prepare: ({ records }) =>
      records.collection('storeSettings').patch(settingsOf(records, 1).id, {
        lookRefinerScheduleStatus: 0,
        showProductPrice: 0,
        selectHideOriginalImg: 1,
      }),
  })
  expect(cellsOf(products[0]!.productName)).not.toHaveProperty('售价')
  expect(dialog()!.textContent).not.toContain('照片总数')
  await press('关闭')
  const moment = `${freeDay} 09:00`
  expect(sent('saveSelectInfo')).toMatchObject([{ lookRefinerStartDate: moment, lookRefinerEndDate: moment }])
  expect(page.emitted('close')).toHaveLength(1)
})

test('a free time is booked once its picker has closed, and not at each turn of it', async () => {
  const { sent } = await open({
    draft: { step: 'plan' },
    prepare: ({ records }) =>
      records.collection('storeSettings').patch(settingsOf(records, 1).id, { lookRefinerScheduleStatus: 0 }),
  })
  const input = dialog()!.querySelector<HTMLElement>('.booking-field input')!
  input.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown', code: 'ArrowDown', bubbles: true }))
  await settled()
  const panel = document.getElementById(input.getAttribute('aria-controls')!)!
  for (const place of [20, 21]) await click(panel.querySelectorAll('td.available')[place])
  expect(sent('saveSelectInfo')).toEqual([])
  await press('确定', panel)
  expect(sent('saveSelectInfo')).toHaveLength(1)
})

test.each([
  ['是', 1],
  ['否', Infinity],
])('a change of package with %s brings its price and further rounds', async (answer, removed) => {
  const { records, sent, answer: reply } = openStudio({ as: '前台' })
  const { key, products, photos, round } = addRunningSelection(records)
  records.collection('photos').patch(photos[9]!.id, { detailIds: [products[1]!.id] })
  const bought = records.collection('orderProducts').insert({ ...products[0]!, id: undefined, source: '加挑' })
  const wanted = records.collection('packages').where({ storeId: 1, seryName: '三次成长记录' })[0]!
  const { state } = await openState(() => usePackageChange(round))
  await state.confirm()
  expect(lastToast()).toBe('请选择要转成的套系')

  const mend = reply('getSeryById', { code: 1, data: { seryPrice: 1999 } })
  state.path.value = [wanted.seryTypeIds[0]!, wanted.id]
  await settled()
  await state.confirm()
  expect(lastToast()).toContain('没有读到新套系')
  mend()
  state.path.value = null
  await settled()
  state.path.value = [wanted.seryTypeIds[0]!, wanted.id]
  await settled()
  void state.strikeOld(state.oldGroups.value[0]!.lines[0]!)
  await settled()
  await pressInBox('确定')
  for (const line of state.newGroups.value[0]!.lines) state.strikeNew(line)
  expect(state.newGroups.value.map(({ title }) => title)).toEqual(['第一次', '第二次'])
  const confirmed = state.confirm()
  await settled()
  await pressInBox(answer)
  const lost = answer === '是' ? `${products[0]!.productName}的3张` : `、${products[1]!.productName}的4张`
  expect(question()).toContain(`${lost}照片会一并移出，不能恢复。是否继续?`)
  await pressInBox('确定')
  expect(await confirmed).toBe(true)
  void state.confirm()
  await settled()
  await pressInBox(answer)
  expect([lastToast(), sent('updateSeryProducts').length]).toEqual(['该订单已经是此套系', 1])

  expect(sent('updateSeryProducts')[0]!.orderGrowProducts).toMatchObject([{ growNum: 2 }, { growNum: 3 }])
  const lines = records.collection('orderProducts')
  expect(lines.where(key)).toEqual([...products.slice(removed), bought])
  expect(lines.where({ ...key, growNum: 3 })).toHaveLength(wanted.shootings[2]!.products.length)
  expect(balanceOf(records, key.orderId, 1).total.due).toBe(
    Number(wanted.seryPrice) - records.collection('orders').find(key.orderId)!.discountAmount,
  )
})
