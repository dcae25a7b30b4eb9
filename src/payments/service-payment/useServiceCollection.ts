import { computed, shallowRef } from 'vue'
import { toast } from '@/core/feedback'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { mapData, notSent } from '@/core/request'
import { blankCollection } from '../collection/collection'
import { mobileOf } from '../collection/trade.api'
import { useCollection, type LineCollection } from '../collection/useCollection'
import type { Ledger } from '../collection/useLedger'
import type { OrderRow } from '../collection/useOrderRow'
import { earlyKinds } from '../flow'
import { isAbove } from '../money'
import { arrearsOf, isOpen, partsOf, useTickedLines } from '../paid-lines/paidLines'
import { loadPaidLines, type PaidLine } from '../paid-lines/paidLines.api'
import { moneyKinds } from '../shares/moneyKinds'
import type { EarnerGroup } from '../shares/useShares'
import { useSplit } from '../shares/useSplit'
import { convertDeposit, isDeposit, saveServicePayment, type Deposit, type ServiceTrade } from './servicePayment.api'

const inFullKind = {
  collectionTypeId: earlyKinds.codes.whole,
  collectionType: earlyKinds.text(earlyKinds.codes.whole),
}
export const depositGone = '这笔押金刚刚已退回或已转前期'
const noKindOrMethod = { collectionTypeId: '', collectionType: '', payMethodId: '', payMethod: '' }

