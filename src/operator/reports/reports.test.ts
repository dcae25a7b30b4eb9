import { expect, test } from 'vitest'
import {
  cellsOf,
  chooseFiles,
  click,
  dialog,
  field,
  formErrors,
  opens,
  press,
  pressInBox,
  rowOf,
  settled,
  toasts,
  type,
} from '@test/page'
import { encodePictures } from '@test/pictures'
import { openScreen, openStudio } from '@test/screen'
import { operatorScreens } from '../routes'

const as = '平台运营'
const open = (route: string) => openScreen(operatorScreens, { as, route })
const headings = () => [...document.querySelectorAll('thead th')].flatMap(({ textContent }) => textContent.trim() || [])
const sortBy = (title: string) =>
  click(
    [...document.querySelectorAll('thead th')]
      .find(({ textContent }) => textContent.trim() === title)!
      .querySelector('button, [role=button]'),
  )
const tiles = () =>
  Object.fromEntries(
    [...document.querySelectorAll('.summary-tiles dl > div')].map((tile) => [
      tile.querySelector('dt')!.textContent,
      tile.querySelector('dd')!.textContent.trim(),
    ]),
  )
async function leave(label: string) {
  field(label).focus()
  field(label).blur()
  await settled()
}
const usual = { pageNumber: 1, pageSize: 10 }
const franchise = '小鹿儿童摄影徐汇店'

test('the report of services is asked for by period, person and keyword, and sorted by the service', async () => {
  const { sent, records } = await open('/storeServiceReport')
  expect(sent('findServiceReport')).toEqual([{ ...usual, clerkId: [] }])
  expect(tiles()).toMatchObject({ 门店数量: '43' })
  await press('今天')
  const [person] = records.collection('clerks').where({ departmentId: 11 })
  await press(person!.name)
  expect(sent('findServiceReport').at(-1)).toEqual({ ...usual, timeQuantum: '1', clerkId: [person!.id] })
  expect(cellsOf('晨光儿童摄影湖滨店').负责人).toBe(person!.name)

  await sortBy('总业绩（元）')
  expect(sent('findServiceReport').at(-1)!.orderBy).toMatch(/^turnoverTotal (asc|desc)$/)
  await sortBy('总业绩（元）')
  await sortBy('总业绩（元）')
  expect(sent('findServiceReport').at(-1)).not.toHaveProperty('orderBy')

  await type('关键字搜索', '没有这家店')
  await press('查询')
  expect(() => rowOf('晨光')).toThrow()
  await press('重置')
  expect(sent('findServiceReport').at(-1)).toEqual({ ...usual, timeQuantum: '1', clerkId: [person!.id] })
})

test('another sales department lists its own people, and no longer filters by the others', async () => {
  const { sent, records } = await open('/saleAnalysis')
  const idsIn = (name: string) => {
    const { id: departmentId } = records.collection('departments').where({ departmentName: name })[0]!
    const people = records.collection('clerks').where({ departmentId })
    return people.map(({ id }) => id)
  }
  await press('庄敏')
  expect(sent('saleReport').at(-1)!.clerkId).toHaveLength(1)
  await press('销售二部')
  expect(document.querySelector('[aria-label=负责人]')!.textContent).not.toContain('庄敏')
  expect(sent('saleReport').at(-1)!.clerkId).toEqual(idsIn('销售二部'))
  for (const id of idsIn('销售三部')) records.collection('clerks').patch(id, { departmentId: 11 })
  await press('销售三部')
  expect(tiles()).toMatchObject({ 客户数量: '0' })
  await press('全部', document.querySelector('[aria-label="所属部门"]')!)
  expect(sent('saleReport').at(-1)).toEqual({ ...usual, clerkId: [] })
  expect(tiles()).toMatchObject({ 客户数量: '43', 今日新增: expect.stringMatching(/^2\s+100%/) })
})

