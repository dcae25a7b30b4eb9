import Decimal from 'decimal.js'
import { ref } from 'vue'
import { runAction, runDelete, sendChange, usePagedList } from '@/core/blocks'
import {
  deleteProduct,
  loadProducts,
  saveShelfState,
  shelfStates,
  type Product,
  type ProductQuery,
} from './products.api'

export function useProductList() {
  const list = usePagedList({
    load: loadProducts,
    defaults: (): ProductQuery => ({
      productName: '',
      productTypeIds: [],
      productTypeId: '',
      lowPrice: '',
      hightPrice: '',
      priceType: 1,
      status: '',
    }),
    check: ({ lowPrice, hightPrice }) =>
      lowPrice && hightPrice && new Decimal(hightPrice).lt(lowPrice) && '最大金额不能小于最小金额',
  })
  const ticked = ref<Product[]>([])

  const setShelfState = (status: Product['status'], { id }: Product) =>
    runAction({
      ask: shelfStates.is(status, 'off') ? '此操作将下架该产品, 是否继续?' : undefined,
      declinedText: '已取消',
      send: () => sendChange(saveShelfState(id, status)),
      okText: shelfStates.is(status, 'off') ? '产品下架成功' : '产品上架成功',
      after: list.reload,
    })

  const remove = ({ id }: Product) =>
    runDelete({
      ask: '此操作将删除该产品，是否继续?',
      send: () => deleteProduct(id),
      okText: true,
      after: list.reload,
    })

  return { list, ticked, setShelfState, remove }
}
