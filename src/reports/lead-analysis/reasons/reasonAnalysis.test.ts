import { expect, test, vi } from 'vitest'
import { formatDate, momentPattern, period } from '@/core/helpers/dates'
import { cellsOf, dialog, opens, press, settled } from '@test/page'
import { openScreen, openStudio, type Studio } from '@test/screen'
import { reportScreens } from '../../routes'

const reasons = 'analyse/reason/list/customer'
const staff = 'analyse/clerk/list/reason'
const part = (title: string) => document.querySelector<HTMLElement>(`[aria-label=${title}]`)!

/** Customers marked today, by the person with this id. */
function mark({ records: { collection } }: Studio, kind: 'invalid' | 'lost', name: string, ...clerkIds: number[]) {
  const customers = collection('customers').where({ storeId: 1, firstStatusCode: 'FOLLOW' })
  for (const [place, clerkId] of clerkIds.entries()) {
    const { id: customerId } = collection('customers').patch(customers[place]!.id, { firstStatusCode: 'USELESS' })!
    const time = formatDate(Date.now(), momentPattern)
    const step = { customerId, clerkId, time, operator: 2, operationType: 1, text: '', imgs: [] }
    collection('followUps').insert({ ...step, action: '标记无用', reason: { kind, name } })
  }
}

test('says how often each reason was given today, by whom, and what part each kind has', async () => {
  const studio = openStudio()
  mark(studio, 'invalid', '空号错号', 2)
  mark(studio, 'lost', '对样片风格不满意', 1, 1)
  const { sent } = await openScreen(reportScreens, { route: '/reasonAnalysis' })
  const [today, tomorrow] = [0, 1].map((days) => formatDate(period('day', days)[0], momentPattern))
  expect(sent(reasons)).toMatchObject([{ timeType: 0, startTime: today, endTime: tomorrow, times: [today, tomorrow] }])
  expect(part('无效原因').closest('.kind')!.textContent).toContain('无效占比 33.33%')
  expect(cellsOf('周慧敏')).toMatchObject({ '总计/人': '2', '流失/人': '2', '无效/人': '0' })

  const chart = await vi.waitFor(() => {
    const found = document.querySelector<HTMLElement>('[role=application][aria-label=流失原因]')!
    expect(found.querySelector('svg')?.textContent).toContain('对样片风格..')
    return found
  }, 20_000)
  for (const key of ['ArrowRight', 'Enter']) chart.dispatchEvent(new KeyboardEvent('keydown', { key }))
  await opens('对样片风格不满意 2人')
  expect(dialog()!.querySelectorAll('li')).toHaveLength(1)
})

test('the staff are sorted by the service, and their file comes unsorted', async () => {
  const { sent } = await openScreen(reportScreens, { route: '/reasonAnalysis' })
  expect(part('流失原因').textContent).toContain('流失占比 0%')
  await press('按流失/人排序')
  expect(sent(staff).at(-1)).toHaveProperty('sortBy', 'lossCustomerNum')
  expect(sent(reasons)).toHaveLength(1)
  await press('导出报表')
  expect(sent(`${staff}/export`)).toEqual([sent(staff)[0]])
  await press('重置')
  await settled()
  expect(sent(staff).at(-1)).toEqual(sent(staff)[0])
})
