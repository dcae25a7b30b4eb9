import { codeTable } from '@/core/blocks'
import * as codes from '@facts/orders'
import type { OrderRow } from '../order-lists'

export const productStates = codeTable(codes.productStates, {
  waiting: { text: '未发出', color: 'info' },
  sent: { text: '已发出', color: 'warning' },
  inStore: { text: '已到店', color: 'primary' },
  mailed: { text: '已邮寄', color: 'primary' },
  reworked: { text: '已返工', color: 'danger' },
  taken: { text: '已取件', color: 'success' },
})

const step = <const Flag extends string>(flag: Flag, word: string) => ({
  flag,
  states: codeTable([
    { code: '0', text: `未${word}` },
    { code: '1', text: `已${word}` },
  ]),
})

/** The steps of a product to its customer: the flag that tells of each, and what its two values are called. */
export const progressSteps = {
  send: step('isSended', '发出'),
  rework: step('isReturned', '返工'),
  arrive: step('isBack', '到店'),
  mail: step('isPost', '邮寄'),
  receive: step('isReceive', '收件'),
  take: step('isTaked', '取走'),
}
export type Step = keyof typeof progressSteps
type Flag = (typeof progressSteps)[Step]['flag']
/** Not every service knows that a product was received by mail. */
type ProgressFlags = Record<Exclude<Flag, 'isReceive'>, string | number> & { isReceive?: string | number }

export const isDone = (product: Partial<ProgressFlags>, step: Step) => Number(product[progressSteps[step].flag]) === 1

export const isWithCustomer = (product: Partial<ProgressFlags>) => isDone(product, 'mail') || isDone(product, 'take')

/** It is on its way: the factory has it, or had it. */
export const hasBegun = ({ productStatus }: Pick<Product, 'productStatus'>) =>
  productStates.has(productStatus) && !productStates.is(productStatus, 'waiting')

/** Products with how far they are, for a question about them. */
export const withStates = (products: readonly Pick<Product, 'productName' | 'productStatus'>[]) =>
  products.map(({ productName, productStatus }) => `「${productName}」${productStates.text(productStatus)}`).join('、')

export interface MadeBy {
  /** Lists tell only the name. */
  factoryId?: number | '' | null
  factoryName: string | null
}

/** Where a product of a round is. The service keeps it: the page sends steps, never a state. */
export interface Product
  extends
    MadeBy,
    ProgressFlags,
    Record<`${'sended' | 'returned' | 'back' | 'post' | 'taked'}Time` | 'postNumber', string> {
  receiveTime?: string
  id: number
  growNum: number
  productName: string
  productNum: number
  productStatus: number
}

/** The row of a list from which a round's products are opened. */
export type ProgressRow = Pick<
  OrderRow,
  'orderId' | 'growNum' | 'orderNum' | 'customerId' | 'customerName' | 'customerMobile'
> & { arrangeNum?: string; productName?: string; detailId?: number }

export const identityOf = ({ orderId, growNum, orderNum, customerId, customerName, customerMobile }: ProgressRow) => ({
  orderId,
  growNum,
  orderNum,
  customerId,
  customerName,
  mobile: customerMobile,
})

export const factoryText = ({ factoryName }: MadeBy) => factoryName || '无厂家'

/** The factories that occur among some products, for a header filter. */
export function factoriesAmong(products: readonly MadeBy[]) {
  const named = products.flatMap(({ factoryId: value, factoryName: label }) => (value && label ? { value, label } : []))
  return [...new Map(named.map((choice) => [choice.value, choice])).values()]
}
