import { openPlatform } from '@/common/apis'
import { blankSearch, loadOrders, stageIs, type OrderRow, type RoundKey } from '@/common/order-lists'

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

export async function isSentBack({ orderId, growNum, orderNum }: Omit<ReshotRow, 'photographerStatus'>) {
  const query = { ...blankSearch(), storeIds: [], queryParams: orderNum, pageNumber: 1, pageSize: 50 }
  const result = await loadOrders(query)
  const row = result.ok && result.data?.content.find((one) => one.orderId === orderId && one.growNum === growNum)
  return row ? waitsForShooting(row) : undefined
}

export const rephotograph = (reshoot: Reshoot) => openPlatform.post('order/sorvane/erpOrder/rephotograph', reshoot)
