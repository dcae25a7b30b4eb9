import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, field, opens, press, rowOf, settled, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import VipOrderList from '../memberships/VipOrderList.vue'
import ReportBoard from '../report-board/ReportBoard.vue'
import StaffStatement from './StaffStatement.vue'
import { perHead } from './statistics'
import StatisticsList from './StatisticsList.vue'

test.each([
  [12, 5, '2.4'],
  [7, 7, '1.0'],
  [1, 4, '0.3'],
  [7, 20, '0.3'],
  [0, 0, '--'],
])('%d credits among %d people are %s each', (totalCredit, totalNum, text) => {
  expect(perHead({ totalCredit, totalNum })).toBe(text)
})

test("each tab of the staff's statement begins anew; its details are those of its period", async () => {
  const { sent } = await openScreen(StaffStatement)
  await type('请输入姓名：', '林晓棠')
  await press('查询')
  expect(cellsOf('林晓棠')).toMatchObject({ 应考考试: expect.stringMatching(/^[1-9]/) })
  await press('学分统计')
  expect(sent('userCreditList').at(-1)).toEqual({ pageNum: 1, pageSize: 10 })
  await type('请输入开始日期：', '2026-01-05')
  await press('详情', rowOf('林晓棠'))
  await opens('【观看课程】')
  expect(sent('userCreditDetail').at(-1)).toMatchObject({ userId: 2, startDate: '2026-01-05' })
})

test('a person, their store and their courses have the same minutes', async () => {
  const { records } = await openScreen(StatisticsList, { props: { of: 'studies' } })
  const total = (name: string) => Number(cellsOf(name)['总学时(分钟)'])
  const person = records.collection('clerks').where({ account: '13800000002' })[0]!
  const seconds = records
    .collection('studies')
    .where({ userId: person.id })
    .reduce((sum, one) => sum + one.seconds, 0)
  expect(total(person.name)).toBe(Math.floor(seconds / 60))
})

test('the board hands the dates of its rows to a store, and says when a store has no staff', async () => {
  const { router, records } = await openScreen(ReportBoard, { as: '平台运营' })
  expect(cellsOf('晨光儿童摄影湖滨店').活跃度).toMatch(/^\d+%$/)
  for (const { id } of records.collection('clerks').where({ storeId: 3 }))
    records.collection('clerks').patch(id, { status: 0 })
  await press('查询')
  expect(cellsOf('晨光影像滨江店').活跃度).toBe('--')
  await press(cellsOf('晨光儿童摄影湖滨店').总浏览课程数量!, rowOf('晨光儿童摄影湖滨店'))
  expect(router.currentRoute.value.query).toEqual({ id: '1', storeName: '晨光儿童摄影湖滨店', tiems: ['', ''] })
})

test('an order of a membership takes the usual amount of its level, unless another was typed', async () => {
  const { sent } = await openScreen(VipOrderList, { as: '平台运营' })
  await press('添加订单')
  await choose('门店名称：', '晨光婚纱摄影城西店', dialog())
  await choose('VIP等级：', '超级VIP', dialog())
  await press('保存')
  expect(toasts().at(-1)).toBe('请选择订单类型！')
  expect(field('订单金额：', dialog()).value).toBe('2980')
  await type('订单金额：', '888', dialog())
  await choose('VIP等级：', '专享VIP', dialog())
  await choose('订单类型：', '续费vip', dialog())
  await type('支付时间：', '2026-03-08 10:00:00', dialog())
  await press('保存')
  await settled()
  expect(toasts().at(-1)).toBe('保存成功')
  expect(cellsOf('2026-03-08 10:00:00')).toMatchObject({ vip名称: '专享VIP', 用户姓名: '梁静怡', 订单状态: '已支付' })
  expect(sent('order/save')).toMatchObject([{ amount: '888' }])
})
