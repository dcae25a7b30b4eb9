import { read, utils, write } from '@e965/xlsx'
import { expect, test, vi } from 'vitest'
import { crmApi } from '@/common/apis'
import { customersNow, withStatus, type StandingCustomer } from '@test/customers'
import {
  cellsOf,
  choose,
  click,
  dialog,
  field,
  optionsOf,
  press,
  pressInBox,
  rowOf,
  settled,
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio, type Role } from '@test/screen'
import { customerScreens } from '../routes'
import { importCustomers } from './actions/actions.api'
import { blankQuery, exportCustomers, loadCustomers, type CustomerQuery } from './customerList.api'

const path = '/clientResourceManage'

async function openList(query = '', as: Role = '店长') {
  const screen = await openScreen(customerScreens, { route: path + query, as })
  const customers = screen.records.collection('customers')
  const inTab = (firstStatusCode: 'FOLLOW' | 'ALLOT' | 'AUDIT' | 'ORDER') =>
    customersNow(screen.records).filter(
      (customer) => customer.storeId === 1 && !customer.seasTime && customer.firstStatusCode === firstStatusCode,
    )
  return { ...screen, customers, inTab, lastSearch: () => screen.sent('customer/list').at(-1) }
}

const tab = (name: string) =>
  [...document.querySelectorAll('[role=tab]')].find((one) => one.textContent!.includes(name))!
const opened = (text: string) => vi.waitFor(() => expect(dialog()?.textContent).toContain(text), 10_000).then(settled)
async function find(text: string) {
  await type('姓名、电话、微信', text)
  await press('查询')
}

test('it begins with one’s own customers of today; another tab keeps the search and drops sort and ticks', async () => {
  const { user, lastSearch, sent, inTab } = await openList()
  const sort = [{ property: 'createTime', direction: 'desc' }]
  expect(sent('customer/list')).toMatchObject([{ firstStatusCode: 'FOLLOW', clerkIdList: [user.clerkId], sort }])
  await tick(inTab('FOLLOW')[0]!.mobile)
  await click(tab('待分配'))
  expect(lastSearch()).toMatchObject({ firstStatusCode: 'ALLOT', clerkIdList: [user.clerkId], sort: [] })
  await press('分配')
  expect(toasts()).toContain('先选择分配对象')

  await press('重置')
  expect(lastSearch()).toMatchObject({ firstStatusCode: 'ALLOT', clerkIdList: [], allotType: 2 })
  expect(tab('待审核').textContent).toContain(String(inTab('AUDIT').length))

  await press('更多条件')
  await type('最小金额', '10')
  await type('最大金额', '9')
  await press('查询')
  expect(toasts()).toContain('最小金额不能大于最大金额')
  await click(tab('全部'))
  expect([lastSearch()?.minMoney, tab('待分配').getAttribute('aria-selected')]).toEqual([undefined, 'true'])
})

test.each([
  ['tells no staff', { code: 1, data: {} }],
  ['is refused', { code: 0, msg: '暂无权限', data: null }],
  ['names others', { code: 1, data: { organizationList: [{ id: 1e6, name: '别人' }] } }],
])('one’s own customers, with whom it begins, can be given up where the search %s', async (_, reply) => {
  const studio = openStudio({ as: '店长' })
  studio.answer('customer/searchParams', reply)
  const { user, lastSearch } = await openList()
  const own = [...document.querySelectorAll('.el-cascader .el-tag')].find(
    ({ textContent }) => textContent === user.clerkName,
  )
  await click(own!.querySelector('.el-tag__close'))
  await press('查询')
  expect(lastSearch()?.clerkIdList).toEqual([])
})

test('the tabs tell no numbers of another search', async () => {
  const { cutOff } = await openList()
  const number = () => tab('待分配').querySelector<HTMLElement>('.count')!
  expect([number().textContent, number().style.visibility]).toEqual([expect.stringMatching(/^\d+$/), ''])
  cutOff('customer/tab/count')
  await find('138')
  await vi.waitFor(() => expect(number().style.visibility).toBe('hidden'))
})

test('no sum and no file tells of more customers than the list without saying so', async () => {
  const { sent } = await openList()
  await press('重置') // which narrows to a stage
  expect(sent('customer/count')).toHaveLength(1)
  expect(document.body.textContent).toContain('当前条件下无法统计金额')
  await press('更多条件')
  await choose('年份', '2024年')
  await press('查询')
  await press('导出')
  await pressInBox('取消')
  expect(sent('customer/export')).toEqual([])
})

