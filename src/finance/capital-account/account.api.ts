import { erpApi } from '@/common/apis'
import { codeTable, optionSource, type Page, type PageRequest } from '@/core/blocks'

/** In yuan. The balance can be withdrawn, the frozen part is on its way out. */
export interface AccountFigures {
  totalFee?: number | string
  balanceFee: number | string
  settleFee: number | string
  freezeFee: number | string
}

export const paymentSources = codeTable([
  { code: '0', text: '全部' },
  { code: '1', text: 'Sorvane门店' },
  { code: '2', text: 'Orvenna' },
  { code: '4', text: 'Sorvane影楼' },
  { code: '3', text: '其他' },
])

export const blankPaymentQuery = () => ({
  queryText: '',
  orderSourceType: '0',
  orderType: '' as number | '',
  minAmount: '',
  maxAmount: '',
  minPayTime: '',
  maxPayTime: '',
})
export type PaymentQuery = ReturnType<typeof blankPaymentQuery>

/** Money that came in online; its columns are the service's. */
export interface OnlinePayment {
  orderNum: string
  amount: number
  payTime: string
}
export const paymentColumns = 46

const path = '/sorvane/capital'

export const loadOwnFigures = () => erpApi.get<AccountFigures | null>(`${path}/getCaptitalTitle`)
export const loadFiguresOf = (storeId: number) =>
  erpApi.get<AccountFigures | null>(`${path}/getCashCaptital`, { storeId })
export const loadPayments = (query: PaymentQuery & PageRequest) =>
  erpApi.post<Page<OnlinePayment>>(`${path}/list`, query)
export const orderTypes = optionSource(() =>
  erpApi.get<{ serviceType: number; serviceName: string }[]>(`${path}/getOrderTypes`),
)
/** The address of the file. */
export const loadStatement = (storeId: number) => erpApi.get<string>(`${path}/downloadCapitalDetail`, { storeId })
