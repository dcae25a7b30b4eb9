import { afterEach, expect, test, vi } from 'vitest'
import { storedIdentity, storedRights } from '@/core/session'
import { choose, press, rowOf, toasts } from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import { salaryScreens } from '../routes'
import { usePieceStatistics } from './usePieceStatistics'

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

test('who sees only themselves is offered no others; a user without a department may see some, too', async () => {
  const { user } = openStudio()
  storedIdentity.set({ ...user, departmentId: undefined })
  const allow = (seeDepartment: number) =>
    storedRights.set({
      ...storedRights.get(),
      pieceStatistics_seeWhole: 0,
      pieceStatistics_seeDepartment: seeDepartment,
    })
  allow(1)
  const { sent } = await open()
  const conditions = () => document.querySelector('.search')!.textContent
  expect(conditions()).toContain('员工')
  allow(0)
  await expect.poll(conditions).not.toContain('员工')
  await press('员工统计')
  await press('重置')
  expect(sent(byPerson).at(-1)!.storeClerks).toMatchObject([{ clerkId: user.clerkId }])
})

test('every column of counts has its total, also where they come as texts', async () => {
  const studio = openStudio()
  const rows = [
    { dateTime: '20270114', amount: '40.50', photographerCount: '2' },
    { dateTime: '20270115', amount: 9.5, photographerCount: null },
  ]
  studio.answer(byDay, { code: 1, data: rows })
  const { state } = await openState(usePieceStatistics)
  await expect.poll(() => state.sums.value).toEqual({ amount: 50, photographerCount: 2 })
})
