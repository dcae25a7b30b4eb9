import type { RoundKey } from '@/common/rounds'
import { mapData } from '@/core/request'
import type { Check } from '../collection/collection'
import { loadTradeInfo, mobileOf, type OrderClerk } from '../collection/trade.api'
import { useCollection } from '../collection/useCollection'
import { useLedger } from '../collection/useLedger'
import { useOrderRow } from '../collection/useOrderRow'
import { byPosts, byRates, inFull, rateOf } from '../shares/defaultEarners'
import { amongOrderStaff, moneyKinds } from '../shares/moneyKinds'
import type { ShareRules } from '../shares/shareRules'
import { isSplit, loadSplitByPosts, loadSplitRates, splitTypes, type SplitRates } from '../shares/shares.api'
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

/** Whoever holds a post of the store's setting earns, or else the order's staff in full. */
const splitByPosts = (round: RoundKey) => ({
  rules: moneyKinds.early,
  load: async (orderClerks: OrderClerk[], storeId: number) =>
    mapData(
      await loadSplitByPosts({ ...round, type: splitTypes.early, storeId }),
      (split) => byPosts(split, { withoutSecondTaker: 'mainTakers' }) ?? inFull(orderClerks),
    ),
})

/** The order's staff earn, at the rates of the main person and of the others. */
function splitByRates() {
  let rates: SplitRates | undefined
  const rules: ShareRules = {
    ...amongOrderStaff(moneyKinds.early),
    added: (place) => ({
      percentage: rateOf(rates, !place),
      isMaster: isSplit(rates) ? Number(!place) : undefined,
    }),
  }
  async function load(orderClerks: OrderClerk[], storeId: number) {
    const result = await loadSplitRates(splitTypes.early, storeId)
    if (result.ok) rates = result.data
    return mapData(result, (loaded) => byRates(loaded, orderClerks))
  }
  return { rules, load }
}

export function useEarlyCollection(round: RoundKey, fromOrderList: boolean) {
  const ledger = useLedger(() => loadTradeInfo('early', round))
  const order = useOrderRow(ledger, round)
  const split = fromOrderList ? splitByRates() : splitByPosts(round)
  const collection = useCollection(ledger, {
    mobile: ({ title }) => mobileOf(title),
    start: ({ title }) => ({ received: title.beforeArreas }),
    owed: ({ title }) => title.beforeArreas,
    holdsAmount: true,
    checks,
    shareRules: split.rules,
    earners: async (_, { storeId }) =>
      mapData(await split.load(await order.clerks(), storeId), (earners) => [{ earners }]),
    // a payment that is corrected stays with its own round
    send: (body, { title }) => saveEarlyPayment({ ...round, customerId: title.customerId, ...body }),
  })
  return { ledger, order, collection }
}
