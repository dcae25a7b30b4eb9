import type { VisitSummary } from '../../../src/operator/data-overview/visits.api'
import { storeReportPages } from '../../common/callers'
import { periodOf } from '../../figures/query'
import { ok, route } from '../../kernel/endpoint'
import { filterRows } from '../../kernel/lists'
import { franchiseStoresIn } from '../stores/franchiseStores'
import { figuresOfAll, lastDays } from './allStores'

/** How customers find the stores. */
export const visitEndpoints = [
  route('get', 'sorvane/Report/visit/zxTj', storeReportPages, (call) => {
    const days = lastDays(Number(call.query.dayNum) || 7)
    const front = days.map(({ period }) => figuresOfAll(call, period, 'front'))
    return ok({
      dateInterval: days.map(({ name }) => ({ Date: name })),
      selectAllStoreNum: front.map(({ visitors: count }) => ({ count })),
      selectAllseryNum: front.map(({ packageViews: count }) => ({ count })),
      marketMap: days.map(({ period }) => ({ count: figuresOfAll(call, period, 'marketing').signUps })),
    })
  }),
  route('post', 'sorvane/Report/visit/summary', storeReportPages, (call) => {
    const period = periodOf(call.body)
    const profiles = call.collection('storeProfiles')
    const stores = filterRows(franchiseStoresIn(call, period), call.body, {
      sourceType: ({ id: storeId }, sourceType: string) => profiles.where({ storeId, sourceType }).length > 0,
    })
    const { visits, stays, shortStays, seconds, visitors } = figuresOfAll(call, period, 'front', stores)
    return ok({
      browseCount: visits,
      visitCount: stays,
      visitorCount: visitors,
      newUserCount: figuresOfAll(call, period, 'erp', stores).newCustomers,
      bounceRate: `${((shortStays * 100) / (stays || 1)).toFixed(1)}%`,
      averageSeconds: Math.round(seconds / (stays || 1)),
      channels: [...new Set(profiles.all().map(({ sourceType }) => sourceType))],
    } satisfies VisitSummary)
  }),
]
