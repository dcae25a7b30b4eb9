import { callApi, get, mapData, post, erpApi } from '@/core/request'
import type { Amount } from '../money'

export interface PayingCard {
  id: number
  storeId: number
  cardNumber: string
  name: string
  mobile: string
  chargeType: string
  balance: Amount
  storeName: string
}

export async function findCards(mobile: string) {
  const request = post('/sorvane/membership/getMemberByMobile', { mobile })
  const result = await callApi<PayingCard[] | PayingCard | null>(erpApi, request)
  return mapData(result, (found) => [found ?? []].flat())
}

export const sendTextCode = (mobile: string) =>
  callApi(erpApi, get(`/sorvane/erpOrder/openOrderSendSms/${encodeURIComponent(mobile)}`))

export const checkTextCode = (mobile: string, codeMsg: string) =>
  callApi(erpApi, post('/sorvane/erpOrder/checkCode', { mobile, codeMsg }))
