import { crmApi } from '@/common/apis'

export interface CustomerOrder {
  orderId: number
  orderNum: string
}

const shootingOrders = '1'
export const loadCustomerOrders = (customerId: number) =>
  crmApi.post<CustomerOrder[] | null>('/customer/order/list', { customerId, orderType: shootingOrders })

type Line<Field extends string> = Record<Field, string | number>
export type Round = { growNum: number } & Line<
  'arrangeNum' | 'seryName' | 'orderStatus' | 'photographerTime' | 'ruDi' | 'ruCe'
>
export type Spot = Line<'scenicName' | 'photographerTime' | 'photographer' | 'dresser' | 'guidance' | 'status'>
type PhotoWork = Line<'stageName' | 'status' | 'clerkName' | 'planDate' | 'finishDate'>
export type Product = Line<'productName' | 'pNumber' | 'productNum' | 'sendedTime' | 'backTime' | 'takedTime'>

const read = <T>(...parts: (string | number)[]) => crmApi.get<T | null>(`customer/erpOrder/${parts.join('/')}`)

export const loadRounds = (orderId: number) => read<Round[]>('growInfo', orderId)
export const loadSpots = (orderId: number, growNum: number) =>
  read<{ orderPhotoArrangeInfo: Spot[] | null }>('arrangeInfo', orderId, growNum)
export const loadPhotoWork = (orderId: number, growNum: number) => read<PhotoWork[]>('imgInfo', orderId, growNum)
export const loadProducts = (orderId: number, growNum: number) => read<Product[]>('hairPiece', orderId, growNum)
