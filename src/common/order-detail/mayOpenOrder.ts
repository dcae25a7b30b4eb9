import { signedInUser } from '@/common/session'
import { can } from '@/core/session'

/** Whoever has one of these is offered the details of orders. */
export const orderDetailRights = ['orderManage_info', 'orderManage_InfoEditMyOrder'] as const

/** Whether the user may open an order: staff without the right to all details open only those that they took alone. */
export function mayOpenOrder({ orderClerks }: { orderClerks?: { clerkId: unknown }[] | null }) {
  const isOwn = (orderClerks ?? []).every(({ clerkId }) => Number(clerkId) === Number(signedInUser().clerkId))
  return can('orderManage_info') || (isOwn && can('orderManage_InfoEditMyOrder'))
}
