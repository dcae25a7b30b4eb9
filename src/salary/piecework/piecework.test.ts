import { afterEach, expect, test, vi } from 'vitest'
import { storedRights } from '@/core/session'
import { choose, press, rowOf, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { salaryScreens } from '../routes'

const byDay = 'statistics/list'
const byPerson = 'getListByClerks'
const open = () => openScreen(salaryScreens, { route: '/pieceStatistics' })
const at = (day: string) => vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day}T09:30:00`) })
afterEach(() => void vi.useRealTimers())

test('each view begins with its user: all days, or this month; its file names the type of service otherwise', async () => {
  at('2027-01-15')
  const { sent, user } = await open()
  const own = expect.objectContaining({ clerkId: user.clerkId, name: user.clerkName, storeId: user.storeId })
  expect(sent(byDay)).toEqual([{ storeClerks: [own] }])
  await choose('套系标签', '销售套系')
  await press('上 月')
  expect(sent(byDay).at(-1)).toEqual({ storeClerks: [own], startTime: '2026-12', endTime: '2026-12', seryId: 1 })

  await press('员工统计')
  const ofMonth = { storeClerks: [own], startTime: '2027-01', endTime: '2027-01' }
  expect(sent(byPerson)).toEqual([{ ...ofMonth, seryId: 1 }])
  rowOf(user.clerkName)
  await choose('服务类型', '儿童摄影')
  await press('查询')
  await press('导出')
  const { serviceTypeId, ...query } = sent(byPerson).at(-1)!
  expect(sent('exportByClerks')).toEqual([{ ...query, orderType: serviceTypeId }])
  await press('重置')
  expect(sent(byPerson).at(-1)).toEqual(ofMonth)
})

test('there are no figures from before August 2022', async () => {
  at('2022-08-31')
  const { sent } = await open()
  await press('上 月')
  expect(toasts()).toEqual(['计件提成数据统计从2022年8月份开始'])
  expect(sent(byDay)).toHaveLength(1)
})

test('who sees only themselves is offered no others', async () => {
  openStudio()
  storedRights.set({ ...storedRights.get(), pieceStatistics_seeWhole: 0, pieceStatistics_seeDepartment: 0 })
  const { user, sent } = await open()
  expect(document.querySelector('.search')!.textContent).not.toContain('员工')
  await press('员工统计')
  await press('重置')
  expect(sent(byPerson).at(-1)!.storeClerks).toMatchObject([{ clerkId: user.clerkId }])
})
