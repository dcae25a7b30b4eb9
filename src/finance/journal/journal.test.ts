import { expect, test } from 'vitest'
import { today } from '@/core/helpers/dates'
import { storedRights } from '@/core/session'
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
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen, openState } from '@test/screen'
import { settled } from '@test/settled'
import { openStudio } from '@test/studio'
import { financeScreens } from '../routes'
import { useJournalAudit } from './audit/useJournalAudit'

const own = 1
const textOf = (part: string) => document.querySelector(part)!.textContent
const open = (route: string) => openScreen(financeScreens, { route })
const buttonsOf = (row: string) =>
  [...rowOf(row).querySelectorAll('.el-button')].map(({ textContent }) => textContent.trim())

/** Two of today's flows that nobody has audited, by their order numbers. */
function unaudited({ records }: Pick<ReturnType<typeof openStudio>, 'records'>) {
  const { collection } = records
  const flows = collection('flows').where({ storeId: own, auditStatus: 0 })
  const ofToday = flows.filter(({ orderId, paymentTime }) => orderId && paymentTime.startsWith(today()))
  return ofToday.slice(0, 2).map((flow) => ({ ...flow, orderNum: collection('orders').find(flow.orderId)!.orderNum }))
}

test('the audit page begins as the store has set it; rows, sums and methods answer one query', async () => {
  const studio = openStudio()
  studio.records.collection('storeSettings').patch(own, { defaultAuditStatus: 1 })
  const { sent } = await open('/dailyfinance')
  expect(sent('flowReport/list')).toEqual([
    expect.objectContaining({
      beginTime: `${today()} 00:00:00`,
      auditStatuss: [1],
      storeGroupIds: [own],
      pageSize: 20,
    }),
  ])

  await press('更多条件')
  await choose('收款类型', '加挑充值')
  await press('近三天')
  await type('开始日期', '12.1') // and then a chip is quicker
  await press('近七天')
  for (const path of ['list', 'getReportTitle', 'getReportMethod']) {
    const query = sent(`flowReport/${path}`).at(-1)!
    expect(query).toMatchObject({ status: '4', chargeType: '加挑充值', beforeDay: 7, columnType: 26, pageSize: 20 })
    expect(query).not.toHaveProperty('beginTime')
  }
  await press('全部门店')
  expect(sent('flowReport/list').at(-1)!.storeGroupIds).toHaveLength(3)

  studio.records.collection('storeSettings').patch(own, { defaultAuditStatus: 2 })
  studio.refuse('getReportTitle', '统计服务繁忙')
  await press('重置')
  expect(sent('flowReport/list').at(-1)).toMatchObject({ auditStatuss: [2], storeGroupIds: [own] })
  expect(textOf('.summary-tiles dd').trim()).toBe('')
})

test('a flow is named by its kind, also where the service tells only the code', async () => {
  const studio = openStudio()
  const flows = [{ status: 4, chargeType: '前期充值' }, { status: '4' }, { status: 7 }, { status: 99 }]
  const content = flows.map((flow, id) => ({ id, orderNum: `S${id}`, ...flow }))
  studio.answer('flowReport/list', { code: 1, data: { list: { content, totalElements: 4 } } })
  await open('/dailyfinance')
  expect(content.map(({ orderNum }) => cellsOf(orderNum).收款类型)).toEqual(['前期充值', '加挑充值', '订单全款', ''])
})

test.each([
  ['/dailyfinance', 'getSettingInfo', '服务维护中', { storeIds: [1, 2, 3] }],
  ['/dailyfinance', /getDravelStoreList/, '您没有查看集团门店的权限', { storeIds: [own] }],
  ['/flowReport', 'findUserAllStore', '您没有查看门店的权限', { storeIds: [own] }],
  ['/financialStatement', 'listByMasterStore', '您没有查看门店的权限', { pageNumber: 1 }],
  ['/financialStatement?id=2', 'listByMasterStore', '您没有查看门店的权限', { storeId: 2 }],
])('%s lists its flows also where %s is refused, and says why', async (address, path, reason, asked) => {
  const studio = openStudio()
  studio.refuse(path, reason)
  const { sent } = await open(address)
  expect(toasts()).toContain(reason)
  expect(sent('flowReport/list')).toMatchObject([asked])
})

