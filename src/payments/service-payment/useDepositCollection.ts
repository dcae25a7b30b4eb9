import { flowStatus } from '@facts/money'
import { mobileOf } from '../collection/trade.api'
import { useCollection, type Collection } from '../collection/useCollection'
import type { Ledger } from '../collection/useLedger'
import { isAbove } from '../money'
import { moneyKinds } from '../shares/moneyKinds'
import { saveDeposit, type ServiceTrade } from './servicePayment.api'

/** A deposit has no limit and needs no method. */
export function useDepositCollection(ledger: Ledger<ServiceTrade>) {
  const collection: Collection = useCollection(ledger, {
    mobile: ({ title }) => mobileOf(title),
    start: () => ({ collectionTypeId: flowStatus.deposit, collectionType: '预约押金' }),
    checks: [
      ['noTime', 'warning', '收款时间不能为空'],
      [() => !isAbove(collection.form.received, 0), 'warning', '收款金额不能小于等于0'],
    ],
    asksCodeAtSave: false,
    shareRules: moneyKinds.deposit,
    send: (body, { title: { orderId, customerId } }) => saveDeposit({ ...body, orderId, customerId }),
  })
  return collection
}
