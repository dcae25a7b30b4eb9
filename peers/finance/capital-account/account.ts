import { cashStates, flowStatus } from '../../../facts/money'
import { isVoided, signOf, type Flow } from '../../common/payments/records'
import { dayOf, today } from '../../kernel/days'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { depositBehind } from '../../payments/bookCollection'

/** 微信 and 支付宝 */
const onlineMethods = ['1002', '1003']

/** A deposit is there until it goes back, or becomes a payment that is a flow of its own. */
const signInAccount = (flow: Readonly<Flow>) =>
  flow.status === flowStatus.deposit ? Number(!flow.closedTime) : signOf(flow)

/** What customers paid to a store online, and what they got back that way; `amount` is signed, in cents. */
export const onlineMoney = ({ collection }: Studio, storeId: number) =>
  collection('flows')
    .where({ storeId })
    .filter((flow) => onlineMethods.includes(flow.payMethodId) && !isVoided(flow))
    .map((flow) => ({ flow, amount: signInAccount(flow) * cents(flow.received) }))
    .filter(({ amount }) => amount)

/** What was a deposit before has been there since. */
const cameAt = (studio: Studio, flow: Readonly<Flow>) => (depositBehind(studio, flow) ?? flow).paymentTime

/** A payment is settled on the next day, without what has gone back of it until then. */
export function accountFigures(studio: Studio, storeId: number) {
  const money = onlineMoney(studio, storeId)
  const settling = new Map(
    money.flatMap(({ flow, amount }) =>
      amount > 0 && dayOf(cameAt(studio, flow)) >= today() ? [[flow.id, amount] as const] : [],
    ),
  )
  const returned = money.flatMap(({ flow }) => flow.returned ?? []).filter(({ flowId }) => settling.has(flowId))
  const settleFee =
    sumOf([...settling.values()], (amount) => amount) - sumOf(returned, ({ received }) => cents(received))

  const taken = (...states: number[]) =>
    sumOf(studio.collection('withdrawals').where({ storeId }), ({ cashStatus, cashAmount }) =>
      states.includes(cashStatus) ? cents(cashAmount) : 0,
    )
  const freezeFee = taken(cashStates.waiting, cashStates.underWay)
  const totalFee = sumOf(money, ({ amount }) => amount) - taken(cashStates.arrived)
  return {
    totalFee: yuan(totalFee),
    balanceFee: yuan(totalFee - settleFee - freezeFee),
    settleFee: yuan(settleFee),
    freezeFee: yuan(freezeFee),
  }
}