test('who may look at three days only is offered no others', async () => {
  openStudio()
  storedRights.set({ ...storedRights.get(), dailyfinance_nearlyThreeDate: 1 })
  const { page } = await open('/dailyfinance')
  const picker = page.findComponent({ name: 'Picker' })
  const shortcuts = picker.props('shortcuts') as { text: string }[]
  expect(shortcuts.map(({ text }) => text)).toEqual(['今天', '昨天', '近三天'])
  expect(picker.props('clearable')).toBe(false)
  expect(textOf('.period-chips')).not.toMatch(/近七天|本月/)
})

test('a category that every store has of its own is no condition for all stores', async () => {
  const { state, sent } = await openState(useJournalAudit)
  const { query, defaults } = state.list
  query.categories = [
    [805, 9005],
    [1, 9001],
  ]
  query.storeGroupIds = defaults().storeIds
  await settled()
  expect(sent('flowReport/list').at(-1)).toMatchObject({ categoryIds: [1], categoryIds2: [9001] })
})

test('a remark belongs to its flow, whatever becomes of its dialog', async () => {
  const studio = openStudio()
  const [one, other] = unaudited(studio)
  const { records, refuse } = await open('/dailyfinance')
  expect(buttonsOf(one!.orderNum)).toEqual(['打印凭证', '审核', '审核记录'])

  await press('审核', rowOf(one!.orderNum))
  await opens('审核结果')
  await type('备注', '缺小票')
  await press('审核拒绝', dialog())
  const allow = refuse('auditFlow', '审核服务繁忙')
  await press('确定')
  expect(toasts()).toContain('审核服务繁忙')
  await press('取消')
  await pressInBox('确定')

  await press('审核', rowOf(other!.orderNum))
  await opens('审核结果')
  expect(field('备注').value).toBe('')
  allow()
  await press('确定')
  expect(records.collection('flows').find(other!.id)).toMatchObject({ auditStatus: 2 })

  await press('审核', rowOf(one!.orderNum))
  await opens('审核结果')
  expect(field('备注').value).toBe('缺小票')
  await press('确定')
  await press('撤销审核', rowOf(one!.orderNum))
  await opens('撤销审核')
  await press('确定')
  await press('审核记录', rowOf(one!.orderNum))
  expect((await opens('审核人')).textContent).toMatch(/未审核.*审核拒绝缺小票/)
})

test('a flow that was corrected meanwhile is looked at again before it passes', async () => {
  const studio = openStudio()
  const [flow] = unaudited(studio)
  const { records, sent, cutOff } = await open('/dailyfinance')
  await press('审核', rowOf(flow!.orderNum))
  await opens('审核结果')
  const reconnect = cutOff('flowReport/list')
  await press('确定')
  expect(sent('auditFlow'), 'while nobody can look').toEqual([])
  reconnect()
  records.collection('flows').patch(flow!.id, { received: 1 })
  await press('确定')
  expect([sent('auditFlow'), toasts().at(-1)]).toEqual([[], expect.stringContaining('有了变动')])
  expect(rowOf(flow!.orderNum).textContent).toContain('1.00')
  await press('确定')
  expect(records.collection('flows').find(flow!.id)).toMatchObject({ auditStatus: 1 })
})

test('several flows are audited at once; without audits in the store nobody is offered any', async () => {
  const studio = openStudio()
  const flows = unaudited(studio)
  const { records, close } = await open('/dailyfinance')
  await press('批量审核')
  expect(toasts()).toContain('请选择订单')
  expect(dialog()).toBeUndefined()
  await tick(...flows.map(({ orderNum }) => orderNum))
  await press('批量审核')
  await opens('审核结果')
  await press('确定')
  expect(flows.map(({ id }) => records.collection('flows').find(id)!.auditStatus)).toEqual([1, 1])

  records.collection('storeSettings').patch(own, { achievementAudit: 0 })
  close()
  await open('/dailyfinance')
  expect(buttonsOf(flows[0]!.orderNum)).toEqual(['打印凭证'])
  expect(textOf('.list-page')).not.toContain('批量审核')
})

