import { erpApi, openPlatform } from '@/common/apis'
import { mapData } from '@/core/request'
import { roundKeyOf, type RoundKey } from '../rounds/round'
import { identityOf, type MadeBy, type Product, type ProgressRow, type Step } from './product'

/** How far the products of a round are, for whoever only looks. */
export const loadProgress = ({ orderId, growNum }: RoundKey) =>
  erpApi.post<Product[] | null>('/sorvane/erpOrder/product', { orderId, growNum })

export const loadProducts = (row: ProgressRow) =>
  erpApi.post<Product[]>('/sorvane/erpOrder/product', {
    ...identityOf(row),
    productName: row.productName,
    detailId: row.detailId,
  })

/** A product of any order, with the step that it waits for: here `productStatus` is a text. */
export interface WaitingProduct extends RoundKey, MadeBy {
  detailId: number
  customerId: number
  customerName: string
  mobile: string
  productName: string
  productNum?: number
  productStatus: string
  isPost: string | number
}

const loadWaiting = async (path: string, body: object) =>
  mapData(
    await erpApi.post<{ productList: WaitingProduct[] | null } | null>(path, body, {
      fields: { productStatus: 'text' },
    }),
    (found) => found?.productList ?? [],
  )

export const loadWaitingProducts = (orderDetailIds: readonly (number | undefined)[]) =>
  loadWaiting('sorvane/erpOrder/getProductList', { orderDetailIds })

export const loadWaitingOfRounds = (rounds: readonly RoundKey[]) =>
  loadWaiting('sorvane/erpOrder/getOrderProductList', { orderParamsList: rounds.map(roundKeyOf) })

/** The steps that share the two calls for states. "isReturnd" is how the service spells it. */
const flags = {
  send: { flag: 'isSend', type: 1 },
  rework: { flag: 'isReturnd', type: 2 },
  arrive: { flag: 'isBack', type: 3 },
  take: { flag: 'isTaked', type: 4 },
}
const noFlags = { isSend: '0', isReturnd: '0', isBack: '0', isTaked: '0' }

export interface Move {
  step: Step
  /** False takes the step back. */
  done: boolean
  products: readonly Product[]
  /** From a cell's menu, which has a call of its own. */
  byMenu?: boolean
  factoryId?: number
  postNumber?: string
}

/** Mail and receipt have calls of their own. */
function moveByMail({ orderId, growNum }: ProgressRow, products: readonly Product[], path: string, state: object) {
  const orderDetailIdList = products.map(({ id }) => id)
  return openPlatform.post(`order/sorvane/hairpiece/${path}`, { orderId, growNum, orderDetailIdList, ...state })
}

export function moveProducts(row: ProgressRow, { step, done, products, byMenu, factoryId, postNumber }: Move) {
  const value = Number(done)
  if (step === 'mail') {
    return moveByMail(row, products, 'postProduct', { isPost: value, postNumber: done ? postNumber : 0 })
  }
  if (step === 'receive') return moveByMail(row, products, 'receiveProduct', { isReceive: value })
  const { flag, type } = flags[step]
  const body = { ...identityOf(row), ...noFlags, detailIds: products.map(({ id }) => id), factoryId }
  return byMenu || !done
    ? erpApi.post('/sorvane/hairpiece/updateProductStatus2', { ...body, type, [flag]: value })
    : erpApi.post('/sorvane/hairpiece/updateProductStatus', { ...body, [flag]: '1' })
}

export const changeFactory = (id: number, factoryId: number) =>
  erpApi.post('/sorvane/hairpiece/updateProductFactory', { id, factoryId })

interface ReworkRecord {
  orderId: number
  orderDetailIdList: number[]
  categoryId: number | ''
  clerkId: number | ''
  clerkStoreId: number | ''
  remark: string
  imgUrlList: string[]
  growNum?: number
  dutyType?: string
  /** A factory stands here too, under its id and name. */
  dutyClerks?: { type: string; clerkId: number; clerkName: string }[]
}

export const saveRework = (record: ReworkRecord) => openPlatform.post('order/rework/record/save', record)

export const loadReworkCategories = () =>
  openPlatform.get<{ id: number; categoryName: string }[]>('order/rework/category/list')

export const addReworkCategory = (categoryName: string) =>
  openPlatform.post('order/rework/category/save', { id: null, categoryName })
