import { erpApi, openPlatform } from '@/common/apis'
import { toast } from '@/core/feedback'
import type { RoundKey } from './order-lists'

/** The two ways to the same check. */
const ways = { orderService: [erpApi, ''], openPlatform: [openPlatform, 'order'] } as const

/**
 * Whether money is still owed for a round. `orders` is what the service says of those that owe it, and `msg` its whole
 * answer. Undefined, with a word to the user, when none came.
 */
export async function checkOpenMoney({ orderId, growNum }: RoundKey, way: keyof typeof ways = 'orderService') {
  const [request, prefix] = ways[way]
  const result = await request.get(`${prefix}/sorvane/hairpiece/verifyOrderReceive/${orderId}/${growNum}`, undefined, {
    quiet: true,
  })
  if (!result.ok && result.why !== 'refused') {
    if (result.why === 'failed') toast.error('未能查询订单款项，请稍后重试')
    return undefined
  }
  const { ok, msg } = result
  return { isOpen: !ok, msg, orders: msg.split(':').slice(1, 3).join('') }
}
