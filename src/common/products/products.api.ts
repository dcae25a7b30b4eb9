import type { CascaderOption } from 'element-plus'
import { erpApi } from '@/common/apis'
import { mapData, withLists } from '@/core/request'

/** A product of the store, as the pickers read it. */
export interface CatalogueProduct {
  id: number
  productId: number
  productName: string
  productPrice: string
  /** Its size, material and the like. */
  pNumber: string
  imgUrl: string
  productType: string
  productTypeId: number
  remark: string
}

export interface ProductCategories {
  categoryList: {
    id: number
    categoryName: string
    innerCount: number
    productTypes: { productTypeId: number; productType: string }[]
  }[]
  /** Types that are filed in no category. */
  productTypes: { id: number; value: string }[]
}

/** Price and size come under either of two names. */
type SentProduct = CatalogueProduct & { price?: string; pnumber?: string }

/** The products on the shelf; no type ids stand for all types. */
export const findProducts = async (productName: string, productTypeIds: number[]) =>
  mapData(
    await erpApi.post<SentProduct[] | { content?: SentProduct[] | null } | null>(
      'product/getList',
      {
        isAll: 1,
        status: 0,
        productTypeIds,
        productName,
      },
      { fields: { productPrice: 'text' } },
    ),
    (found): CatalogueProduct[] =>
      (Array.isArray(found) ? found : (found?.content ?? [])).map(({ price = '', pnumber = '', ...product }) => ({
        ...product,
        productName: product.productName ?? '',
        productPrice: product.productPrice ?? price,
        pNumber: product.pNumber ?? pnumber,
      })),
  )

export async function loadProductCategories() {
  const result = await erpApi.get<ProductCategories | null>('/product/getProductCategory')
  return mapData(withLists(result, 'categoryList', 'productTypes'), (reply): ProductCategories => {
    const { categoryList = [], productTypes = [] } = reply ?? {}
    // one category without a list of types leaves the others theirs
    return { productTypes, categoryList: categoryList.map((one) => ({ ...one, productTypes: one.productTypes ?? [] })) }
  })
}

/** The category that the services don't know: it holds the types that nobody has filed. */
export const unfiledCategory = 99999999999999

/** Categories with their product types, for a cascader. */
export function productTypeOptions({ categoryList, productTypes }: ProductCategories): CascaderOption[] {
  const filed = categoryList.filter(({ innerCount }) => innerCount !== 0)
  const unfiled = productTypes.map(({ id, value }) => ({ value: id, label: value }))
  return [
    ...filed.map((category) => ({
      value: category.id,
      label: category.categoryName,
      children: category.productTypes.map((type) => ({ value: type.productTypeId, label: type.productType })),
    })),
    // without any it would be a choice that narrows nothing
    ...(unfiled.length ? [{ value: unfiledCategory, label: '未分类', children: unfiled }] : []),
  ]
}
