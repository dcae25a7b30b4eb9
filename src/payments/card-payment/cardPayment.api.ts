import { erpApi } from '@/common/apis'
import { isMaskedPhone } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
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

/** Staff who may not read phones get them masked, also of cards that they find by the whole number. */
export async function findCards(mobile: string) {
  const result = await erpApi.post<PayingCard[] | PayingCard | null>('/sorvane/membership/getMemberByMobile', {
    mobile,
  })
  return mapData(result, (found) =>
    [found ?? []].flat().map((card) => (isMaskedPhone(card.mobile) ? { ...card, mobile } : card)),
  )
}

export const sendTextCode = (mobile: string) =>
  erpApi.get(`/sorvane/erpOrder/openOrderSendSms/${encodeURIComponent(mobile)}`)

export const checkTextCode = (mobile: string, codeMsg: string) =>
  erpApi.post('/sorvane/erpOrder/checkCode', { mobile, codeMsg })
