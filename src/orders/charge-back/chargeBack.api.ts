import { erpApi } from '@/common/apis'
import { roundKeyOf, type OrderRow, type RoundKey, type StageStatusField } from '@/common/order-lists'
import { addRemark, remarkSteps } from '@/common/remarks/remarks.api'
import { recycleTypes } from '../recycle-bin/recycleBin.api'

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

/** The money of an order goes with its last round. */
export const isLastRound = (row: OrderRow, info: ChargeBackInfo) => (roundsIn(info)?.length ?? row.allGrowNum) <= 1

const path = '/sorvane/erpOrder/chargeBackOrder'
const unknownRequest = 404

/**
 * One of several rounds goes back by a request of our own alone. Whether the service knows it is asked before any money is
 * returned for the round: of no order, so nothing is done.
 */
export async function whyNotSingly() {
  const asked = await erpApi.post(path, {}, { quiet: true })
  if (asked.ok) return undefined
  if (asked.status === unknownRequest) return '系统不支持单独退其中一次拍摄'
  return asked.why === 'refused' ? undefined : '暂时不能退单，请稍后重试'
}

/** The whole order moves to the recycle bin, with its reason among the remarks. */
async function chargeBackWhole(row: OrderRow, reason: string) {
  const content = `退单原因：${reason}`
  if (reason) await addRemark(row, { status: remarkSteps.orderList, content, imgUrl: '' })
  return erpApi.del(`/sorvane/erpOrder/del/${row.orderId}/${recycleTypes.codes.chargedBack}`)
}

/** `keptAmount` is what the user has agreed to keep of the customer's money. */
export const chargeBack = (row: OrderRow, chargeBackReason: string, keptAmount: string | number, isLast: boolean) =>
  erpApi.post(
    path,
    { ...roundKeyOf(row), chargeBackReason, keptAmount },
    isLast ? { otherWay: () => chargeBackWhole(row, chargeBackReason) } : undefined,
  )
