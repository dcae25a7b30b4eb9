import { signedInUser } from '@/common/session'
import { can } from '@/core/session'

/** Whoever has one of these is offered the details of orders. */
export const orderDetailRights = ['orderManage_info', 'orderManage_InfoEditMyOrder'] as const

/**
 * What keeps the user from opening a stored order for changes: staff without the right to all details have only the orders
 * that they took alone. A row may leave out who took it, and then it isn't known to be theirs; the order's forms ask again with the
 * order itself.
 */
export function whyNotOpen({ orderClerks }: { orderClerks?: readonly { clerkId: unknown }[] | null }) {
  const isOwn = orderClerks?.every(({ clerkId }) => Number(clerkId) === Number(signedInUser().clerkId))
  const mayOpen = can('orderManage_info') || (isOwn && can('orderManage_InfoEditMyOrder'))
  return mayOpen ? undefined : '无权限查看'
}
