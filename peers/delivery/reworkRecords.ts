import type { ReworkRow } from '../../src/delivery/reworks/reworks.api'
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
