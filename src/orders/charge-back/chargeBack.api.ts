import { erpApi } from '@/common/apis'
import { roundKeyOf, type RoundKey, type StageStatusField } from '@/common/order-lists'

/** How far a round has come. */
export type Progress = { growNum: number } & Partial<
  Record<StageStatusField | 'lookRefinerStatus' | 'lookDesignerStatus' | 'isTaked', string | number | null>
>

export interface ChargeBackInfo {
  /** May end in a fraction of a second. */
  createTime: string
  orderArranges?: Progress[] | null
}

/** The order's rounds, under whatever name the service tells them: `orderArranges` is ours. */
export const roundsIn = (info: ChargeBackInfo) =>
  Object.values(info).find(
    (list: unknown): list is Progress[] =>
      Array.isArray(list) && list.length > 0 && list.every((one) => Object.hasOwn(Object(one), 'growNum')),
  )

export const loadChargeBackInfo = (round: RoundKey) =>
  erpApi.post<ChargeBackInfo>('/sorvane/erpOrder/getChargeBackOrderInfo', roundKeyOf(round))

/** `keptAmount` is what the user has agreed to keep of the customer's money. */
export const chargeBack = (round: RoundKey, chargeBackReason: string, keptAmount: string | number) =>
  erpApi.post('/sorvane/erpOrder/chargeBackOrder', { ...roundKeyOf(round), chargeBackReason, keptAmount })