test('a contact with a store begins afresh each time; its labels are kept as they are changed', async () => {
  openStudio({ as, keepsKeys: true })
  const { sent, records, refuse, loseAnswer } = await open('/saleAnalysis')
  const { id: storeId } = records.collection('stores').where({ name: franchise })[0]!
  records.collection('storeLabels').removeWhere({ storeId })
  const before = records.collection('storeVisits').where({ storeId }).length
  await press('跟进', rowOf(franchise))
  await opens('备注可选标签')
  await press('微信', dialog())
  await type('备注内容', '下周签约', dialog())

  await press('新增标签')
  await leave('新标签')
  expect(sent('dict/add')).toEqual([])
  await press('新增标签')
  await type('新标签', '重点客户')
  await leave('新标签')
  expect(toasts().at(-1)).toContain('已存在')
  await type('新标签', '年度会员')
  await leave('新标签')
  await press('年度会员', dialog())
  expect(records.collection('storeLabels').where({ storeId })).toMatchObject([{ labelValue: '年度会员' }])

  const allow = refuse('addStoreReturn', '服务繁忙')
  await press('确定', dialog())
  expect(dialog()).toBeDefined()
  allow()
  loseAnswer('addStoreReturn')
  await press('确定', dialog())
  const visits = records.collection('storeVisits').where({ storeId })
  expect(visits).toHaveLength(before + 1)
  expect(visits.at(-1)).toMatchObject({ remark: '下周签约' })
  expect(sent('addStoreReturn').at(-1)!.storeLabelList).toMatchObject([{ labelValue: '年度会员' }])

  await press('跟进', rowOf('云上婚纱摄影浦东店'))
  await opens('备注可选标签')
  expect(field('备注内容').value).toBe('')
  expect(dialog()!.querySelector('[aria-pressed=true]')!.textContent).toContain('电话')
})

test('each product has its columns and sums; the sums change with the rows', async () => {
  const { sent, hold } = await open('/operatorMore')
  expect(tiles()).toMatchObject({
    活跃门店数: expect.stringMatching(/^\d+$/),
    成交金额: expect.stringMatching(/\.\d\d$/),
  })
  const release = hold('findServiceMarketReport')
  await press('营销活动')
  expect(tiles()).toHaveProperty('成交金额')
  await release()
  await settled()
  expect(Object.keys(tiles())).toEqual(['活动访问量', '分享次数', '付款金额'])
  expect(headings()).toEqual(['门店名称', '活动访问量', '分享次数', '报名人数', '付款金额'])
  expect(sent('findServiceMarketReport')).toEqual([usual])
})

test.each([
  ['/operatorMore', 'findServiceErpReport', '.summary-tiles dd'],
  ['/serverReportMore', 'findServicePerformanceReport', '.list-figure b'],
  ['/saleAnalysisDetail?id=1&name=湖滨店', 'findAppData', '.list-figure b'],
])('%s shows no sum that nobody tells', async (route, report, sums) => {
  openStudio({ as }).answer(report, { code: 1, data: { content: [], total: 0 } })
  await open(route)
  const shown = [...document.querySelectorAll(sums)].map(({ textContent }) => textContent.trim())
  expect(new Set(shown)).toEqual(new Set(['']))
})

test('a product is sorted only by what it has', async () => {
  const { sent } = await open('/serverReportMore')
  await press('产品报表')
  await sortBy('员工数量')
  const orderBy = expect.stringMatching(/^clerkCount /)
  await press('Vessamoor')
  expect(sent('findServiceUniversityReport')).toEqual([{ ...usual, orderBy }])
  await press('营销活动')
  expect(sent('findServiceMarketReport')).toEqual([usual])
})

