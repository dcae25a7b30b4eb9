import type { ProductRow } from '../../../src/operator/reports/products'
import { storeReportPages } from '../../common/callers'
import type { Store } from '../../common/organisation/records'
import { keepSheet } from '../../common/sheets'
import { periodOf, type Period } from '../../figures/query'
import { downloadOf } from '../../files/storedFile'
import { today } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { minutes } from '../../university/statistics/studied'
import { franchiseStoresIn } from '../stores/franchiseStores'
import { findStores, reportPage } from './query'
import { storeFacts } from './storeFacts'
import { addUp, storeFigures, type FiguresOf, type ProductName } from './storeFigures'

const path = 'sorvane/dataReport'
type Facts = ReturnType<typeof storeFacts>

interface Report<Figures> {
  list: string
  name: string
  figuresOf: (studio: Studio, store: Readonly<Store>, period: Period) => Figures
  row: (figures: Figures) => object
  sums: (total: Figures, all: readonly Figures[]) => Record<string, number>
  /** Of its spreadsheet, by field. */
  columns: Partial<Record<keyof Facts | (string & {}), string>>
}

/** A report of all stores, with its sums and as a spreadsheet. */
function reportRoutes<Figures extends Record<string, number>>(report: Report<Figures>) {
  const { list, name, figuresOf, row, sums, columns } = report
  function find(call: Call) {
    const period = periodOf(call.body)
    const found = findStores(call, franchiseStoresIn(call, period)).map((store) => ({
      store,
      figures: figuresOf(call, store, period),
    }))
    const page = reportPage(call, found, ({ store, figures }) => ({ ...storeFacts(call, store), ...row(figures) }))
    const all = found.map(({ figures }) => figures)
    return { ...page, sumData: all.length ? sums(addUp(all), all) : {} }
  }
  return [
    route('post', `${path}/${list}`, storeReportPages, (call) => ok(find(call))),
    route('post', `${path}/${list}/download`, storeReportPages, async (call) => {
      const sheet = Object.entries(columns).map(([field, label = '']) => ({ field, label }))
      const address = await keepSheet(call, `${name}_${today()}`, sheet, find(call).content)
      return ok({ uri: address.split('/').slice(-2).join('/') })
    }),
  ]
}

export const average = (income: number, orders: number) => (orders ? yuan(Math.round(income / orders)) : 0)
const factColumns = {
  storeName: '门店名称',
  serviceName: '专属客服',
  clerkCount: '员工数量',
  lastLoginTime: '最后登录时间',
}

const usageOf = <Name extends ProductName>(
  product: Name,
  report: Omit<Report<FiguresOf<Name>>, 'figuresOf' | 'row'> & {
    row: (figures: FiguresOf<Name>) => Partial<ProductRow>
  },
) => reportRoutes({ ...report, figuresOf: (studio, store, period) => storeFigures(studio, store, period, product) })

const performance = reportRoutes({
  list: 'findServicePerformanceReport',
  name: '业绩报表',
  figuresOf(studio, store, period) {
    const erp = storeFigures(studio, store, period, 'erp')
    const marketing = storeFigures(studio, store, period, 'marketing')
    return {
      ...erp,
      frontIncome: storeFigures(studio, store, period, 'front').income,
      activityIncome: marketing.income,
      activities: marketing.activities,
    }
  },
  row: (figures) => ({
    performanceTotal: yuan(figures.income),
    handselMoney: yuan(figures.earnest),
    fillingMoney: yuan(figures.rest),
    laterMoney: yuan(figures.addOn),
    totalAmount: yuan(figures.recharges),
    balance: yuan(figures.balance),
    sorvanePaidAmount: yuan(figures.frontIncome),
    payAmount: yuan(figures.activityIncome),
    activityCount: figures.activities,
  }),
  sums: (total) => ({
    sumPerformanceTotal: yuan(total.income),
    sumHandselMoney: yuan(total.earnest),
    sumFillingMoney: yuan(total.rest),
    sumLaterMoney: yuan(total.addOn),
    sumTotalAmount: yuan(total.recharges),
    sumBalance: yuan(total.balance),
  }),
  columns: {
    storeName: '门店名称',
    serviceName: '专属客服',
    performanceTotal: '总业绩',
    handselMoney: '订单定金',
    fillingMoney: '订单补款',
    laterMoney: '后期收入',
    totalAmount: '会员储值',
    balance: '卡内余额',
    sorvanePaidAmount: 'Sorvane门店业绩',
    payAmount: '营销活动业绩',
    activityCount: '活动数量',
  },
})

