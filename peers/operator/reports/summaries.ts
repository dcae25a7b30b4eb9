import type { SaleRow, SaleFigures, ServiceRow } from '../../../src/operator/reports/reports.api'
import { storeReportPages } from '../../common/callers'
import { operatorDepartments } from '../../common/organisation/records'
import { isIn, periodOf } from '../../figures/query'
import { dayAfter, dayOf, today } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { groupBy } from '../../kernel/lists'
import { sumOf, yuan } from '../../kernel/money'
import { franchiseStores, keepersOf } from '../stores/franchiseStores'
import { findStores, reportPage } from './query'
import { storeFacts } from './storeFacts'
import { storeFigures } from './storeFigures'

const foundedOn = (stores: readonly { createTime: string }[], day: string) =>
  stores.filter(({ createTime }) => dayOf(createTime) === day).length

/** How each store works with the system. */
function serviceReport(call: Call) {
  const period = periodOf(call.body)
  const month = periodOf({ beginTime: `${today().slice(0, 8)}01` })
  const { content, total: storeTotal } = reportPage(call, findStores(call), (store): ServiceRow => {
    const erp = storeFigures(call, store, period, 'erp')
    return {
      ...storeFacts(call, store),
      monthTurnover: yuan(storeFigures(call, store, month, 'erp').income),
      turnoverTotal: yuan(erp.income),
      erpOrderTotal: erp.orders,
      sorvaneOrderTotal: storeFigures(call, store, period, 'front').orders,
      marketCount: storeFigures(call, store, period, 'marketing').signUps,
    }
  })
  return ok({ content, storeTotal })
}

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
      returnTotal: visits.filter(({ storeId }) => storeId === id).length,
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

/** Through the open platform and the store service alike. */
export const choiceEndpoints = [
  route('get', 'sorvane/dataReport/findStoreCount', storeReportPages, (call) => {
    const stores = franchiseStores(call)
    const isMine = ({ id }: { id: number }) => {
      const { marketUserId, saleUserId, serviceUserId, operationsUserId, technicalUserId } = keepersOf(call, id)
      return [marketUserId, saleUserId, serviceUserId, operationsUserId, technicalUserId].includes(call.clerk.id)
    }
    return ok({
      storeTotal: stores.length,
      myStoreTotal: stores.filter(isMine).length,
      newStoreTotal: foundedOn(stores, today()),
    })
  }),
  route('get', 'sorvane/store/getSaleDepartmentList', storeReportPages, ({ collection }) =>
    ok(collection('departments').where({ parentId: operatorDepartments.sales })),
  ),
]

export const summaryEndpoints = [
  route('post', 'sorvane/dataReport/findServiceReport', storeReportPages, serviceReport),
  route('post', 'sorvane/dataReport/saleReport', storeReportPages, saleReport),
]
