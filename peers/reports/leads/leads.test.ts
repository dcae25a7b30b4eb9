import { expect, test } from 'vitest'
import type { ChannelRow } from '../../../src/reports/lead-analysis/channels/channels.api'
import type { LeadReasons, StaffReasonRow } from '../../../src/reports/lead-analysis/reasons/reasons.api'
import { askStudio } from '../../../test/askStudio'
import { addLostLeads } from '../../figures/lostLeads'
import { dayAfter, today } from '../../kernel/days'
import { sumOf } from '../../kernel/money'

const [manager, reception] = [1, 2]

test('over a year, the parts of every analysis add up to its total, and kinds count alike in all', async () => {
  const { records, ask } = askStudio()
  records.writeMany(() => addLostLeads(records))
  const year = { storeId: 1, timeType: 0, startTime: `${dayAfter(-364)} 00:00:00`, endTime: `${today()} 23:59:59` }
  const read = async <Data>(path: string, query: object) =>
    (await ask(manager, `post /crmApi/analyse/${path}`, query)).data as Data

  const rows = await read<ChannelRow[]>('channel/list/total', year)
  const total = rows.at(-1)!
  for (const field of ['customerNum', 'uselessCustomerNum', 'arrivalCustomerNum', 'orderNum', 'channelFee']) {
    expect(
      sumOf(rows.slice(0, -1), (row) => Number(row[field])),
      field,
    ).toBeCloseTo(Number(total[field]))
  }
  expect(total.customerNum).toBeGreaterThan(100)
  const sorted = await read<ChannelRow[]>('channel/list/total', { ...year, sortBy: 'customerNum', sortDirection: 1 })
  expect(sorted.at(-1)).toEqual(total)
  expect(Number(sorted[0]!.customerNum)).toBe(Math.max(...rows.slice(0, -1).map((row) => Number(row.customerNum))))

  const always = { storeId: 1, timeType: 0 }
  const reasons = await read<LeadReasons>('reason/list/customer', always)
  const staff = await read<StaffReasonRow[]>('clerk/list/reason', always)
  for (const kind of ['invalid', 'loss', 'uncertain'] as const) {
    const count = reasons[`${kind}CustomerNum`]
    expect(count).toBeGreaterThan(20)
    expect(sumOf(reasons[`${kind}CustomerReasonList`]!, ({ customerNum }) => customerNum)).toBe(count)
    expect(sumOf(staff, (row) => row[`${kind}CustomerNum`])).toBe(count)
  }
  expect(reasons.lossCustomerReasonList!.length).toBeGreaterThan(5)
})

test('only who leads a store or its money reads the analyses', async () => {
  const { ask } = askStudio()
  for (const path of ['channel/recent', 'clerk/list/total', 'reason/list/customer']) {
    expect((await ask(reception, `post /crmApi/analyse/${path}`, {})).code, path).not.toBe(1)
  }
})
