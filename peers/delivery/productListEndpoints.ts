import type { ProductRow } from '../../src/delivery/pickup/pickup.api'
import { productMovers } from '../common/callers'
import { ok, route } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { countProducts, listedProducts, soldProducts, type ProductQuery } from './productList'
import { sendOutPage } from './sendOutPage'

export const productListEndpoints = [
  route<ProductQuery>('post', 'sorvane/hairpiece/list', productMovers, (call) => {
    if (!('columnType' in call.body)) return sendOutPage(call)
    const page = pageOf(soldProducts(call, call.body), call.body)
    return ok({ ...page, content: listedProducts(call, page.content) satisfies ProductRow[] })
  }),
  route('post', 'sorvane/hairpiece/productCount', productMovers, countProducts),
  route<ProductQuery>('post', 'sorvane/hairpiece/newExportList', productMovers, (call) =>
    ok(listedProducts(call, soldProducts(call, call.body)) satisfies ProductRow[]),
  ),
]
