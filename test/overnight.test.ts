import { expect, onTestFinished, test, vi } from 'vitest'
import { customerScreens } from '@/customers/routes'
import { deliveryScreens } from '@/delivery/routes'
import { financeScreens } from '@/finance/routes'
import { reportScreens } from '@/reports/routes'
import { salaryScreens } from '@/salary/routes'
import { scheduleScreens } from '@/schedule/routes'
import { press, settled, type } from './page'
import { openScreen } from './screen'

const screens = [
  ...customerScreens,
  ...deliveryScreens,
  ...financeScreens,
  ...reportScreens,
  ...salaryScreens,
  ...scheduleScreens,
]

function openAtNight() {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: new Date('2026-12-31T23:55:00') })
  onTestFinished(() => void vi.useRealTimers())
}
async function sleep() {
  vi.setSystemTime(new Date('2027-01-01T08:30:00'))
  await vi.advanceTimersByTimeAsync(60_000)
  await settled()
}

const wholeDay = (text: string) => [`${text} 00:00:00`, `${text} 23:59:59`]
const [lastDay, newDay] = ['2026-12-31', '2027-01-01']
test.each([
  ['/dailyfinance', 'flowReport/list', ['beginTime', 'endTime'], wholeDay(lastDay), wholeDay(newDay)],
  ['/monthReport', 'getMonthList', ['beginTime', 'endTime'], ['2026-12-01', lastDay], [newDay, newDay]],
  ['/yearReport', 'getYearList', ['beginYear', 'endMonth'], ['2026', '12'], ['2027', '1']],
  ['/clientResourceManage', 'customer/list', ['startDate', 'endDate'], [lastDay, lastDay], [newDay, newDay]],
  ['/freeChannel', 'channel/fee/list', ['year', 'month'], ['2026', '12'], ['2027', '01']],
  ['/leadTargets', /search$/, ['startTime'], ['2026-12-01 00:00:00'], [`${newDay} 00:00:00`]],
  ['/reworkRecords', 'rework/getRecordList', ['reworkEndTime'], [`${lastDay} 23:59:59`], [`${newDay} 23:59:59`]],
  ['/performance', 'getAchievements', ['beginPaymentTime', 'endPaymentTime'], wholeDay(lastDay), wholeDay(newDay)],
  ['/takenControl', 'getDetail', ['startDate', 'endDate'], [lastDay, lastDay], [newDay, newDay]],
  ['/decisionAnalysis', 'getRevenueData', ['startDate', 'endDate'], ['2026-12-30', '2026-12-30'], [lastDay, lastDay]],
  ['/reasonAnalysis', 'reason/list/customer', ['startTime'], [`${lastDay} 00:00:00`], [`${newDay} 00:00:00`]],
  ['/departAnalysis', 'clerk/list/total', ['startTime'], ['2026-12-01 00:00:00'], [`${newDay} 00:00:00`]],
  ['/managementBoards', /./, ['startDate'], ['2026-12-30'], [lastDay]],
])('%s, left open overnight, is about the new day', async (route, call, fields, evening, morning) => {
  openAtNight()
  const { sent } = await openScreen(screens, { route })
  const asked = () => sent(call).map((body) => fields.map((field) => body[field]))
  expect(asked()).toContainEqual(evening)
  await sleep()
  expect(asked().at(-1)).toEqual(morning)
})

test('a quick period is counted again in the morning', async () => {
  openAtNight()
  const { sent } = await openScreen(screens, { route: '/flowReport' })
  await press('今天')
  const asked = sent('flowReport/list').length
  await sleep()
  expect(sent('flowReport/list').slice(asked)).toMatchObject([{ beforeDay: 1 }])
})

test('a screen behind another one has the new day when it is shown; days that were chosen stay', async () => {
  openAtNight()
  const { sent, go } = await openScreen(screens, { route: '/reworkRecords' })
  await go('/monthReport')
  await type('开始日期', '2026-12-05')
  await sleep()
  expect(sent('getRecordList')).toHaveLength(1)
  await go('/reworkRecords')
  expect(sent('getRecordList').at(-1)).toMatchObject({ reworkStartTime: `${newDay} 00:00:00` })
  await go('/monthReport')
  expect(sent('getMonthList').at(-1)).toMatchObject({ beginTime: '2026-12-05', endTime: lastDay })
})