test.each([
  ['customers whose stage nobody tells are given to the staff of the first one', '查询', {}],
  ['whoever has come back to the first stage is given to its staff', '重置', { clerkName: '林悦' }],
])('%s', async (_, button, told) => {
  const { sent, answer, inTab } = await openList('?customerId=FOLLOW')
  const [first] = inTab('FOLLOW')
  answer('customer/list', {
    code: 1,
    data: { content: [{ customerId: first!.id, mobile: '13800000000', ...told }], totalElements: 1 },
  })
  await press(button)
  await tick('13800000000')
  await press('分配')
  await opened('分配员工--待跟进')
  await choose('邀约人员', (await optionsOf('邀约人员'))[0]!)
  await press('确定')
  expect(sent('customer/allot')).toMatchObject([{ customerIdList: [first!.id], allotType: '2' }])
})

test('a link shows all whom the home page counted, or opens its customer', async () => {
  const { inTab, go } = await openList('?customerId=AUDIT')
  for (const { mobile } of inTab('AUDIT')) expect(cellsOf(mobile).状态).toBe('待审核')
  const ordered = inTab('ORDER')[0]!
  await go(`${path}?customerId=${ordered.id}&time=1`)
  await opened(ordered.name)
})

test('a search from the panel that the list holds back opens nobody else', async () => {
  const { inTab } = await openList('?customerId=AUDIT')
  const [first, second] = [...document.querySelectorAll('.grid-row')].map((row) =>
    inTab('AUDIT').find(({ mobile }) => row.textContent!.includes(mobile)),
  )
  await type('开始日期', '年后')
  rowOf(second!.mobile)
    .querySelector('td:nth-child(2)')!
    .dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  await opened(second!.name)
  await type('姓名 / 电话 / 微信', first!.name, dialog())
  field('姓名 / 电话 / 微信', dialog()).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await settled()
  expect(dialog()!.querySelector('.customer')!.textContent).toContain(second!.name)
})

test('whoever may only be looked at stays so when the list shows others, and when a link opens them', async () => {
  const { records } = openStudio()
  await crmApi.post('/setup/save', { isMobileHidden: 1 })
  records.collection('clerks').patch(1, { isRead: 0 })
  const { inTab, go } = await openList('?customerId=FOLLOW')
  const [{ id, name }] = inTab('FOLLOW') as [StandingCustomer]
  const buttons = () => [...dialog()!.querySelectorAll('footer button')].map((button) => button.textContent!.trim())

  rowOf(name)
    .querySelector('td:nth-child(2)')!
    .dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  await opened('客资详情')
  expect(buttons()).toEqual([])
  await type('姓名 / 电话 / 微信', '没有这个人', dialog())
  field('姓名 / 电话 / 微信', dialog()).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await settled()
  expect([dialog()!.textContent!.includes(name), buttons()]).toEqual([true, []])

  await go('/elsewhere')
  await go(`${path}?customerId=${id}&time=1`)
  await opened(name)
  expect(buttons()).toEqual([])
})

test.each<[what: string, fail: 'refuse' | 'cutOff', shown: string]>([
  ['only looked at where the list is refused', 'refuse', '客资详情'],
  ['opened again where no answer comes', 'cutOff', '重试'],
])('a customer of whom nobody knows whether they are locked is %s', async (_, fail, shown) => {
  const screen = await openList('?customerId=AUDIT')
  const { id, name } = screen.inTab('FOLLOW')[0]!
  if (fail === 'refuse') screen.refuse('customer/list', '暂无权限')
  else screen.cutOff('customer/list')
  await screen.go(`${path}?customerId=${id}&time=1`)
  await (fail === 'refuse' ? opened(name) : settled())
  expect([dialog()?.textContent, toasts()].flat().join()).toContain(shown)
  expect([...(dialog()?.querySelectorAll('footer button') ?? [])]).toEqual([])
})