test('both reports stay as they were left, and are exported as they are shown; later they tell the newest', async () => {
  const { sent, router, refuse, go } = await open('/serverReportMore')
  await press('近七天')
  await press('产品报表')
  await press('Sorvane影楼')
  await press('业绩报表')
  expect(sent('findServicePerformanceReport')).toHaveLength(2)
  expect(document.querySelector('[aria-pressed=true]')!.textContent).toContain('近七天')
  refuse('findServicePerformanceReport/download', '导出任务过多')
  await press('导出')
  expect(toasts()).toContain('导出任务过多')
  expect(sent('download').at(-1)).toEqual({ pageNumber: 1, pageSize: 300_000, timeQuantum: '7' })
  await press('产品报表')
  await press('导出')
  expect(document.querySelector('iframe')!.src).toMatch(/\/sorvane\/file\/download\/\w+\.xlsx\/.+\.xlsx$/)
  await press('业绩报表')
  await press('详情', rowOf('晨光婚纱摄影城西店'))
  expect(router.currentRoute.value.fullPath).toBe('/financialStatement?id=2')
  const loads = () => ['findServicePerformanceReport', 'findServiceStudioReport'].map((report) => sent(report).length)
  const before = loads()
  await go('/serverReportMore')
  expect(loads()).toEqual(before.map((count) => count + 1))
})

test('a store’s data follow the links to them; a source keeps the period', async () => {
  openStudio({ as, beyond: ['dataReport/findAppData data(content(isDel))'] })
  const { sent, go, user } = await open('/saleAnalysisDetail?id=1&name=湖滨店')
  expect(headings()).toContain('累计分享数')
  await press('近十五天')
  await press('Vessamoor')
  expect(sent('findUniversityData')).toEqual([{ ...usual, storeId: 1, timeQuantum: '15' }])
  expect(headings()).toContain('观看总时长')
  await press('Sorvane影楼')
  await press('全部')
  await press('删除', rowOf('林晓棠'))
  await pressInBox('确定')
  // what they did stays with the store
  expect(cellsOf('林晓棠')).toMatchObject({ 角色: '已离职', 操作: '' })
  await go('/home')
  await go(`/saleAnalysisDetail?id=${user.storeId}`)
  expect(cellsOf(user.clerkName).操作).not.toContain('删除')
  await go('/saleAnalysisDetail?id=2&name=城西店')
  expect(document.querySelector('h2')!.textContent).toBe('城西店')
  expect(sent('findAppData').at(-1)).toEqual({ ...usual, storeId: 2 })
})

test('somebody is added to a store with a picture of their code, edited without a new password, and deleted', async () => {
  encodePictures()
  const { records, sent } = await open('/saleAnalysisDetail?id=3&name=滨江店')
  const picture = new File(['code'], 'code.png', { type: 'image/png' })
  await press('添加店员')
  await opens('客服码')
  expect(field('姓名', dialog()).maxLength).toBe(4)
  await type('姓名', '苏晓', dialog())
  await type('手机号', '13700000003', dialog())
  for (const label of ['密码', '确认密码']) await type(label, 'first2026', dialog())
  await chooseFiles('头像', picture)
  await press('确定', dialog())
  await expect.poll(formErrors).toEqual(['请上传图片'])
  await chooseFiles('客服码', picture)
  await press('确定', dialog())
  const added = records.collection('clerks').where({ account: '13700000003' })[0]!
  expect(added).toMatchObject({ storeId: 3, roleIds: [], clerkQrCode: expect.stringContaining('/stored/') })

  await press('编辑', rowOf('苏晓'))
  await opens('客服码')
  await type('姓名', '苏小晓', dialog())
  await press('确定', dialog())
  expect(records.collection('clerks').find(added.id)).toEqual({ ...added, name: '苏小晓' })
  expect(sent('dictClerk').at(-1)).not.toHaveProperty('departmentIds')
  await press('删除', rowOf('苏小晓'))
  await pressInBox('确定')
  expect(() => rowOf('苏小晓')).toThrow()
})

test('a report of services that comes without its rows is a refusal, and the table stays', async () => {
  const { answer } = await open('/storeServiceReport')
  answer('findServiceReport', { code: 1, msg: '统计服务繁忙', data: {} })
  await press('今天')
  expect(toasts()).toContain('统计服务繁忙')
  expect(cellsOf('晨光儿童摄影湖滨店').负责人).toBeTruthy()

  // not every service sends an empty list
  answer('findServiceReport', { code: 1, msg: '成功', data: { storeTotal: 0 } })
  await press('近七天')
  expect(toasts()).not.toContain('成功')
  expect(() => rowOf('晨光')).toThrow()
})
