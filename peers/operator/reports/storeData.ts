import type { StaffRow } from '../../../src/operator/reports/products'
import { ownUsagePage, storeReportPages } from '../../common/callers'
import { isOperator } from '../../common/organisation/access'
import { rolesOf } from '../../common/organisation/rights'
import { periodOf } from '../../figures/query'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { yuan } from '../../kernel/money'
import { minutes } from '../../university/statistics/studied'
import { franchiseStores } from '../stores/franchiseStores'
import type { FiguresOf, ProductName } from './products'
import { staffFigures, storeFigures } from './storeFigures'

/** The operator looks into any store, everybody else into the one they work in. */
function askedStore(call: Call) {
  const id = Number(call.body.storeId)
  if (call.store.id === id) return call.store
  return isOperator(call) ? franchiseStores(call).find((store) => store.id === id) : undefined
}

function sourceOf<Name extends ProductName>(
  path: string,
  product: Name,
  row: (figures: FiguresOf<Name>) => Partial<StaffRow>,
  totals: (figures: FiguresOf<Name>) => Record<string, number>,
) {
  return route('post', `sorvane/dataReport/${path}`, [...storeReportPages, ownUsagePage], (call) => {
    const store = askedStore(call)
    if (!store) return refuse(isOperator(call) ? '该门店不存在或已删除' : '您没有访问该门店的权限')
    const period = periodOf(call.body)
    const people = pageOf(staffFigures(call, store, period, product), call.body)
    return ok({
      content: people.content.map(({ clerk, figures }): StaffRow => ({
        clerkId: clerk.id,
        name: clerk.name,
        isDel: clerk.isDel,
        roleName: clerk.isDel
          ? '已离职'
          : rolesOf(call, clerk)
              .map(({ name }) => name)
              .join('、'),
        account: clerk.account,
        registTime: clerk.createTime,
        ...row(figures),
      })),
      total: people.totalElements,
      storeName: store.name,
      ...totals(storeFigures(call, store, period, product)),
    })
  })
}

/** What a store's staff do with the products. */
export const storeDataEndpoints = [
  sourceOf(
    'findAppData',
    'app',
    ({ shares, visits, leads, customers, chances, signed }) => ({
      shareCount: shares,
      recordCount: visits,
      clueCount: leads,
      customerCount: customers,
      saleChanceCount: chances,
      moneyTotal: yuan(signed),
    }),
    ({ shares, visits, leads, customers, chances, signed }) => ({
      storeShareCount: shares,
      storeRecordCount: visits,
      storeClueCount: leads,
      clueCustomerCount: customers,
      shareCount: chances,
      shareMoneyCount: yuan(signed),
    }),
  ),
  sourceOf(
    'findErpData',
    'erp',
    ({ orders, income, customers }) => ({ orderCount: orders, paidAmount: yuan(income), customerCount: customers }),
    ({ orders, income, customers }) => ({
      orderCount: orders,
      orderMoneyCount: yuan(income),
      storeCustomerCount: customers,
    }),
  ),
  sourceOf(
    'findUniversityData',
    'university',
    ({ courses, seconds, plans, exercises, exams }) => ({
      courseNum: courses,
      totalPeriod: minutes(seconds),
      planCount: plans,
      exerciseCount: exercises,
      examCount: exams,
    }),
    ({ seconds }) => ({ storeCourseTimeTotal: minutes(seconds) }),
  ),
]