test('ticks last over searches for a merge, and only those in sight are allotted; a refusal keeps the dialog', async () => {
  const { inTab, customers, records, refuse } = await openList('?customerId=ALLOT')
  const [outOfSight, inSight] = inTab('ALLOT')
  for (const { mobile } of [outOfSight!, inSight!]) {
    await find(mobile)
    await tick(mobile)
  }
  expect(document.body.textContent).toMatch(/已选 1.*不在本页 1/)
  await press('分配')
  await opened('分配员工--待分配')
  await press('确定')
  expect(toasts()).toContain('请选择员工')
  const inviter = records.collection('clerks').find(2)!
  await choose('邀约人员', inviter.name)
  const accept = refuse('customer/allot', '现在不能分配')
  await press('确定')
  accept()
  await press('确定')
  expect(toasts()).toContain('分配成功')
  const statusOf = ({ id }: { id: number }) => withStatus(records, customers.find(id)!)
  expect(statusOf(inSight!)).toMatchObject({ firstStatusCode: 'FOLLOW', netSalesId: inviter.id })
  expect(statusOf(outOfSight!)).toMatchObject({ firstStatusCode: 'ALLOT' })
  const told = records.collection('reminders').where({ customerId: inSight!.id, clerkId: 2, remindType: '1' })
  expect(told).toHaveLength(1)
  expect(document.body.textContent).not.toContain('不在本页')
})

test('whoever waits is allotted to the staff of their stage; where no row tells it, the user does, and the ticks stay', async () => {
  const { inTab, customers, answer } = await openList('?customerId=ALLOT')
  const { id, mobile } = inTab('ALLOT')[0]!
  customers.patch(id, { stage: 3, netSalesId: 2, clerkId: 0 })
  await find(mobile)
  await tick(mobile)
  await press('分配')
  await opened('门市人员')
  await press('取消')

  const row = { customerId: id, mobile, netSalesName: '林悦', secondStatusName: '待分配' }
  answer('customer/list', { code: 1, data: { content: [row], totalElements: 1 } })
  await press('查询')
  await press('分配')
  expect(toasts().at(-1)).toBe('请先选择分配类型')
  await press('待分配门市')
  await press('分配')
  await opened('分配员工--待分配')
  expect(field('门市人员')).toBeTruthy()
})

test.each([
  { isComplete: false, storeId: 1 },
  { isComplete: true, storeId: 2 },
])('an ordered customer is transferred to another store’s salesman: %j', async ({ isComplete, storeId }) => {
  const { inTab, customers, records, sent } = await openList('?customerId=FOLLOW')
  const { id, mobile } = inTab('ORDER')[0]!
  await click(tab('已订单'))
  await find(mobile)
  await tick(mobile)
  await press('转移')
  await opened('转移至员工--已订单')
  await choose('门店', records.collection('stores').find(2)!.name)
  await choose('门市人员', (await optionsOf('门市人员'))[0]!)
  if (isComplete) await press('是，归对方门店')
  await press('确定')
  expect(sent('orderedTransfer')).toMatchObject([{ customerIdList: [id], storeId: 2, allotType: '3' }])
  const { clerkId, channelId, ...customer } = withStatus(records, customers.find(id)!)
  expect(customer).toMatchObject({ storeId, firstStatusCode: 'ORDER' })
  expect(records.collection('clerks').find(clerkId)!.storeId).toBe(2)
  expect(records.collection('channels').find(channelId)!.storeId).toBe(storeId)
})

test('into the high seas, and out again by whoever is first', async () => {
  const { inTab, customers, user } = await openList('?customerId=FOLLOW')
  const { id, mobile } = inTab('FOLLOW')[1]!
  await find(mobile)
  await tick(mobile)
  await press('移入公海')
  expect(() => rowOf(mobile)).toThrow()
  await press('公海')
  await opened(mobile)
  await tick(mobile)
  await press('捞取')
  expect(customers.find(id)).toMatchObject({ seasTime: '', netSalesId: user.clerkId })
})

