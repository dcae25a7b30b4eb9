import { computed, reactive, ref } from 'vue'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { useList, useSingleSave, type Doubt } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { whileBusy } from '@/core/presses'
import { signedInUser } from '@/core/session'
import { addSale, loadSelectors, useCardSale, useLatePayment, type AddOnSale, type Seller } from '@/payments'
import { selectionCall } from '../result.api'
import type { SettledCustomer } from '../settlement'

export interface SaleForm {
  receivables: string
  addProduct: string
  /** The first is the main one. */
  sellers: Seller[]
}

/** What an earlier window has left. */
export interface KeptSale {
  sale?: SaleForm
  unanswered?: Doubt<string>
}

const textOf = ({ growNum, receivables, addProduct }: Pick<AddOnSale, 'growNum' | 'receivables' | 'addProduct'>) =>
  [growNum, Number(receivables), addProduct].join()

function whyIncomplete({ receivables, addProduct, sellers }: SaleForm) {
  if (receivables.trim() === '') return '请输入加挑金额'
  if (Number(receivables) < 0) return '加挑金额不能低于0'
  if (addProduct.trim() === '') return '请输入加挑产品'
  return sellers.length ? undefined : '请选择销售人员'
}

/** What the customer buys on top of the package, and the ways to pay for it. */
export function useAddOns(
  shooting: RoundKey,
  customer: () => SettledCustomer,
  moneyChanged: () => Promise<unknown>,
  kept?: KeptSale,
) {
  const round = roundKeyOf(shooting)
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

  const ofWholeOrder = ref(false)
  const loadSales = (of: object) => selectionCall<AddOnSale[] | null>('getPickOrderTrades', of)
  const sales = useList(() => loadSales(ofWholeOrder.value ? { orderId: round.orderId } : round), {
    about: () => ofWholeOrder.value,
  })

  const adding = useSingleSave<string, unknown, AddOnSale>({
    load: () => loadSales(round),
    idOf: ({ id }) => id,
    isSame: (sale, text) => textOf(sale) === text,
    answerOf: () => null,
    isMoney: true,
    left: kept?.unanswered,
  })
  const typedSale = () => ({ ...round, receivables: Number(form.receivables), addProduct: form.addProduct.trim() })
  const empty = () => Object.assign(form, { receivables: '', addProduct: '' })

  const isAdding = ref(false)
  async function add() {
    const obstacle = whyIncomplete(form)
    if (obstacle) toast.error(obstacle)
    if (obstacle || isAdding.value) return
    isAdding.value = true
    await sellersPreset
    const sale = typedSale()
    const { name: payee, clerkId: payeeId } = form.sellers[0]!
    const result = await adding.save(textOf(sale), () => addSale({ ...sale, payee, payeeId }, form.sellers))
    if (result.ok) {
      toast.success(result.msg || '添加成功')
      empty()
      await sales.reload()
    }
    isAdding.value = false
    if (!sales.failed) await moneyChanged()
  }

  /** The window before this one may have died over its sale. */
  async function settleLeft() {
    const earlier = await adding.look()
    if (typeof earlier === 'string') return
    toast.success('刚才的保存已经生效')
    if (earlier.wanted === textOf(typedSale())) empty()
    void moneyChanged()
  }
  if (kept?.unanswered) void settleLeft()

  const [takePayment, sellCredit] = [useLatePayment(), useCardSale()]

  return reactive({
    form,
    isBegun: computed(() => form.receivables !== '' || form.addProduct !== ''),
    isAdding,
    unanswered: adding.doubt,
    add: () => whileBusy(add),
    sales,
    ofWholeOrder,
    async pay() {
      await takePayment(round)
      await Promise.all([sales.reload(), moneyChanged()])
    },
    recharge: () => sellCredit(customer(), round),
  })
}
export type AddOnState = ReturnType<typeof useAddOns>
