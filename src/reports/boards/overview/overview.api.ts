import { erpApi } from '@/common/apis'
import { anyTime, chosenDays, sentRange, type PeriodChoice } from '@/common/reports'
import { signedInUser } from '@/common/session'
import { loadOwnStores } from '@/common/stores'
import type { Page } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'
import { cycleChips } from '../../cycles'
import { blankQuery as blankChannelQuery, loadPeriod } from '../../lead-analysis/channels/channels.api'

interface OverviewQuery {
  /** The kind of store; empty for all. */
  storeType: number | ''
  period: PeriodChoice
}
export const blankQuery = (): OverviewQuery => ({ storeType: '', period: anyTime() })

const nothing = { income: 0, orders: 0, validCustomers: 0, customers: 0, cards: 0 }
type Sum = number | null | undefined
type Overview = Record<keyof typeof nothing, Sum>
type Part = Promise<CallResult<Partial<Overview>>>
/** A sum with a part that nobody tells is none. */
const add = (sum: Sum, part: Sum) => (typeof sum === 'number' && typeof part === 'number' ? sum + part : undefined)

const loadIncome = async (storeIds: number[], range: object): Part =>
  mapData(
    await erpApi.post<{ title: { sumAmount?: number | null } | null } | null>(
      '/sorvane/flowReport/getReportTitle',
      { storeIds, ...range },
      { fields: { sumAmount: 'number' } },
    ),
    (reply) => ({ income: reply?.title?.sumAmount }),
  )

/** Of the cards that were opened in the period, only the number. */
async function loadCards(storeGroupIds: number[], { beginTime, endTime }: ReturnType<typeof sentRange>): Part {
  const opened = { minCardTime: beginTime, maxCardTime: endTime }
  return mapData(
    await erpApi.post<(Partial<Page<object>> & { page?: Page<object> }) | null>('/sorvane/membership/list', {
      storeGroupIds,
      ...opened,
      pageNumber: 1,
      pageSize: 1,
    }),
    (found) => ({ cards: (found?.page ?? found)?.totalElements }),
  )
}

const loadLeads = async (storeId: number, period: PeriodChoice): Part =>
  mapData(await loadPeriod({ ...blankChannelQuery(), storeId, period }), (found) => ({
    orders: found?.cycleOrderCountData?.currentCycleOrderNum,
    validCustomers: found?.cycleCustomerCountData?.currentCycleValidCustomerNum,
    customers: found?.cycleCustomerCountData?.currentCycleCustomerNum,
  }))

/**
 * The sums of the stores that the user may enter, as the pages that have them all tell them. A store that doesn't answer is
 * left out and named.
 */
export async function loadOverview({
  storeType,
  period,
}: OverviewQuery): Promise<CallResult<(Overview & { missing: string[] })[]>> {
  const found = await loadOwnStores(signedInUser().clerkId)
  if (!found.ok) return mapData(found, () => [])
  const stores = (found.data ?? []).filter((store) => storeType === '' || store.storeType === storeType)
  const ids = stores.map(({ storeId }) => storeId)
  const range = sentRange(chosenDays(period, cycleChips))
  const [leads, whole] = await Promise.all([
    Promise.all(ids.map((id) => loadLeads(id, period))),
    Promise.all(ids.length ? [loadIncome(ids, range), loadCards(ids, range)] : []),
  ])
  const answered = leads.filter(({ ok }) => ok)
  const sums: Overview = { ...nothing }
  for (const result of [...whole, ...(answered.length ? answered : leads)]) {
    if (!result.ok) return mapData(result, () => [])
    for (const name of Object.keys(result.data) as (keyof Overview)[]) sums[name] = add(sums[name], result.data[name])
  }
  const missing = stores.filter((_, place) => !leads[place]!.ok).map(({ storeName }) => storeName)
  return { ...found, data: [{ ...sums, missing }] }
}
