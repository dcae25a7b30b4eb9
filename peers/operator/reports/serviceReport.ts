import type { ServiceRow } from '../../../src/operator/reports/reports.api'
import { storeReportPages } from '../../common/callers'
import { periodOf } from '../../figures/query'
import { today } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { yuan } from '../../kernel/money'
import { findStores, reportPage, storeFacts } from './reportRows'
import { storeFigures } from './storeFigures'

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

export const serviceReportEndpoint = route(
  'post',
  'sorvane/dataReport/findServiceReport',
  storeReportPages,
  serviceReport,
)
