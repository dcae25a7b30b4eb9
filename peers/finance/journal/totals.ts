import { incomeOf, sumsByKind, type MoneyLine } from '../../figures/money'
import { yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { directionOf } from './rows'

/** `beforeMemeberAmount` and `memberAcount` are spelt as the service spells them. */
export function journalTotals(studio: Studio, lines: readonly MoneyLine[]) {
  const sums = sumsByKind(lines)
  const totals = {
    sumAmount: incomeOf(studio, lines),
    fullPayment: sums.whole,
    earnestMoney: sums.earnest,
    qianQiAmount: sums.rest,
    addPickPrice: sums.addOn,
    beforeMemeberAmount: sums.earlyRecharge,
    afterMemberAmount: sums.addOnRecharge,
    memberAcount: sums.earlyRecharge + sums.addOnRecharge,
    memberKakou: sums.cardPayment - sums.cardReturn,
    memberBack: sums.cardRefund,
    otherPaymentOut: sums.otherExpense,
  }
  return Object.fromEntries(Object.entries(totals).map(([name, sum]) => [name, yuan(sum)])) as typeof totals
}

/** What came in and went out by each method. */
export function methodTotals(lines: readonly MoneyLine[]) {
  const totals = new Map<string, { payMethod: string; type: 1 | 2; amount: number }>()
  for (const { flow, kind, amount } of lines) {
    const type = directionOf(kind) === '收入' ? 1 : 2
    const payMethod = flow.payMethod || '其他'
    const total = totals.get(`${type} ${payMethod}`) ?? { payMethod, type, amount: 0 }
    totals.set(`${type} ${payMethod}`, { ...total, amount: total.amount + amount })
  }
  return [...totals.values()]
    .toSorted((one, other) => other.amount - one.amount)
    .map((total) => ({ ...total, amount: yuan(total.amount) }))
}
