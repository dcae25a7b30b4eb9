import { erpApi } from '@/common/apis'

type Text = string | null
type Amount = number | string | null

export interface VoucherFlow {
  id: number
  paymentTime?: Text
  status: string | number
  /** 1: voided. */
  cancelStatus?: number | string | null
  collectionType?: Text
  serviceNames?: string[] | null
  /** Of other income and expense: the subject's first and third level. */
  categoryName?: Text
  categoryName3?: Text
  /** Positive in refunds too. */
  received: Amount
  payMethod?: Text
  saleName?: Text
  /** Who took the money. */
  clerkName?: Text
  serialNumber?: Text
  otherOrderNum?: Text
}

export interface VoucherRecord {
  storeName?: Text
  storePhone?: Text
  storeAddress?: Text
  orderNum?: Text
  isMember?: number | string | null
  memberNumber?: Text
  balance?: Amount
  customerName?: Text
  customerMobile?: Text
  dateOfPrinting?: Text
  receivables?: Amount
  received?: Amount
  arrears?: Amount
  /** The order's clerk, and the cashier. */
  clerkName?: Text
  shouYin?: Text
  flows?: VoucherFlow[] | null
}

/** Flows, or one row of the list of other income and expense. */
export type VoucherQuery = { ids: (number | string)[] } | { otherOrderNum: string; id: number | string }

/** Paper shows them with the decimals that they are sent with. */
const amounts = { receivables: 'text', received: 'text', arrears: 'text', balance: 'text' } as const

export const loadVoucher = (query: VoucherQuery) =>
  erpApi.post<VoucherRecord | null>('/sorvane/guest/payment/smallTriptych', query, { fields: amounts })
