import type { ReworkRow } from '../../src/delivery/reworks/reworks.api'
import type { ColumnSet } from '../common/area'
import { productIdBehind } from '../common/catalogue/productNumbers'
import { progressOf } from '../common/delivery/progress'
import type { Rework } from '../common/delivery/records'
import { orderRow } from '../common/orders/orderRow'
import { roundOf } from '../common/orders/records'
import { maskPhones } from '../common/organisation/phones'
import type { Page } from '../common/page'
import { isWithin } from '../kernel/days'
import { ok, route, type Call } from '../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../kernel/lists'
import { cents, sumOf, yuan } from '../kernel/money'
import { sortRows, type SortOrder } from '../kernel/sorting'

export const reworksMenu: Page = {
  directory: '流程',
  name: '返工记录',
  url: '/reworkRecords',
  sort: 80,
  // it shows what products cost
  roles: ['财务'],
}

export const reworkColumns: ColumnSet = {
  orderNum: { columnName: '订单号', width: 140, isSortable: 1 },
  customerName: { columnName: '客户姓名', width: 90 },
  productName: { columnName: '产品名称', width: 150 },
  reworkTime: { columnName: '返工时间', width: 160, isSortable: 1 },
  categoryName: { columnName: '返工类别', width: 90 },
  reworkRemark: { columnName: '返工原因', width: 190 },
  reworkImg: { columnName: '返工图片', width: 220 },
  dutyType: { columnName: '责任方', width: 80 },
  dutyNames: { columnName: '责任人', width: 140 },
  reworkClerkName: { columnName: '返工人', width: 90 },
  factoryName: { columnName: '厂家', width: 140 },
  productType: '产品类型',
  productNum: { columnName: '数量', width: 70 },
  purchasePrice: { columnName: '进价', isSortable: 1 },
  productPrice: { columnName: '售价', isSortable: 1 },
  customerMobile: { columnName: '客户电话', width: 124 },
  seryName: { columnName: '套系名称', width: 150 },
  arrears: { columnName: '欠款', isSortable: 1 },
}

type ReworkCall = Call<{ sort?: SortOrder[] }>

/** A row for each of its products. */
function rowsOf(call: ReworkCall, rework: Readonly<Rework>) {
  const { collection } = call
  const round = roundOf(call, rework)
  if (!round) return []
  const { orderNum, customerName, customerMobile, seryName, arrears } = orderRow(call, round)
  const order = { orderNum, customerName, customerMobile, seryName, arrears }
  return rework.orderDetailIdList
    .flatMap((detailId) => collection('orderProducts').find(detailId) ?? [])
    .map((product) => ({
      ...order,
      ...progressOf(call, product),
      id: `${rework.id}-${product.id}`,
      purchasePrice: Number(collection('products').find(productIdBehind(product.productId))?.purchasePrice) || 0,
      reworkId: rework.id,
      reworkTime: rework.createTime,
      reworkCategoryId: rework.categoryId,
      categoryName: collection('reworkCategories').find(rework.categoryId)?.categoryName ?? '',
      reworkRemark: rework.remark,
      reworkImg: rework.imgUrlList.join(','),
      reworkClerkName: collection('clerks').find(rework.clerkId)?.name ?? '',
      dutyType: rework.dutyType,
      dutyNames: rework.dutyClerks.map(({ clerkName }) => clerkName).join(','),
    }))
}
type Row = ReturnType<typeof rowsOf>[number]

/** The newest first, unless the query names another order. */
function findReworks(call: ReworkCall) {
  const rows = call
    .collection('reworks')
    .where({ storeId: call.store.id })
    .toSorted((one, other) => other.createTime.localeCompare(one.createTime) || other.id - one.id)
    .flatMap((rework) => rowsOf(call, rework))
  const found = filterRows(rows, call.body, {
    queryText: (row, text: string) => mentions(text, row.orderNum, row.customerName, row.customerMobile),
    productName: true,
    productTypeIds: 'productTypeId',
    factoryId: true,
    reworkCategoryId: true,
    reworkStartTime: ({ reworkTime }, start: string) => isWithin(reworkTime, start, ''),
    reworkEndTime: ({ reworkTime }, end: string) => isWithin(reworkTime, '', end),
  })
  return maskPhones(call, sortRows(found, call.body.sort), 'customerMobile')
}

function totalsOf(rows: Row[]) {
  const differing = (field: 'orderId' | 'reworkId') => new Set(rows.map((row) => row[field])).size
  const worth = (field: 'purchasePrice' | 'productPrice') =>
    yuan(sumOf(rows, (row) => cents(row[field]) * row.productNum))
  return {
    orderCount: differing('orderId'),
    orderReworkFrequency: differing('reworkId'),
    productCount: sumOf(rows, ({ productNum }) => productNum),
    totalPurchasePrice: worth('purchasePrice'),
    totalProductPrice: worth('productPrice'),
  }
}

const report = (name: string, dataOf: (rows: Row[], call: ReworkCall) => unknown) =>
  route<ReworkCall['body']>('post', `rework/${name}`, reworksMenu.url!, (call) => ok(dataOf(findReworks(call), call)))

export const reworkRecordEndpoints = [
  report('getRecordList', (rows, { body }) => pageOf(rows satisfies ReworkRow[], body)),
  report('getReworkTotal', totalsOf),
  report('newExportRecordList', (rows) => rows),
]
