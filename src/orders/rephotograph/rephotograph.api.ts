import type { RoundKey } from '@/common/order-lists'
import { callApi, post, requestOpenPlatform } from '@/core/request'

export interface Reshoot extends RoundKey {
  status: string
  /** Of those who are responsible, joined by commas. */
  clerkId: string
  clerkName: string
  reason: string
  imgUrl: string
}

export const rephotograph = (reshoot: Reshoot) =>
  callApi(requestOpenPlatform, post('order/sorvane/erpOrder/rephotograph', reshoot))