/** How the stores use each product, and what that brings them. */
export const usageEndpoints = [
  ...performance,
  ...usageOf('erp', {
    list: 'findServiceErpReport',
    name: 'ERP报表',
    row: ({ orders, newCustomers, customers, income }) => ({
      erpOrderTotal: orders,
      newCustomerTotal: newCustomers,
      customerTotal: customers,
      averageMoney: average(income, orders),
    }),
    sums: ({ orders, income }, all) => ({
      total: all.filter((store) => store.orders || store.income).length,
      sumErpOrderTotal: orders,
      sumPaidAmount: yuan(income),
      sumAverageMoney: average(income, orders),
    }),
    columns: {
      ...factColumns,
      erpOrderTotal: '订单数量',
      newCustomerTotal: '新增客户数量',
      customerTotal: '客户总数量',
      averageMoney: '客单价',
    },
  }),
  ...usageOf('front', {
    list: 'findServiceSorvaneReport',
    name: 'Sorvane门店报表',
    row: ({ visits, packageViews, orders, income }) => ({
      visitCount: visits,
      browerNum: packageViews,
      orderNumber: orders,
      conversionPersent: `${((orders * 100) / (visits || 1)).toFixed(1)}%`,
      moneyTotal: yuan(income),
      averageMoney: average(income, orders),
    }),
    sums: ({ packages, orders, income }) => ({
      sumSeryCount: packages,
      sumOrderNumber: orders,
      sumMoneyTotal: yuan(income),
      sumAverageMoney: average(income, orders),
    }),
    columns: {
      ...factColumns,
      visitCount: '进客量',
      browerNum: '套系查看次数',
      orderNumber: '订单数量',
      conversionPersent: '转化率',
      moneyTotal: '订单收入',
      averageMoney: '客单价',
    },
  }),
  ...usageOf('university', {
    list: 'findServiceUniversityReport',
    name: 'Vessamoor报表',
    row: ({ users, seconds, plans, exercises, exams }) => ({
      usersNumber: users,
      totalPeriod: minutes(seconds),
      studyPlanTotal: plans,
      exerciseTotal: exercises,
      examTotal: exams,
    }),
    sums: ({ seconds, plans, exercises, exams }) => ({
      sumTotalPeriod: minutes(seconds),
      sumStudyPlanTotal: plans,
      sumExerciseTotal: exercises,
      sumExamTotal: exams,
    }),
    columns: {
      ...factColumns,
      usersNumber: '使用人数',
      totalPeriod: '观看总时长（分钟）',
      studyPlanTotal: '学习计划次数',
      exerciseTotal: '题库练习次数',
      examTotal: '考试次数',
    },
  }),
  ...usageOf('app', {
    list: 'findServiceStudioReport',
    name: 'Sorvane影楼报表',
    row: ({ users, shares, visits, leads, customers }) => ({
      userNumber: users,
      shareCount: shares,
      recordCount: visits,
      clueCount: leads,
      customerCount: customers,
    }),
    sums: ({ shares, visits, leads, customers }) => ({
      sumShareCount: shares,
      sumRecordCount: visits,
      sumClueCount: leads,
      sumCustomerCount: customers,
    }),
    columns: {
      ...factColumns,
      userNumber: '使用人数',
      shareCount: '分享次数',
      recordCount: '浏览数量',
      clueCount: '线索数量',
      customerCount: '获客数量',
    },
  }),
  ...usageOf('marketing', {
    list: 'findServiceMarketReport',
    name: '营销活动报表',
    row: ({ visits, shares, signUps, income }) => ({
      recordCount: visits,
      shareCount: shares,
      userCount: signUps,
      payAmount: yuan(income),
    }),
    sums: ({ visits, shares, income }) => ({
      sumRecordCount: visits,
      sumShareCount: shares,
      sumPayAmount: yuan(income),
    }),
    columns: {
      storeName: '门店名称',
      recordCount: '活动访问量',
      shareCount: '分享次数',
      userCount: '报名人数',
      payAmount: '付款金额',
    },
  }),
  // a browser fetches it by its address alone, which nobody can guess
  route('get', 'sorvane/file/download/:name/:savedAs', 'open', ({ services, params }) =>
    downloadOf(services, params.name!, params.savedAs!),
  ),
]
