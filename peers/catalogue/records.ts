import type { ChosenRegion } from '../../src/common/regions/region'

/** An entry of the store dictionaries, which hold product types, studios, payment methods and the like. */
export interface DictEntry {
  id: number
  /** 0: every store has it, and none can delete it. */
  storeId: number
  dictType: string
  value: string
  /** The entry above it; of a product type, the product category that it is filed in. 0 for none. */
  parentId: number
  /** Of price kinds, the entries above the package types. */
  dictCode?: string
  orderType?: number
  /** Of package types: their order, and 2 for a deleted one, which packages may still have. */
  rank?: number
  isDel?: number
}

export const dictTypes = {
  packageType: '2',
  productType: '3',
  sampleType: '10',
  sampleStyle: '12',
  studio: '23',
  /** What help is written about, and its kinds of questions. */
  helpProduct: '15',
  questionType: '21',
  /** What the operator's staff note about a store. */
  storeLabel: '33',
}

/** In which order a store has the entries of a list, below one entry or at the top. */
interface DictOrder {
  id: number
  storeId: number
  dictType: string
  parentId: number
  entryIds: number[]
}

interface ProductCategory {
  id: number
  storeId: number
  categoryName: string
}

export interface Product {
  id: number
  storeId: number
  /** The store that it was shared from; the own one otherwise. */
  sourceStoreId: number
  productName: string
  productPrice: string
  purchasePrice: string
  imgUrl: string
  categoryId: number | ''
  productTypeId: number
  pNumber: string
  remark: string
  factoryId: number | ''
  /** 0 on the shelf, 1 taken off. */
  status: number
}

export interface Factory extends ChosenRegion {
  id: number
  storeId: number
  factoryName: string
  address: string
  userName: string
  mobile: string
  isDel: number
}

declare module '../kernel/records' {
  interface RecordKinds {
    dictEntries: DictEntry
    dictOrders: DictOrder
    productCategories: ProductCategory
    products: Product
    factories: Factory
  }
}
