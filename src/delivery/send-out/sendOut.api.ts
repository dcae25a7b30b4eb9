import { erpApi } from '@/common/apis'
import type { OrderRow, StageStatusField } from '@/common/order-lists'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'

/** One product of a round. */
export interface SendOutRow
  extends
    Pick<OrderRow, 'orderId' | 'orderNum' | 'customerName' | 'motherMobile' | 'seryName' | 'seryPrice' | 'arrears'>,
    Record<'createTime' | 'deliveryWay' | 'productName' | 'productType' | 'appointmentTakedTime', string>,
    // the last two, arrival and pickup, are spelled so only here
    Record<StageStatusField | 'isSended' | 'isReturned' | 'isdone' | 'istaked', string> {
  detailId: number
}

export interface SendOutQuery {
  msg?: string
  beginOrderTime: string
  endOrderTime: string
  seryName: string
  productType: number | ''
  /** One of the `quickFilters`. */
  searchRadio?: string
}

export const noQuickFilter = '0'
export const quickFilters = codeTable([
  { code: '1', text: '本月出件' },
  { code: '2', text: '已发未回' },
  { code: '3', text: '本月返工' },
])

/** By the value of `selete` in the screen's address. */
export const confirmations = [
  {
    mode: '1',
    title: '发片确认',
    button: '确认发片',
    path: '/sorvane/hairpiece/sendBegin',
    sendsOut: true,
  },
  {
    mode: '2',
    title: '返工确认',
    button: '确认返工',
    path: '/sorvane/hairpiece/sendEnd',
    sendsOut: false,
  },
] as const
export type Confirmation = (typeof confirmations)[number]

export function loadSendOutRows(query: SendOutQuery & PageRequest) {
  const time = query.beginOrderTime ? [query.beginOrderTime, query.endOrderTime] : []
  return erpApi.post<Page<SendOutRow>>('/sorvane/hairpiece/list', { ...query, time })
}

export const loadSoldPackages = () => erpApi.get<{ id: number; seryName: string }[]>('/sorvane/hairpiece/selectSery')
export const loadSoldProductTypes = () =>
  erpApi.get<{ id: number; value: string }[]>('/sorvane/hairpiece/selectProductThree')

export function confirmProducts({ path }: Confirmation, rows: SendOutRow[]) {
  const list = [...new Set(rows.map(({ orderId }) => orderId))].map((orderId) => ({
    orderId,
    detailId: rows.filter((row) => row.orderId === orderId).map(({ detailId }) => detailId),
  }))
  return erpApi.post(path, list)
}
