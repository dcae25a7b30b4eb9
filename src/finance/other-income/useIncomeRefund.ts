import { isAbove, isCardMethod, less, moneyKinds, useCardPayment, useLedger, useRefund, type Check } from '@/payments'
import { loadRefunds, saveRefund, type Entry } from './otherIncome.api'

export function useIncomeRefund(order: Entry) {
  const ledger = useLedger(() => loadRefunds(order.id))
  const card = useCardPayment(() => order.mobile)
  function mostBy(payMethodId: string) {
    const { totalRefundable = 0, memberRefundAble = 0 } = ledger.info ?? {}
    return less(totalRefundable, isCardMethod(payMethodId) ? 0 : memberRefundAble)
  }
  const most = () => mostBy(refund.form.payMethodId)

  const refund = useRefund(ledger, {
    card,
    most: mostBy,
    checks: (): Check[] => [
      ['noMethod', 'warning', '请选择退款方式'],
      [() => !isAbove(refund.form.received, 0), 'warning', '请输入退款金额'],
      [() => isAbove(refund.form.received, most()), 'warning', `最多可退${most()}元`],
      ['noTime', 'warning', '请选择退款时间'],
    ],
    shareRules: moneyKinds.otherIncomeRefund,
    earners: () => ledger.info?.earners,
    pictureSeparator: ';',
    send: (body) => saveRefund({ ...body, memberId: card.memberIdFor(body.payMethodId) }, order),
    okText: '成功',
    refunded: () => {},
  })
  return { ledger, refund }
}
