import type { RoundKey } from '@/common/rounds'
import { mapData } from '@/core/request'
import type { Check } from '../collection/collection'
import { loadTradeInfo, mobileOf } from '../collection/trade.api'
import { useCollection } from '../collection/useCollection'
import { useLedger } from '../collection/useLedger'
import { useOrderRow } from '../collection/useOrderRow'
import { moneyKinds } from '../shares/moneyKinds'
import { useSplit } from '../shares/useSplit'
import { saveEarlyPayment } from './earlyPayment.api'

const checks: Check[] = [
  ['notNumber', 'warning', '请输入有效的收款金额'],
  ['zero', 'warning', '收款金额为0时不产生支付记录'],
  ['negative', 'warning', '收款金额不能低于0'],
  ['noTime', 'warning', '收款时间不能为空'],
  ['aboveOwed', 'error', '收款金额不能大于欠款金额！'],
  ['noKind', 'info', '请补全信息'],
  ['noMethod', 'info', '请补全信息'],
]

export function useEarlyCollection(round: RoundKey, fromOrderList: boolean) {
  const ledger = useLedger(() => loadTradeInfo('early', round))
  const order = useOrderRow(ledger, round)
  const split = useSplit(fromOrderList ? moneyKinds.earlyAmongStaff : moneyKinds.early)
  const collection = useCollection(ledger, {
    mobile: ({ title }) => mobileOf(title),
    start: ({ title }) => ({ received: title.beforeArreas }),
    owed: ({ title }) => title.beforeArreas,
    holdsAmount: true,
    checks,
    shareRules: split.rules,
    earners: async (_, { storeId }) =>
      mapData(await split.earners(await order.clerks(), { ...round, storeId }), (earners) => [{ earners }]),
    // a payment that is corrected stays with its own round
    send: (body, { title }) => saveEarlyPayment({ ...round, customerId: title.customerId, ...body }),
  })
  return { ledger, order, collection }
}