test('a merge fills what the main record lacks, and all that named the other follows; a buyer is not deleted', async () => {
  const { inTab, customers, records } = await openList('?customerId=FOLLOW')
  const [card] = records.collection('memberCards').all()
  const buyer = customers.patch(inTab('ORDER')[0]!.id, { name: '同一人' })!
  records.collection('memberCards').patch(card!.id, { customerId: buyer.id })
  const fresh = { name: '同一人', mobile: '', wechatNumber: 'same_one', budget: 0, createTime: '2999-01-01 10:00:00' }
  const double = customers.patch(inTab('FOLLOW')[0]!.id, fresh)!
  const tags = records.collection('customerTags')
  for (const customerId of [buyer.id, double.id]) tags.upsert({ customerId, labelId: 3 }, {})
  const orders = records.collection('orders').where({ customerId: buyer.id })

  await click(tab('全部'))
  await find('同一人')
  await tick(buyer.mobile, 'same_one')
  await press('删除')
  await pressInBox('确定') // there are orders
  expect(toasts().at(-1)).toContain('不能删除')
  expect(customers.find(double.id)).toBeDefined()

  await press('合并')
  await opened(buyer.customerNumber)
  await press('合并', dialog())
  expect(toasts()).toContain('合并成功')
  expect(customers.find(buyer.id)).toBeUndefined()
  expect(withStatus(records, customers.find(double.id)!)).toMatchObject({
    mobile: buyer.mobile,
    wechatNumber: 'same_one',
    firstStatusCode: 'ORDER',
  })
  for (const kind of ['orders', 'flows', 'memberCards', 'followUps', 'customerTags', 'reminders'] as const) {
    expect(records.collection(kind).where({ customerId: buyer.id })).toEqual([])
  }
  expect(records.collection('orders').where({ customerId: double.id })).toHaveLength(orders.length)
  expect(tags.where({ customerId: double.id, labelId: 3 })).toHaveLength(1)
})

test.each<[Partial<CustomerQuery>, boolean]>([
  [{ keyWords: '小唯一' }, true],
  [{ dateType: '11', startDate: '2011-3-5', endDate: '2011-3-5' }, true],
  [{ dateType: '1', startDate: '2011-3-5', endDate: '2011-3-5' }, false],
  [{ monthType: '3', month: '01,03', year: '2011' }, true],
  [{ monthType: '3', month: '04', year: '2011' }, false],
  [{ minMoney: '77777', maxMoney: '77777' }, true],
  [{ minMoney: '77777.01' }, false],
  [{ minMoney: '77777', salesIdList: [9] }, true],
  [{ minMoney: '77777', netSalesIdList: [9] }, false],
  [{ minMoney: '77777', secondStatusCodeList: ['INVITING'] }, true],
  [{ minMoney: '77777', firstStatusCode: 'ORDER' }, false],
])('the search %j finds the one customer: %s', async (query, isFound) => {
  const customers = openStudio().records.collection('customers')
  const baby = { ...customers.find(1)!.customerBabyList[0]!, babyName: '小唯一', babyBirthday: '2011-03-05' }
  customers.patch(1, { customerBabyList: [baby], budget: 77777, clerkId: 9 })
  const result = await loadCustomers({ ...blankQuery(), ...query, pageNumber: 1, pageSize: 10 })
  expect(result.ok && result.data.content.map(({ customerId }) => customerId)).toEqual(isFound ? [1] : [])
})

test('an import takes the sound rows and names the others; the export holds them', async () => {
  openStudio({ beyond: ['customer/import data(successNum failList(*))'] })
  const sheet = utils.aoa_to_sheet([
    ['客户姓名', '电话', '客户渠道（必填）', '婚期'],
    ['导入甲', 13600001111, '美团', '2031/5/20'],
    [],
    ['导入乙', '13600001111', '美团'],
    ['导入丙', '136', '美团'],
    ['导入丁', '13600002222', '美团', '2031-02-30'],
  ])
  const file = write(utils.book_new(sheet, 'Sheet1'), { type: 'array', bookType: 'xls' }) as ArrayBuffer
  expect(await importCustomers(new File([file], '客资.xls'))).toMatchObject({
    data: { successNum: 1, failNum: 3, failList: [{ rowNum: 4 }, { rowNum: 5 }, { rowNum: 6 }] },
  })
  expect(await importCustomers(new File(['随便写写'], '客资.xls'))).toMatchObject({ ok: false })

  const exported = await exportCustomers({ ...blankQuery(), firstStatusCode: 'ALL', keyWords: '导入' })
  const book = read(exported.ok && (await exported.data.arrayBuffer()))
  expect(utils.sheet_to_json(book.Sheets.Sheet1!)).toMatchObject([
    { 客户姓名: '导入甲', 电话: '13600001111', 婚期: '2031-05-20' },
  ])
})

