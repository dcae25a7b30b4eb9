import { sendKnowing } from '@/core/blocks'
import { notSent, unlessRefused, type CallResult } from '@/core/request'
import { firstStatus, type Customer } from '../../customer'
import { loadCustomer } from '../../customer.api'

const hasBought = ({ firstStatusCode, lastOrderTime, isMember }: Customer) =>
  firstStatusCode === firstStatus.order || !!lastOrderTime || Number(isMember) === 1
const mostNames = 5

/** Who of them has bought something, by now, and what `loss` that is. */
async function lossWith(ids: number[], loss: string): Promise<CallResult<string | false>> {
  const replies = (await Promise.all(ids.map((id) => loadCustomer(id)))).map(unlessRefused)
  if (replies.some(({ ok }) => !ok)) return notSent
  const buyers = replies.flatMap((reply) => (reply.ok && reply.data && hasBought(reply.data) ? [reply.data] : []))
  const names = buyers.slice(0, mostNames).map(({ name, customerNumber }) => name || customerNumber)
  const who = names.join('、') + (buyers.length > mostNames ? `等 ${buyers.length} 位客户` : '')
  return { ok: true, data: buyers.length > 0 && `${who}已有订单或会员卡，${loss}`, msg: '' }
}

/** Whoever has bought something leaves more behind than an enquiry. */
export const knowingBuyers = <T>(ids: number[], loss: string, send: () => Promise<CallResult<T>>) =>
  sendKnowing(lossWith(ids, loss), send)
