import { unlessRefused } from '@/core/request'
import { loadRoundsOf, type FoundOrder } from '../order-lists/orders.api'

type Price = number | string | null | undefined

/**
 * What speaks against another price of an order's package: the customer has paid more than that already. Asked whenever a price
 * falls, whoever lowers it, and by what.
 */
export async function whyNotPrice(order: FoundOrder, was: Price, price: Price) {
  const isKept = String(was ?? '') === String(price ?? '')
  if (isKept || ((was ?? '') !== '' && Number(price) >= Number(was))) return undefined
  const rounds = unlessRefused(await loadRoundsOf(order, { quiet: true }))
  if (!rounds.ok) return '暂时查不到前期已收的金额，请稍后重试'
  // early money is the order's own: each of its rounds tells all of it
  const isBelow = rounds.data?.some(({ beforeRreceived }) => Number(price) < Number(beforeRreceived))
  return isBelow ? '套系价格不能小于前期收款价格！' : undefined
}