/** Pays the ticked products of a service order, or the order where it has none: with new money or with a deposit. */
export function useServiceCollection(ledger: Ledger<ServiceTrade>, order: OrderRow) {
  const products = computed(() => ledger.info?.serviceInfos ?? [])
  const hasProducts = computed(() => products.value.length > 0)
  const { ticked, untick } = useTickedLines(() => products.value.filter(isOpen), {
    isLocked: () => collection.saving,
    changed: payTicked,
  })
  /** The deposit that is being turned into a payment. */
  const converted = shallowRef<Deposit>()

  /** A colleague may have given it back, or turned it into a payment. */
  const isHeld = ({ id }: Deposit) => ledger.info!.tradeInfo.some((held) => held.id === id && isDeposit(held))

  /** Whoever took the order; of a deposit those who are named with it. */
  const takers = async () => converted.value?.orderClerks ?? (await order.clerks())

  const ofOrder = useSplit(moneyKinds.service)
  async function orderEarners({ title: { orderId } }: ServiceTrade) {
    const result = await ofOrder.earners(await takers(), { orderId, growNum: 1 })
    return mapData(result, (earners) => [{ earners }])
  }

  const ofProducts = useSplit(moneyKinds.serviceProducts)
  async function productEarners({ title: { orderId } }: ServiceTrade) {
    return mapData(await ofProducts.earners(await takers(), { orderId }), (earners) => {
      const parts = partsOf(collection.form.received, ticked.value)
      return tickedLines().map((line, place) => ({ name: line.productName, line, amount: parts[place], earners }))
    })
  }

  const tickedLines = (): PaidLine[] =>
    ticked.value.map(({ id, serviceId, productName, productNum, productPrice, received }) => ({
      id: serviceId,
      tradeId: id,
      productName,
      productNum,
      productPrice,
      received,
    }))

  const groups = computed(() => collection.shares.groups.filter(({ line }) => line))
  const sentLines = (lines: PaidLine[]) =>
    lines.map((line) => {
      const group = groups.value.find((one) => one.line!.id === line.id && one.line!.tradeId === line.tradeId)
      return { ...line, received: undefined, achievements: group ? collection.shares.sent(group) : [] }
    })

  /** The shares of a line name its record; where nobody earns from it, its product does. An order may have one twice. */
  function withRecords(stored: EarnerGroup<PaidLine>[]) {
    const lines = stored.map(({ line }) => line!)
    for (const line of lines.filter(({ tradeId }) => !tradeId)) {
      const product = products.value.find(
        ({ id, serviceId }) => serviceId === line.id && lines.every(({ tradeId }) => tradeId !== id),
      )
      if (product) Object.assign(line, { tradeId: product.id, productNum: product.productNum })
    }
    return stored
  }

  /** What the ticked products owe; a discount leaves the order owing less than they do. */
  function owedForTicked() {
    const ofProducts = ticked.value.length ? arrearsOf(ticked.value) : ''
    const ofOrder = ledger.info!.title.arrears
    return isAbove(ofProducts, ofOrder) ? ofOrder : ofProducts
  }

  const collection: LineCollection<PaidLine> = useCollection(ledger, {
    mobile: ({ title }) => mobileOf(title),
    start({ title }) {
      untick()
      converted.value = undefined
      return hasProducts.value ? {} : { received: title.arrears }
    },
    checks: [
      [() => hasProducts.value && !collection.edited && !ticked.value.length, 'warning', '请选择需要收款的产品'],
      [() => !isAbove(collection.form.received, 0), 'warning', '收款金额不能小于等于0'],
      ['aboveOwed', 'error', '收款金额不能大于欠款金额！'],
      ['noKind', 'warning', '收款类别不能为空'],
      ['noMethod', 'warning', '支付方式不能为空'],
      ['noTime', 'warning', '收款时间不能为空'],
    ],
    about: () => [converted.value?.id, ...ticked.value.map(({ id }) => id)],
    owed: ({ title }) => owedForTicked() || title.arrears,
    asked: () => (hasProducts.value ? owedForTicked() : undefined),
    asksCodeAtSave: false,
    isPaidAlready: () => converted.value !== undefined,
    shareRules: ofOrder.rules,
    earners(trade) {
      if (hasProducts.value) return ticked.value.length ? productEarners(trade) : []
      return isAbove(trade.title.arrears, 0) ? orderEarners(trade) : []
    },
    storedEarners: async ({ id, tradeId, received }) =>
      mapData(await loadPaidLines({ flowId: id, serviceId: tradeId }, received), withRecords),
    send(body, { title: { orderId, customerId }, serviceInfos }, edited) {
      if (converted.value && !isHeld(converted.value)) {
        toast.warning(depositGone)
        return Promise.resolve(notSent)
      }
      const { payee, payeeId } = blankCollection()
      const lines = edited ? groups.value.map(({ line }) => line!) : tickedLines()
      const forProducts = { payee, payeeId, achievements: [], orderServices: sentLines(lines) }
      const payment = { ...body, orderId, customerId, ...(serviceInfos?.length ? forProducts : {}) }
      return converted.value ? convertDeposit(converted.value, payment) : saveServicePayment(payment)
    },
  })

  ledger.onLoaded((isRestart) => {
    if (isRestart && converted.value && !isHeld(converted.value)) collection.reset()
  })

  function payTicked(isFirst: boolean) {
    if (collection.edited) collection.begin()
    if (!converted.value) {
      if (!isFirst) Object.assign(collection.form, { received: '' }, ticked.value[1] ? inFullKind : noKindOrMethod)
      collection.propose(owedForTicked())
    }
    void collection.loadShares()
  }

  /** False when it is more than the order owes. No money moves, so amount, method and card stay the deposit's. */
  function convert(deposit: Deposit) {
    if (isAbove(deposit.received, ledger.info!.title.arrears)) {
      toast.warning('押金不能大于收款金额!')
      return false
    }
    const { received, payMethodId, payMethod, payeeId, payee, createTime } = deposit
    converted.value = deposit
    // the user says what it pays: as a deposit it was booked before
    collection.begin({
      received,
      payeeId,
      payee,
      payMethodId: String(payMethodId ?? ''),
      payMethod: payMethod ?? '',
      paymentTime: formatDate(createTime, momentPattern),
      remark: '押金转前期',
    })
    void collection.loadShares()
    return true
  }

  return {
    collection,
    products,
    hasProducts,
    ticked,
    paidCount: computed(() => (collection.edited ? groups.value : ticked.value).length),
    converted,
    isHeld,
    convert,
    /** The form has become a correction. */
    onEdit() {
      untick()
      converted.value = undefined
    },
  }
}
