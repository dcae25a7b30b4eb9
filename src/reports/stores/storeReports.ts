import { openPlatform, storeApi } from '@/common/apis'
import { amountColumn, type GridColumn } from '@/core/grid'
import {
  customerSources,
  loadCustomers,
  loadOrderSources,
  loadRevenue,
  namedChannels,
  type Load,
  type StoreRow,
} from './stores.api'

interface StoreReport {
  load: Load
  service: typeof storeApi
  columns: GridColumn<StoreRow>[]
  /** Of the pages, the first one at first; none where all rows come at once. */
  sizes?: number[]
  /** The report can be narrowed by region and by method of payment. */
  isOfMoney?: true
}

const centred = { align: 'center', minWidth: 110 } as const
const count = (field: string, title = field): GridColumn<StoreRow> => ({ field, title, ...centred })
const amount = (field: string, title: string): GridColumn<StoreRow> => ({ field, title, ...amountColumn })
const storeName: GridColumn<StoreRow> = { ...count('storeName', '门店名称'), minWidth: 134 }

/** Stores side by side, by the name in their route. */
export const storeReports = {
  revenue: {
    load: loadRevenue,
    service: storeApi,
    sizes: [1, 50, 100, 300],
    isOfMoney: true,
    columns: [
      storeName,
      amount('paidAmount', '总业绩'),
      amount('earnestMoney', '订单定金'),
      amount('addPickPrice', '订单补款'),
      amount('peaMory', '后期收入'),
      amount('totalAmount', '会员充值'),
      amount('consumpAmount', '实销金额'),
      amount('balance', '卡内余额'),
    ],
  },
  customers: {
    load: loadCustomers,
    service: storeApi,
    sizes: [10, 50, 100, 300],
    columns: [storeName, count('customerNum', '客户总数'), ...customerSources.map((name) => count(name))],
  },
  orderSources: {
    load: loadOrderSources,
    service: openPlatform,
    columns: [
      count('source', '订单来源'),
      count('xiaoOrderNum', '有效订单'),
      count('systemLuRu', '系统录入'),
      count('sorvaneYuyue', '线上预约'),
      count('memberAccount', '储值订单'),
      count('arrars', '欠款订单'),
      ...[...namedChannels, '其他'].map((name) => count(name)),
    ],
  },
} satisfies Record<string, StoreReport>

export const storeReport = (name: keyof typeof storeReports): StoreReport => storeReports[name]
