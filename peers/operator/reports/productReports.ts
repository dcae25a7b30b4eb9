import type { ProductRow } from '../../../src/operator/reports/products'
import { yuan } from '../../kernel/money'
import { minutes } from '../../university/statistics/studied'
import type { FiguresOf, ProductName } from './products'
import { reportRoutes, type Report } from './reportRoutes'
import { averagePrice, storeFigures } from './storeFigures'

const factColumns = {
  storeName: '门店名称',
  serviceName: '专属客服',
  clerkCount: '员工数量',
  lastLoginTime: '最后登录时间',
}

const reportOf = <Name extends ProductName>(
  product: Name,
  report: Omit<Report<FiguresOf<Name>>, 'figuresOf' | 'row'> & {
    row: (figures: FiguresOf<Name>) => Partial<ProductRow>
  },
) => reportRoutes({ ...report, figuresOf: (studio, store, period) => storeFigures(studio, store, period, product) })

/** How the stores use each product, and what that brings them. */
export const productReportEndpoints = [
  ...reportOf('erp', {
    list: 'findServiceErpReport',
    name: 'ERP报表',
    row: ({ orders, newCustomers, customers, income }) => ({
      erpOrderTotal: orders,
      newCustomerTotal: newCustomers,
      customerTotal: customers,
      averageMoney: averagePrice(income, orders),
    }),
    sums: ({ orders, income }, all) => ({
      total: all.filter((store) => store.orders || store.income).length,
      sumErpOrderTotal: orders,
      sumPaidAmount: yuan(income),
      sumAverageMoney: averagePrice(income, orders),
    }),
    columns: {
      ...factColumns,
      erpOrderTotal: '订单数量',
      newCustomerTotal: '新增客户数量',
      customerTotal: '客户总数量',
      averageMoney: '客单价',
    },
  }),
  ...reportOf('front', {
    list: 'findServiceSorvaneReport',
    name: 'Sorvane门店报表',
    row: ({ visits, packageViews, orders, income }) => ({
      visitCount: visits,
      browerNum: packageViews,
      orderNumber: orders,
      conversionPersent: `${((orders * 100) / (visits || 1)).toFixed(1)}%`,
      moneyTotal: yuan(income),
      averageMoney: averagePrice(income, orders),
    }),
    sums: ({ packages, orders, income }) => ({
      sumSeryCount: packages,
      sumOrderNumber: orders,
      sumMoneyTotal: yuan(income),
      sumAverageMoney: averagePrice(income, orders),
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
  ...reportOf('university', {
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
  ...reportOf('app', {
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
  ...reportOf('marketing', {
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
]
