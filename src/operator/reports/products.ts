import { amountColumn, countColumn, type GridColumn } from '@/core/grid'
import { moneyText } from '@/core/helpers/numbers'

/** A store in the report of a product. Each product has fields of its own. */
export interface ProductRow {
  id: number
  storeName: string
  /** 1: it has left since, and only its figures are there. */
  isClosed?: number
  serviceName?: string
  clerkCount?: number
  lastLoginTime?: string
  erpOrderTotal?: number
  newCustomerTotal?: number
  customerTotal?: number
  averageMoney?: number
  visitCount?: number
  browerNum?: number
  orderNumber?: number
  conversionPersent?: string
  moneyTotal?: number
  /** Two names for the same: of the university, and of the app. */
  usersNumber?: number
  userNumber?: number
  /** Minutes. */
  totalPeriod?: number
  studyPlanTotal?: number
  exerciseTotal?: number
  examTotal?: number
  shareCount?: number
  recordCount?: number
  clueCount?: number
  customerCount?: number
  userCount?: number
  payAmount?: number
}

/** One of a store's staff in the store's data. */
export interface StaffRow {
  clerkId: number
  name: string
  /** 1: has been deleted since, and only the figures are there. */
  isDel?: number
  roleName: string
  account: string
  registTime: string
  shareCount?: number
  recordCount?: number
  clueCount?: number
  customerCount?: number
  saleChanceCount?: number
  moneyTotal?: number
  orderCount?: number
  paidAmount?: number
  courseNum?: number
  /** Minutes. */
  totalPeriod?: number
  planCount?: number
  exerciseCount?: number
  examCount?: number
}

/** A sum of a report, by its field in the reply: an amount, or a count. */
export interface Total {
  label: string
  field: string
  isCount?: true
}

/** What the dashboard shows as a chart, and as a list of the best stores. */
export interface DashboardFigure {
  id: number
  name: string
  path: string
  /** Where today's rows come from, if not from there. */
  todayPath?: string
  /** Of the chart's rows. */
  field: string
  best: { label: string; field: string; unit?: string }
}

export interface Product {
  name: string
  /** Of all stores. */
  report: {
    path: string
    columns: GridColumn<ProductRow>[]
    /** The rows tell nothing of a store's staff, and lead nowhere. */
    isBare?: true
    totals: Total[]
  }
  /** Of one store, by its staff. */
  staff?: { path: string; columns: GridColumn<StaffRow>[]; totals: Total[] }
  figures?: DashboardFigure[]
}

export type Sums = Record<string, number | null | undefined>
/** Nothing where the service doesn't tell it. */
export function sumText({ field, isCount }: Total, sums: Sums | null | undefined) {
  const sum = sums?.[field] ?? ''
  return isCount && sum !== '' ? String(Number(sum)) : moneyText(sum)
}

const share = { width: undefined, minWidth: 96 } as const
const count = { ...countColumn, ...share } as const
const amount = { ...amountColumn, ...share } as const

