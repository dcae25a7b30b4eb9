import { computed, ref } from 'vue'
import type { RoundKey } from '@/common/rounds'
import { runAction, useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData } from '@/core/request'
import { flowStatus } from '@facts/money'
import { removeSale, saleKinds, type AddOnSale, type Seller } from '../add-on-sales/addOnSales.api'
import { useOwnKinds } from '../collection/ownKinds'
import { loadTradeInfo, mobileOf } from '../collection/trade.api'
import { useCollection, type Collection } from '../collection/useCollection'
import { useLedger } from '../collection/useLedger'
import { useOrderRow } from '../collection/useOrderRow'
import { isRefunded, type Flow } from '../flow'
import { isAbove, isTyped, type Amount } from '../money'
import { moneyKinds } from '../shares/moneyKinds'
import { useSplit } from '../shares/useSplit'
import { saveLatePayment } from './latePayment.api'

/** The main one, where several sold. */
function sellerOf({ payee, payeeId, departmentId }: AddOnSale) {
  const clerkId = Number(String(payeeId ?? '').split(',')[0])
  return clerkId ? [{ clerkId, clerkName: payee.split(',')[0]!, departmentId }] : []
}

function kindOf({ collectedTypeId }: AddOnSale) {
  const { secondSale, shootingService } = saleKinds.codes
  const value = saleKinds.is(collectedTypeId, 'shootingService') ? shootingService : secondSale
  return { value, label: saleKinds.text(value) }
}

function kindFor(sale: AddOnSale) {
  const { value, label } = kindOf(sale)
  return { collectionTypeId: value, collectionType: label }
}

export function useLateCollection(round: RoundKey, fromOrderList: boolean) {
  const ledger = useLedger(() => loadTradeInfo<AddOnSale>('late', round))
  const order = useOrderRow(ledger, round)
  const saleId = ref<number>()
  const saleWith = (wanted: unknown) => ledger.info?.tradeInfo.find(({ id }) => id === wanted)
  const sale = computed(() => saleWith(saleId.value))
  /** What is owed for one sale alone is paid for that one, unless another is chosen. One that is paid up gives way. */
  ledger.onLoaded((isRestart) => {
    const open = ledger.info!.tradeInfo.filter(({ arrears }) => isAbove(arrears, 0))
    if (isRestart && !collection.isBegun() && open.length && !open.includes(sale.value!))
      saleId.value = open[1] ? undefined : open[0]!.id
  })

  const usual = useSplit(fromOrderList ? moneyKinds.lateBySeller : moneyKinds.late)
  const ofShooting = useSplit(moneyKinds.lateShooting)
  function earners(storeId: number) {
    const paid = sale.value
    if (!paid || !isAbove(paid.arrears, 0)) return [{ earners: [] }]
    const isShooting = paid.secondSaleType === saleKinds.text(saleKinds.codes.shootingService)
    return (isShooting ? ofShooting : usual)
      .earners(sellerOf(paid), { ...round, storeId })
      .then((result) => mapData(result, (found) => [{ earners: found }]))
  }

  const collection: Collection = useCollection(ledger, {
    mobile: ({ title }) => mobileOf(title),
    about: () => saleId.value,
    start: () => (sale.value ? { ...kindFor(sale.value), received: sale.value.arrears } : {}),
    // how much a correction may say is the service's to judge
    owed: (): Amount | undefined => (collection.edited ? undefined : sale.value?.arrears),
    checks: [
      ['zero', 'error', '请输入有效的收款金额!'],
      ['negative', 'error', '收款金额不能低于0!'],
      ['noMethod', 'error', '请选择支付方式！'],
      ['noTime', 'warning', '收款时间不能为空'],
      [() => !collection.edited && !sale.value, 'error', '请勾选订单并补全信息'],
      ['aboveOwed', 'error', '收款金额不能大于欠款金额!'],
    ],
    shareRules: usual.rules,
    earners: (_, { storeId }) => earners(storeId),
    send: (body, { title }, edited) =>
      saveLatePayment({
        ...body,
        ...round,
        customerId: title.customerId,
        tradeId: edited ? edited.tradeId : saleId.value,
      }),
  })

  /** The sale that the form is about. */
  const marked = computed({
    get: () => (collection.edited ? saleWith(collection.edited.tradeId) : sale.value),
    set(chosen) {
      if (!chosen || chosen.id === marked.value?.id || collection.saving) return
      if (collection.edited) return void toast.warning('请取消修改')
      saleId.value = chosen.id
      Object.assign(collection.form, kindFor(chosen))
      collection.propose(chosen.arrears)
      void collection.loadShares()
    },
  })

  const { kinds: ownKinds, add: addKind } = useOwnKinds()
  const kinds = computed(() => [...(marked.value ? [kindOf(marked.value)] : saleKinds.options), ...ownKinds.rows])

  const askSale = useAnswer(() => import('../add-on-sales/AddOnSaleDialog.vue'))
  /** The next sale is likely theirs too, unless the order has several rounds. */
  let lastSellers: Seller[] | undefined

  async function addSale() {
    const known = ledger.info!.tradeInfo.map(({ id }) => id)
    const sellers = await askSale({ round, spots: ledger.info!.scenics, sellers: lastSellers })
    if (sellers && order.order?.allGrowNum === 1) lastSellers = sellers
    // also when it was given up: a sale whose answer got lost may be there
    await ledger.reload()
    // it is the one that is paid now, unless an amount was typed for another
    const isFree = !collection.edited && (!sale.value || !isTyped(collection.form.received))
    const added = ledger.info!.tradeInfo.find(({ id, arrears }) => !known.includes(id) && isAbove(arrears, 0))
    if (sellers && isFree) marked.value = added
  }

  /** The money that was taken for it would hang on nothing. Shooting services may be paid under their own kind. */
  function whyKept({ id, collectedTypeId }: AddOnSale) {
    const kinds = [flowStatus.late, collectedTypeId]
    const isPayment = (flow: Flow) => kinds.includes(flow.status) && flow.tradeId === id && !isRefunded(flow)
    return ledger.rows.some(isPayment) ? '该加挑记录已有收款，请先删除收款记录或退款' : undefined
  }
  const deleteSale = (gone: AddOnSale) =>
    runAction({
      check: () => whyKept(gone),
      ask: '确认要删除该加挑记录吗',
      send: () =>
        ledger.sendIfSound(
          () => whyKept(gone),
          () => removeSale(gone),
        ),
      after: ledger.restart,
    })

  return { ledger, order, collection, kinds, addKind, marked, addSale, deleteSale }
}
