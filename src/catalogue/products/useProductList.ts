import Decimal from 'decimal.js'
import { ref } from 'vue'
import { runAction, usePagedList } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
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
      send: () => saveShelfState(id, status),
      okText: shelfStates.is(status, 'off') ? '产品下架成功' : '产品上架成功',
      after: list.reload,
    })

  async function remove({ id }: Product) {
    if (!(await ask('此操作将删除该产品，是否继续?'))) return void toast.info('已取消删除')
    const result = await deleteProduct(id)
    if (result.ok) toast.success(result.msg)
    await list.reload() // after a refusal too: somebody else may have deleted it
  }

  return { list, ticked, setShelfState, remove }
}