/** All that stores use of the operator's, with what is counted of it. */
export const products = {
  erp: {
    name: 'ERP',
    report: {
      path: 'findServiceErpReport',
      columns: [
        { field: 'erpOrderTotal', title: '订单数量', ...count },
        { field: 'newCustomerTotal', title: '新增客户数量', ...count },
        { field: 'customerTotal', title: '客户总数量', ...count },
        { field: 'averageMoney', title: '客单价', ...amount },
      ],
      totals: [
        { label: '活跃门店数', field: 'total', isCount: true },
        { label: '开单数量', field: 'sumErpOrderTotal', isCount: true },
        { label: '成交金额', field: 'sumPaidAmount' },
        { label: '客单价', field: 'sumAverageMoney' },
      ],
    },
    staff: {
      path: 'findErpData',
      columns: [
        { field: 'orderCount', title: '订单数量', ...count },
        { field: 'paidAmount', title: '订单收入', ...amount },
        { field: 'customerCount', title: '客户总数量', ...count },
      ],
      totals: [
        { label: '订单总计', field: 'orderCount', isCount: true },
        { label: '订单收入总计', field: 'orderMoneyCount' },
        { label: '客户总计', field: 'storeCustomerCount', isCount: true },
      ],
    },
    figures: [
      {
        id: 1,
        name: '业绩收入',
        path: 'sorvane/micro/erp/income',
        field: 'amount',
        best: { label: '业绩收入', field: 'amount', unit: '元' },
      },
      {
        id: 2,
        name: '订单数量',
        path: 'sorvane/micro/erp/order/count',
        field: 'orderCount',
        best: { label: '订单数量', field: 'orderCount' },
      },
      {
        id: 3,
        name: '客户数量',
        path: 'sorvane/micro/erp/consumer/count',
        field: 'consumerCount',
        best: { label: '客户数量', field: 'consumerCount' },
      },
      {
        id: 4,
        name: '客单价',
        path: 'sorvane/micro/erp/pricePer',
        field: 'pricePer',
        best: { label: '客单价', field: 'per', unit: '元' },
      },
    ],
  },

  front: {
    name: 'Sorvane门店',
    report: {
      path: 'findServiceSorvaneReport',
      columns: [
        { field: 'visitCount', title: '进客量', ...count },
        { field: 'browerNum', title: '套系查看次数', ...count },
        { field: 'orderNumber', title: '订单数量', ...count },
        { field: 'conversionPersent', title: '转化率', ...count },
        { field: 'moneyTotal', title: '订单收入', ...amount },
        { field: 'averageMoney', title: '客单价', ...amount },
      ],
      totals: [
        { label: '产品套系数量', field: 'sumSeryCount', isCount: true },
        { label: '开单数量', field: 'sumOrderNumber', isCount: true },
        { label: '成交金额', field: 'sumMoneyTotal' },
        { label: '客单价', field: 'sumAverageMoney' },
      ],
    },
    figures: [
      {
        id: 5,
        name: '浏览量',
        path: 'sorvane/micro/visit/count',
        field: 'visitCount',
        best: { label: '浏览量', field: 'visitCount' },
      },
      {
        id: 6,
        name: '订单数量',
        path: 'sorvane/micro/order/count',
        field: 'orderCount',
        best: { label: '订单数量', field: 'orderCount' },
      },
      {
        id: 7,
        name: '客单价',
        path: 'sorvane/micro/pricePer',
        field: 'pricePer',
        best: { label: '客单价', field: 'per', unit: '元' },
      },
    ],
  },

  university: {
    name: 'Vessamoor',
    report: {
      path: 'findServiceUniversityReport',
      columns: [
        { field: 'usersNumber', title: '使用人数', ...count },
        { field: 'totalPeriod', title: '观看总时长', ...count },
        { field: 'studyPlanTotal', title: '学习计划次数', ...count },
        { field: 'exerciseTotal', title: '题库练习次数', ...count },
        { field: 'examTotal', title: '考试次数', ...count },
      ],
      totals: [
        { label: '观看时长', field: 'sumTotalPeriod', isCount: true },
        { label: '学习计划次数', field: 'sumStudyPlanTotal', isCount: true },
        { label: '题库练习次数', field: 'sumExerciseTotal', isCount: true },
        { label: '考试次数', field: 'sumExamTotal', isCount: true },
      ],
    },
    staff: {
      path: 'findUniversityData',
      columns: [
        { field: 'courseNum', title: '观看课程数量', ...count },
        { field: 'totalPeriod', title: '观看总时长', ...count },
        { field: 'planCount', title: '学习计划次数', ...count },
        { field: 'exerciseCount', title: '题库练习次数', ...count },
        { field: 'examCount', title: '考试次数', ...count },
      ],
      totals: [{ label: '观看课程时长统计', field: 'storeCourseTimeTotal', isCount: true }],
    },
    figures: [
      {
        id: 8,
        name: '观看时长',
        path: 'sorvane/micro/college/progress',
        field: 'progress',
        best: { label: '观看时长', field: 'progress', unit: '秒' },
      },
    ],
  },

  app: {
    name: 'Sorvane影楼',
    report: {
      path: 'findServiceStudioReport',
      columns: [
        { field: 'userNumber', title: '使用人数', ...count },
        { field: 'shareCount', title: '分享次数', ...count },
        { field: 'recordCount', title: '浏览数量', ...count },
        { field: 'clueCount', title: '线索数量', ...count },
        { field: 'customerCount', title: '获客数量', ...count },
      ],
      totals: [
        { label: '分享次数', field: 'sumShareCount', isCount: true },
        { label: '浏览数量', field: 'sumRecordCount', isCount: true },
        { label: '线索数量', field: 'sumClueCount', isCount: true },
        { label: '获客数量', field: 'sumCustomerCount', isCount: true },
      ],
    },
    staff: {
      path: 'findAppData',
      columns: [
        { field: 'shareCount', title: '累计分享数', ...count },
        { field: 'recordCount', title: '累计浏览量', ...count },
        { field: 'clueCount', title: '累计线索数', ...count },
        { field: 'customerCount', title: '累积客户数', ...count },
        { field: 'saleChanceCount', title: '销售机会', ...count },
        { field: 'moneyTotal', title: '金额', ...amount },
      ],
      totals: [
        { label: '分享数总计', field: 'storeShareCount', isCount: true },
        { label: '浏览量总计', field: 'storeRecordCount', isCount: true },
        { label: '线索总计', field: 'storeClueCount', isCount: true },
        { label: '潜在客户总计', field: 'clueCustomerCount', isCount: true },
        // the rows call their shares so
        { label: '销售机会总计', field: 'shareCount', isCount: true },
        { label: '金额总计', field: 'shareMoneyCount' },
      ],
    },
  },

  marketing: {
    name: '营销活动',
    report: {
      path: 'findServiceMarketReport',
      isBare: true,
      columns: [
        { field: 'recordCount', title: '活动访问量', ...count },
        { field: 'shareCount', title: '分享次数', ...count },
        { field: 'userCount', title: '报名人数', ...count },
        { field: 'payAmount', title: '付款金额', ...amount },
      ],
      totals: [
        { label: '活动访问量', field: 'sumRecordCount', isCount: true },
        { label: '分享次数', field: 'sumShareCount', isCount: true },
        { label: '付款金额', field: 'sumPayAmount' },
      ],
    },
    figures: [
      {
        id: 9,
        name: '总收入',
        path: 'sorvane/micro/pemberlo/income',
        todayPath: 'sorvane/micro/pemberlo/order/count',
        field: 'amount',
        best: { label: '业绩收入', field: 'amount', unit: '元' },
      },
      {
        id: 10,
        name: '总单数',
        path: 'sorvane/micro/pemberlo/order/count',
        field: 'orderCount',
        best: { label: '订单数量', field: 'orderCount' },
      },
    ],
  },
} satisfies Record<string, Product>
export type ProductName = keyof typeof products

/** The products of which so much is known, as chips. */
export const productChips = (has?: 'staff' | 'figures') =>
  (Object.entries(products) as [ProductName, Product][]).flatMap(([id, product]) =>
    !has || product[has] ? { id, name: product.name } : [],
  )
