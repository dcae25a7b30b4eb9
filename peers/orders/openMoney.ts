import type { Round } from '../common/orders/records'
import { balanceOf } from '../common/payments/balances'
import { refuse } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'

function owes(studio: Studio, { orderId, growNum }: Readonly<Round>) {
  const { early, middle, late } = balanceOf(studio, orderId, growNum)
  return [early, middle, late].some(({ arrears }) => arrears > 0)
}

/** Names those of the rounds on which money is still owed; undefined where all are paid. */
export function refusalForOpenMoney(studio: Studio, rounds: readonly Readonly<Round>[]) {
  const owing = new Set(rounds.filter((round) => owes(studio, round)).map(({ arrangeNum }) => arrangeNum))
  return owing.size ? refuse(`存在未结清的订单:${[...owing].join('、')}`) : undefined
}
