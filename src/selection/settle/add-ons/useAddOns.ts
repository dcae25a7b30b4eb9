import { computed, reactive, ref } from 'vue'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { useList, useSingleSave, type Doubt } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isAlike } from '@/core/helpers/isAlike'
import { isEqual } from '@/core/helpers/isEqual'
import { once } from '@/core/helpers/turns'
import { whileBusy } from '@/core/presses'
import { addSale, loadSelectors, useCardSale, useLatePayment, type AddOnSale, type Seller } from '@/payments'
import { boughtOnTop, loadSales } from '../result.api'
import type { SettledCustomer } from '../settlement'
import type { Result } from '../useResult'
import { useOffer, type Offer } from './useOffer'

interface SaleForm extends Offer {
  /** The first is the main one. */
  sellers: Seller[]
}

/** What an earlier window has left. */
export interface KeptSale {
  sale?: SaleForm
  unanswered?: Doubt<Sold>
}

type Sold = Pick<AddOnSale, 'growNum' | 'receivables' | 'addProduct'>
/** What a record doesn't tell can't tell it apart: in doubt the sale is there. */
const isSame = (sale: Sold, wanted: Sold) =>
  (['growNum', 'receivables', 'addProduct'] as const).every((field) =>
    isAlike(sale[field] ?? wanted[field], wanted[field]),
  )

function whyIncomplete({ receivables, addProduct, sellers }: SaleForm) {
  if (receivables.trim() === '') return '请输入加挑金额'
  if (Number(receivables) < 0) return '加挑金额不能低于0'
  if (addProduct.trim() === '') return '请输入加挑产品'
  return sellers.length ? undefined : '请选择销售人员'
}

/** What the customer buys on top of the package, and the ways to pay for it. */
export function useAddOns(
  settled: RoundKey,
  customer: () => SettledCustomer,
  result: Pick<Result, 'info' | 'order' | 'reload'>,
  kept?: KeptSale,
) {
  const round = roundKeyOf(settled)
  const { clerkId, clerkName: name, storeId } = signedInUser()
  const form = reactive<SaleForm>({
    receivables: '',
    addProduct: '',
    sellers: [{ clerkId, name, storeId }],
    ...kept?.sale,
  })

  async function presetSellers() {
    const first = form.sellers
    const result = await loadSelectors(round)
    if (result.ok && result.data.length && form.sellers === first) form.sellers = result.data
  }
  const sellersPreset = kept?.sale ? undefined : presetSellers()

  const isKnown = computed(() => Boolean(result.info?.uncharged))
  const products = computed(
    () => result.info?.uncharged ?? (result.order ? boughtOnTop(result.order, round.growNum) : []),
  )
  const { chosenIds, chargedIds, isBegun, startAnew } = useOffer(
    () => products.value,
    () => isKnown.value,
    form,
  )

  const ofWholeOrder = ref(false)
  const sales = useList(() => loadSales(ofWholeOrder.value ? { orderId: round.orderId } : round), {
    about: () => ofWholeOrder.value,
  })

  const adding = useSingleSave<Sold, unknown, AddOnSale>({
    load: () => loadSales(round),
    idOf: ({ id }) => id,
    isSame,
    answerOf: () => null,
    isMoney: true,
  })
  const typedSale = () => ({ ...round, receivables: Number(form.receivables), addProduct: form.addProduct.trim() })

  /** Both windows of two colleagues offer the same sale. */
  async function isJustSold(sale: Sold) {
    const seen = sales.loading || sales.failed ? undefined : sales.rows.map(({ id }) => id)
    await sales.reload()
    return seen !== undefined && sales.rows.some((row) => !seen.includes(row.id) && isSame(row, sale))
  }

  const isAdding = ref(false)
  const sell = once(isAdding)(async () => {
    const sale = typedSale()
    const detailIds = await chargedIds()
    if (!detailIds) return
    await sellersPreset
    // the user's own may have arrived without an answer
    if (!adding.doubt.value && (await isJustSold(sale)))
      return void toast.warning('同事刚添加了同样的加挑记录，本次尚未添加。请核对后再添加')
    const { name: payee, clerkId: payeeId } = form.sellers[0]!
    const added = await adding.save(sale, () => addSale({ ...sale, detailIds, payee, payeeId }, form.sellers))
    if (added.ok) {
      toast.success(added.msg || '添加成功')
      startAnew()
      await sales.reload()
    }
  })
  async function add() {
    const obstacle = whyIncomplete(form)
    if (obstacle) return void toast.error(obstacle)
    await sell()
    if (!sales.failed) await result.reload()
  }

  /** The window before this one may have died over its sale. */
  async function settleLeft(unanswered: Doubt<Sold>) {
    const earlier = await adding.look(unanswered)
    if (typeof earlier === 'string') return
    toast.success('刚才的保存已经生效')
    if (isEqual(earlier.wanted, typedSale())) startAnew()
    void result.reload()
  }
  if (kept?.unanswered) void settleLeft(kept.unanswered)

  const takePayment = useLatePayment()
  const sellCredit = useCardSale()

  return reactive({
    form,
    products,
    /** Nobody has asked money for the products; otherwise some may be paid. */
    isKnown,
    chosenIds,
    isBegun,
    /** What nobody has charged, as it stands, in words for the user; empty where that is nothing. */
    unsold: computed(() => {
      const names = products.value.map(({ productName }) => productName).join('、')
      const photos = Number(result.info?.addImgCount)
      const maybeSold = !sales.searched || sales.rows.some(({ growNum }) => Number(growNum) === round.growNum)
      const hasProducts = names && (isKnown.value || !maybeSold)
      const uncharged = hasProducts ? `加挑产品（${names}）` : photos > 0 && !maybeSold && `加挑照片（${photos}张）`
      const what = [isBegun.value && '正在填写的加挑', uncharged].filter(Boolean).join('、')
      const state = adding.doubt.value ? '可能已经添加加挑记录, 请稍后核对' : '尚未添加加挑记录, 不会向客户收费'
      return what && what + state
    }),
    isAdding,
    unanswered: adding.doubt,
    add: () => whileBusy(add),
    sales,
    /** At each showing. A sale that staff have typed is compared with the list that they have seen, so that stays. */
    async refresh() {
      if (form.addProduct && (isBegun.value || !isKnown.value)) return
      // what a colleague has sold meanwhile isn't offered any more
      if (await result.reload()) await sales.refresh()
    },
    ofWholeOrder,
    async pay() {
      await takePayment(round)
      await Promise.all([sales.reload(), result.reload()])
    },
    recharge: () => sellCredit(customer(), round),
  })
}
export type AddOnState = ReturnType<typeof useAddOns>