test('a sum that the report isn’t told is none', async () => {
  const studio = openStudio()
  studio.answer('flowReport/list', {
    code: 1,
    data: { list: { content: [], totalElements: 0 }, title: { sumAmount: 5 } },
  })
  await open('/flowReport')
  const sums = [...document.querySelectorAll('.summary-tiles dd')].map(({ textContent }) => textContent.trim())
  expect(new Set(sums)).toEqual(new Set(['5.00', '0.00']))
})

test('a file waits for what was typed into the search, and there is none while that names nothing', async () => {
  const { sent } = await open('/flowReport')
  async function exportWith(method: string) {
    await type('收款方式', method)
    field('收款方式').dispatchEvent(new FocusEvent('blur'))
    await press('导出报表')
  }
  await exportWith('贝壳')
  expect([toasts().at(-1), sent('exportCapital')]).toEqual(['没有找到“贝壳”，请重新选择', []])
  await exportWith('现金')
  expect(sent('exportCapital')).toMatchObject([{ payMethod: '现金' }])
})

test('the report covers all stores of its user, and weddings know no cards', async () => {
  const { sent, records } = await open('/flowReport')
  expect(sent('flowReport/list').at(-1)).toMatchObject({ storeIds: [own], pageSize: 10 })
  expect(textOf('.summary-tiles dl')).toContain('会员卡扣')
  const wedding = records.collection('stores').where({ storeType: 1 })[0]!
  await choose('收款类型', '前期充值')
  await choose('选择门店', wedding.name)
  expect(sent('flowReport/list').at(-1)).toMatchObject({ storeIds: [wedding.id] })
  expect(sent('flowReport/list').at(-1)).not.toHaveProperty('status')
  expect(textOf('.summary-tiles dl')).not.toContain('会员卡扣')
  await press('重置')
  expect(sent('flowReport/list').at(-1)!.storeIds).toHaveLength(3)
})

test('a statement by month knows no methods and no single week; its export is fetched from the export page, and changes no later page', async () => {
  const { sent, at, records, hold } = await open('/financialStatement?id=2')
  expect(sent('flowReport/list')).toEqual([expect.objectContaining({ storeId: 2 })])
  await choose('收款类型', '现金')
  await press('近七天')
  expect(sent('flowReport/list').at(-1)).toMatchObject({ day: '7' })
  await press('月财务报表')
  expect(sent('flowReport/list').at(-1)).not.toHaveProperty('day')
  const query = sent('flowReport/list').at(-1)!
  expect(query).toMatchObject({ storeId: 2, type: 1, pageSize: 10 })
  expect(query).not.toHaveProperty('payMethod')

  await press('导出报表')
  await pressInBox('取消')
  await press('查询')
  expect(sent('flowReport/list').at(-1)).toMatchObject({ pageSize: 10 })
  const release = hold('exportCapital')
  await press('导出报表')
  expect(button('导出报表').getAttribute('aria-busy')).toBe('true') // it isn't exported twice
  await release()
  await pressInBox('确定')
  expect(at()).toBe('/derivedRecord')
  expect(records.collection('exportPackages').where({ type: '财务报表' })).toHaveLength(2)
})

test('whoever is still looked for counts in whatever is asked for next', async () => {
  const { hold, sent, records } = await open('/flowReport')
  await click(field('收款人'))
  const release = hold('getOrganizationByKeyword')
  await type('搜索', '陈雨桐')
  const asked = sent('flowReport/list').length
  await press('近七天')
  await release()
  await settled()
  const { id } = records.collection('clerks').where({ name: '陈雨桐' })[0]!
  expect(sent('flowReport/list').slice(asked)).toEqual([expect.objectContaining({ payeeId: id, beforeDay: 7 })])
})
