import { packageLabels } from '../../catalogue/packages/records'
import { incomeOf, sumsByKind, type MoneyKind, type MoneyLine } from '../../figures/money'
import { sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'

const leadPackage = packageLabels[3]
/** Paid for the package itself; what is sold on top of one that draws customers in is a sale like any other. */
const forPackages: MoneyKind[] = ['whole', 'earnest', 'rest', 'earlyRefund']

/** The five incomes that make up all income, and where refunds and expenses stand. */
const sorts: Partial<Record<MoneyKind, 'member' | 'deposit' | 'other'>> = {
  earlyRecharge: 'member',
  addOnRecharge: 'member',
  cardRefund: 'member',
  deposit: 'deposit',
  depositUsed: 'deposit',
  depositBack: 'deposit',
  otherIncome: 'other',
  otherRefund: 'other',
  otherExpense: 'other',
}
const sortOf = ({ kind, order }: MoneyLine) =>
  sorts[kind] ?? (order?.seryLabel === leadPackage && forPackages.includes(kind) ? 'lead' : 'sale')

const inYuan = <Name extends string>(sums: Record<Name, number>) =>
  Object.fromEntries(Object.entries<number>(sums).map(([name, sum]) => [name, yuan(sum)])) as Record<Name, number>

/** What the month and the year report say about some money: in a row, and in all. */
export function cashSums(studio: Studio, lines: readonly MoneyLine[]) {
  const sums = sumsByKind(lines)
  const income = (sort: string) =>
    incomeOf(
      studio,
      lines.filter((line) => sortOf(line) === sort),
    )
  return inYuan({
    saleAmount: income('sale'),
    drainageAmount: income('lead'),
    depositInFinance: income('deposit'),
    otherPaymentInFinance: income('other'),

    quanKuanAmount: sums.whole,
    dingJinAmount: sums.earnest,
    weiKuanAmount: sums.rest,
    serviceAmount: sums.service,
    addPickAmount: sums.addOn,
    beforeMemberAmount: sums.earlyRecharge,
    addPickMemberAmount: sums.addOnRecharge,
    memberAmount: sums.earlyRecharge + sums.addOnRecharge,
    memberKakouAmount: sums.cardPayment - sums.cardReturn,

    depositAmount: sums.deposit,
    otherPaymentAmountIn: sums.otherIncome,

    beforeRefund: sums.earlyRefund,
    serviceRefund: sums.serviceRefund,
    addPickRefund: sums.addOnRefund,
    otherRefund: sums.otherRefund,
    ...paidOut(lines, sums),
  })
}

/** All that was paid out, in five sums. */
function paidOut(lines: readonly MoneyLine[], sums: Record<MoneyKind, number>) {
  const refunds: MoneyKind[] = ['earlyRefund', 'serviceRefund', 'addOnRefund']
  const back = (sort: string) =>
    sumOf(lines, (line) => (refunds.includes(line.kind) && sortOf(line) === sort ? line.amount : 0))
  return {
    saleBackAmount: back('sale'),
    drainageBackAmount: back('lead'),
    memberBackAmount: sums.cardRefund,
    depositBackAmount: sums.depositBack,
    otherPaymentAmountOut: sums.otherExpense + sums.otherRefund,
  }
}
