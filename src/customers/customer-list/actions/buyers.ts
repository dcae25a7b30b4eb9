import { ask } from '@/core/feedback'
import { notSent, type CallResult } from '@/core/request'
import { firstStatus, type Customer } from '../../customer'
import { loadCustomer } from '../../customer.api'

const hasBought = ({ firstStatusCode, lastOrderTime, isMember }: Customer) =>
  firstStatusCode === firstStatus.order || !!lastOrderTime || Number(isMember) === 1
const mostNames = 5

/**
 * Whoever has bought something leaves more behind than an enquiry: `send` goes out once the user knows who of the chosen
 * has, by now, and what `loss` that is.
 */
export async function knowingBuyers<T>(
  ids: number[],
  loss: string,
  send: () => Promise<CallResult<T>>,
): Promise<CallResult<T>> {
  const replies = await Promise.all(ids.map((id) => loadCustomer(id)))
  if (replies.some(({ ok }) => !ok)) return notSent // nobody knows what would be lost
  const buyers = replies.flatMap((reply) => (reply.ok && reply.data && hasBought(reply.data) ? [reply.data] : []))
  const names = buyers.slice(0, mostNames).map(({ name, customerNumber }) => name || customerNumber)
  const who = names.join('、') + (buyers.length > mostNames ? `等 ${buyers.length} 位客户` : '')
  return !buyers.length || (await ask(`${who}已有订单或会员卡，${loss}`)) ? send() : notSent
}
