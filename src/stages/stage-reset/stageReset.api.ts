import { roundKeyOf, type OrderRow, type RoundKey } from '@/common/order-lists'
import { callApi, post, erpApi } from '@/core/request'
import type { Reset } from './resets'

export const loadRoundRow = (round: RoundKey) =>
  callApi<OrderRow>(erpApi, post('sorvane/erpOrder/getOrderByGrowNum', roundKeyOf(round)), { quiet: true })

export const resetStatus = (round: RoundKey, { number }: Reset, clearsShares: boolean) =>
  callApi(
    erpApi,
    post('arrange/update/upload/status', { ...roundKeyOf(round), status: number, isClearKpi: Number(clearsShares) }),
  )

export const resetDate = (round: RoundKey, { number }: Reset, uploadDate: string) =>
  callApi(erpApi, post('arrange/update/upload/date', { ...roundKeyOf(round), status: number, uploadDate }))