async function upload(file: File) {
  const input = dialog()!.querySelector<HTMLInputElement>('input[type=file]')!
  Object.defineProperty(input, 'files', { value: [file], configurable: true })
  input.dispatchEvent(new Event('change'))
  await settled()
}

test('an import without an answer isn’t told as a failure, and the same file goes out again only when the user wants it', async () => {
  const { loseAnswer, sent, customers, lastSearch } = await openList()
  const sheet = utils.aoa_to_sheet([
    ['客户姓名', '电话', '客户渠道（必填）'],
    ['导入甲', '13600001111', '美团'],
  ])
  const file = new File([write(utils.book_new(sheet), { type: 'array' }) as ArrayBuffer], '客资.xlsx')
  await press('导入')
  await opened('点击选择文件')
  const before = lastSearch()
  loseAnswer('customer/import')
  await upload(file)
  expect(toasts().at(-1)).toContain('可能已经保存')
  expect(lastSearch()).not.toBe(before)
  await upload(file)
  await pressInBox('取消')
  expect(sent('customer/import')).toHaveLength(1)
  expect(customers.where({ mobile: '13600001111' })).toHaveLength(1)
})

test('an import that is answered without a summary has succeeded', async () => {
  const { answer } = await openList()
  await press('导入')
  await opened('点击选择文件')
  answer('customer/import', { code: 1, data: null })
  await upload(new File(['客资'], '客资.xlsx'))
  expect([toasts().at(-1), dialog()]).toEqual(['上传成功', undefined])
})

test('only those are deleted whom the user was asked about, and one who is gone by now holds up nobody', async () => {
  const { inTab, customers, go, sent, answer } = await openList('?customerId=FOLLOW')
  const [outOfSight, inSight] = inTab('FOLLOW')
  for (const { mobile } of [outOfSight!, inSight!]) {
    await find(mobile)
    await tick(mobile)
  }
  answer(/customer.detail/, { code: 1, data: null })
  await press('删除')
  customers.patch(outOfSight!.id, { name: inSight!.mobile })
  await go('/elsewhere')
  await go(path)
  await pressInBox('确定')
  expect(sent('customer/delete')).toEqual([{ customerIdList: [inSight!.id] }])
})

test('a merge with somebody who is gone by now says so', async () => {
  const { inTab, sent, answer } = await openList('?customerId=FOLLOW')
  const [first, second] = inTab('FOLLOW')
  for (const { mobile } of [first!, second!]) {
    await find(mobile)
    await tick(mobile)
  }
  await press('合并')
  await opened(first!.customerNumber)
  answer(`customer/detail/${first!.id}`, { code: 1, data: null })
  await press('合并', dialog())
  expect([toasts().at(-1), sent('merge/save')]).toEqual(['该内容不存在或已删除', []])
})

test('who gives a merge up that got no answer sees what has become of it', async () => {
  const { inTab, customers, loseAnswer } = await openList('?customerId=FOLLOW')
  const both = inTab('FOLLOW').slice(0, 2)
  for (const { id } of both) customers.patch(id, { name: '同一人' })
  await find('同一人')
  await tick(...both.map(({ mobile }) => mobile))
  await press('合并')
  await opened(both[0]!.customerNumber)
  loseAnswer('merge/save')
  await press('合并', dialog())
  await press('取消', dialog())
  const gone = both.find(({ id }) => !customers.find(id))!
  expect(() => rowOf(gone.mobile)).toThrow()
})

test('a wedding day that is corrected in a merge is one of the calendar that stands beside it', async () => {
  const { inTab, sent, customers } = await openList('?customerId=FOLLOW')
  const lunar = { marryDate: '2027-04-15', marryDateLunar: 1, marryIsLeapMonth: 1 }
  const both = inTab('FOLLOW').slice(0, 2)
  for (const { id, mobile } of both) {
    customers.patch(id, lunar)
    await find(mobile)
    await tick(mobile)
  }
  await press('合并')
  await opened(both[0]!.customerNumber)
  await choose('历法', '阳历', dialog())
  await type('选择婚期', '2027-05-20', dialog())
  await press('合并', dialog())
  expect(sent('merge/save')).toMatchObject([{ marryDate: '2027-05-20', marryDateLunar: '0', marryIsLeapMonth: '0' }])
})
