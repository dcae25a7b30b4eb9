import { erpApi } from '@/common/apis'
import type { StoreShare } from '@/common/sharing'
import { codeTable, sendKnowing, type CodeOf, type Loss, type Page } from '@/core/blocks'
import type { DictionaryEntry } from '@/core/fields'
import { idFrom } from '@/core/helpers/numbers'
import { mapData } from '@/core/request'

export const shelfStates = codeTable({
  on: { code: 0, text: '已上架', color: 'success' },
  off: { code: 1, text: '已下架', color: 'info' },
})

/** Which price a search is about. */
export const priceKinds = codeTable([
  { code: 1, text: '售价' },
  { code: 2, text: '进价' },
])

/** What staff enter of a product. Amounts are texts, so that they stay exact. */
export interface ProductForm {
  /** None on a new product. */
  id?: number
  productName: string
  productPrice: string
  purchasePrice: string
  categoryId: number | ''
  productTypeId: number | ''
  /** Its size, material and the like. */
  pNumber: string
  remark: string
  factoryId: number | ''
  imgUrl: string
}

export interface Product extends ProductForm {
  id: number
  categoryName: string
  productType: string
  status: CodeOf<typeof shelfStates>
  sourceStoreName: string
}

export interface ProductQuery {
  productName: string
  productTypeIds: number[]
  productTypeId: ''
  lowPrice: string
  hightPrice: string
  priceType: CodeOf<typeof priceKinds>
  status: typeof shelfStates.codes.on | ''
  sourceStoreIds?: number[]
}

export const loadProducts = (query: ProductQuery) =>
  erpApi.post<Page<Product>>('product/getList', query, { fields: { productPrice: 'text', purchasePrice: 'text' } })
/** May hold more than the form shows; it goes back whole. */
export const loadProduct = (id: number) =>
  erpApi.get<ProductForm>(`product/getProductInfo/${id}`, undefined, {
    fields: { productPrice: 'text', purchasePrice: 'text' },
  })
export const saveProduct = (form: ProductForm) => erpApi.post('product/addProduct', form)
export const saveShelfState = (id: number, status: Product['status']) =>
  erpApi.post('product/updateStatus', { id, status })
export const deleteProduct = (id: number) => erpApi.post('product/delete', { id })
export const shareProducts = (products: Product[], syncStoreIds: number[]) =>
  erpApi.post<StoreShare[] | null>('product/syncProducts', {
    productIds: products.map(({ id }) => id),
    syncStoreIds,
    status: '1',
  })

export const addCategory = (categoryName: string) => erpApi.post('product/addProductCategory', { categoryName })
export const deleteCategory = (id: number) => erpApi.post('product/deleteProductCategory', { id, type: 1 })

/** A new type, or with its id one that exists already, in a category. */
export const fileType = (parentId: number, productType: string, productTypeId?: number) =>
  erpApi.post('product/addProductCategory', { parentId, productType, productTypeId })
/** Takes a type out of its category; it stays a type. */
export const unfileType = (id: number) => erpApi.post('product/deleteProductCategory', { id, type: 2 })

export const loadProductTypes = () =>
  erpApi.post<DictionaryEntry[]>('product/dict/getData', undefined, { getData: { dictType: 3 } })
/** Nobody would find its products any more. */
async function productsOf(productTypeId: DictionaryEntry['id']): Loss {
  const query = { productTypeIds: [idFrom(productTypeId)], pageNumber: 1, pageSize: 1 }
  return mapData(await erpApi.post<Page<Product> | null>('product/getList', query), (filed) => {
    const count = filed?.totalElements
    return count ? `该类型下还有 ${count} 个产品，不能删除` : undefined
  })
}
/** Only a type without products goes for good. */
export const deleteProductType = (id: DictionaryEntry['id']) =>
  sendKnowing({ rule: () => productsOf(id), ask: '仍要删除吗？' }, () => erpApi.del(`product/dict/del/${id}`))
