import { openPlatform } from '@/common/apis'
import { loadRoundsOf, stageIs, type OrderRow, type RoundKey } from '@/common/order-lists'

interface Reshoot extends RoundKey {
  status: string
  /** Of those who are responsible, joined by commas. */
  clerkId: string
  clerkName: string
  reason: string
  imgUrl: string
}

type ReshotRow = Pick<OrderRow, 'orderId' | 'growNum' | 'orderNum' | 'photographerStatus'>

/** Only what has been shot is sent back, so this also tells whether a reshoot without an answer was made. */
export const waitsForShooting = ({ photographerStatus }: Pick<OrderRow, 'photographerStatus'>) =>
  stageIs(photographerStatus, 'waiting')

export async function isSentBack({ growNum, ...order }: Omit<ReshotRow, 'photographerStatus'>) {
  const rounds = await loadRoundsOf(order)
  const row = rounds.ok && rounds.data.find((one) => one.growNum === growNum)
  return row ? waitsForShooting(row) : undefined
}

export const rephotograph = (reshoot: Reshoot) => openPlatform.post('order/sorvane/erpOrder/rephotograph', reshoot)
