import type { SaleFigures, SaleRow } from '../../../src/operator/reports/reports.api'
import { storeReportPages } from '../../common/callers'
import { isIn, periodOf } from '../../figures/query'
import { dayAfter, today } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { groupBy } from '../../kernel/lists'
import { sumOf } from '../../kernel/money'
import { keepersOf } from '../stores/franchiseStores'
import { findStores, reportPage, storeFacts } from './reportRows'
import { foundedOn } from './storeCounts'
import { storeFigures } from './storeFigures'

/** Who won each store, and what it gathers. */
function saleReport(call: Call) {
  const period = periodOf(call.body)
  const stores = findStores(call)
  const ids = new Set(stores.map(({ id }) => id))
  const found = stores.map((store) => ({ store, figures: storeFigures(call, store, period, 'app') }))
  const visits = call
    .collection('storeVisits')
    .all()
    .filter(({ storeId, time }) => ids.has(storeId) && isIn(period, time))
  const { content, total: storeTotal } = reportPage(call, found, ({ store, figures }): SaleRow => {
    const { id, storeName, clerkCount: clerkTotal, lastLoginTime } = storeFacts(call, store)
    const { marketUserName, saleUserName } = keepersOf(call, id)
    return {
      id,
      storeName,
      clerkTotal,
      lastLoginTime,
      marketUserName,
      saleUserName,
      name: store.managerName,
      telephone: store.telephone,
      sourceType: call.collection('storeProfiles').where({ storeId: id })[0]?.sourceType ?? '',
      registTime: store.createTime,
      shareTotal: figures.shares,
      cluesTotal: figures.leads,
      customerTotal: figures.customers,
    }
  })
  const labels = call.collection('storeLabels').all()
  const now = foundedOn(stores, today())
  const before = foundedOn(stores, dayAfter(-1))
  const figures: SaleFigures = {
    cluesANumber: sumOf(found, (one) => one.figures.leads),
    newStoreTotal: now,
    growthRate: `${before ? Math.round((Math.abs(now - before) / before) * 100) : 100 * Number(now > 0)}%`,
    floatType: Math.sign(now - before),
    saleChanceTotal: sumOf(found, (one) => one.figures.chances),
    labelATotal: [
      ...groupBy(
        labels.filter(({ storeId }) => ids.has(storeId)),
        ({ labelId }) => labelId,
      ),
    ].map(([id, own]) => ({ id, labelValue: own[0]!.labelValue, total: own.length })),
    storeReturnTotal: visits.length,
  }
  return ok({ content, storeTotal, ...figures })
}

export const saleReportEndpoint = route('post', 'sorvane/dataReport/saleReport', storeReportPages, saleReport)
