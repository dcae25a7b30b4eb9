import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { codeTable } from '@/core/blocks'
import { mapData } from '@/core/request'
import { splitTypes } from '@facts/codes'
import * as codes from '@facts/money'
import type { Amount } from '../money'
import { loadSplitByPosts } from '../shares/shares.api'

/** What every store sells; a sale of a store's own type is paid as a second sale. */
export const saleKinds = codeTable(codes.saleKinds, { secondSale: '选片二销', shootingService: '拍摄服务' })

/** What a customer has bought at or after the selection. */
export interface AddOnSale extends RoundKey {
  id: number
  collectedTypeId: number
  secondSaleType: string
  productName?: string
  addProduct?: string
  scenicName: string
  receivables?: Amount
  received?: Amount
  arrears: Amount
  /** The sellers' names and ids, joined by commas; the department is the first one's. */
  payee: string
  payeeId: string | number
  departmentId: number
  createTime?: string
}

export interface NewSale extends RoundKey {
  secondSaleTypeId: number | string
  secondSaleType: string
  productId: number | ''
  productName: string
  productPrice: Amount
  /** The price that was agreed. */
  receivables: Amount
  addProduct: string
  scenicId: number | ''
  scenicName: string
  createTime: string
}

/** As it is noted during a selection: for products that the order has by then, and with only the main seller as its payee. */
type PlainSale = Pick<NewSale, keyof RoundKey | 'receivables' | 'addProduct'> &
  Pick<AddOnSale, 'payee' | 'payeeId'> & { detailIds: number[] }

export interface Seller {
  clerkId: number
  name: string
  storeId?: number
}

/** The first seller is the main one. */
export const addSale = (sale: NewSale | PlainSale, sellers: Seller[]) =>
  erpApi.post('sorvane/selectedFilm/addPickOrderTrade', {
    collectedType: '加挑收款',
    payeeId: sellers.map(({ clerkId }) => clerkId).join(','),
    payee: sellers.map(({ name }) => name).join(','),
    payeeClerks: sellers.map(({ storeId, clerkId, name }, place) => ({
      storeId,
      clerkId,
      clerkName: name,
      isMaster: place ? 0 : 1,
    })),
    ...sale,
  })

/** Who leads the selection; asked for with a `storeId`, by the setting of that store. */
export async function loadSelectors(query: RoundKey & { storeId?: number }) {
  const { storeId } = signedInUser()
  return mapData(await loadSplitByPosts({ ...query, type: splitTypes.late }), ({ selectClerks }) =>
    selectClerks.map(({ clerkId, clerkName }): Seller => ({ clerkId, name: clerkName, storeId })),
  )
}

export const removeSale = ({ id, growNum }: AddOnSale) =>
  erpApi.post('/sorvane/guest/payment/delAddPick', { id, growNum })

export const loadSaleTypes = () =>
  erpApi.get<{ id: number; secondSaleType: string }[] | null>('/sorvane/guest/payment/getSecondSaleTypes')

export const addSaleType = (secondSaleType: string) =>
  erpApi.post('/sorvane/guest/payment/addSecondSaleType', { secondSaleType })

export interface NewProduct {
  productName: string
  price: string
  productTypeId: number | ''
  imgUrl: string
}

export const loadProductTypes = () =>
  erpApi.post<{ id: number; value: string }[] | null>('product/dict/getData', undefined, {
    getData: { dictType: '3', code: 'PRODUCT_TYPE' },
  })

export const addProduct = (product: NewProduct) => erpApi.post('/product/addProduct', { unit: '1', ...product })

/** A product that is sold only as an add-on, at whatever price is agreed. */
export const addProductByName = (productName: string) =>
  erpApi.post('/product/addProduct', { dictType: '5', productName })
