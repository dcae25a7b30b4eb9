import { lossOfAll, type Loss } from '@/core/blocks'
import { firstStatus, type Customer } from '../../customer'
import { loadCustomer } from '../../customer.api'

const hasBought = ({ firstStatusCode, lastOrderTime, isMember }: Customer) =>
  firstStatusCode === firstStatus.order || !!lastOrderTime || Number(isMember) === 1
const mostNames = 5

/** Who of them has bought something by now: that leaves more behind than an enquiry, which `loss` says. */
export async function buyersAmong(ids: number[], loss: string): Loss {
  const replies = await Promise.all(ids.map((id) => loadCustomer(id)))
  const buyers = replies.flatMap((reply) => (reply.ok && hasBought(reply.data) ? [reply.data] : []))
  const names = buyers.slice(0, mostNames).map(({ name, customerNumber }) => name || customerNumber)
  const who = names.join('、') + (buyers.length > mostNames ? `等 ${buyers.length} 位客户` : '')
  return lossOfAll(replies, buyers.length > 0 && `${who}已有订单或会员卡，${loss}`)
}
