import { ask, toast } from '@/core/feedback'
import { behindCover } from '@/core/presses'
import { unlessRefused } from '@/core/request'
import { loadRoundsOf, type FoundOrder } from '../order-lists/orders.api'

type Price = number | string | null | undefined

/**
 * Whether an order's package may cost something else: no less than the customer has paid for it. Asked whenever a price falls,
 * whoever lowers it, and by what.
 */
export async function mayPrice(order: FoundOrder, was: Price, price: Price) {
  const isKept = String(was ?? '') === String(price ?? '')
  if (isKept || ((was ?? '') !== '' && Number(price) >= Number(was))) return true
  const rounds = await behindCover(async () => unlessRefused(await loadRoundsOf(order)))
  if (!rounds?.ok) return false
  if (!rounds.data) return ask('暂时查不到前期已收的金额，仍要修改套系价格吗？')
  // early money is the order's own: each of its rounds tells all of it
  const isBelow = rounds.data.some(({ beforeRreceived }) => Number(price) < Number(beforeRreceived))
  if (isBelow) toast.error('套系价格不能小于前期收款价格！')
  return !isBelow
}
