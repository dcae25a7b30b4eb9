import { computed, reactive, ref } from 'vue'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { signedInUser } from '@/core/session'
import { addSale, loadSelectors, useCardSale, useLatePayment, type AddOnSale, type Seller } from '@/payments'
import { selectionCall } from '../result.api'
import type { SettledCustomer } from '../settlement'
import { useSingleAdding } from '../useSingleAdding'

export interface SaleForm {
  receivables: string
  addProduct: string
  /** The first is the main one. */
  sellers: Seller[]
}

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
  kept?: SaleForm,
) {
  const round = roundKeyOf(shooting)
  const { clerkId, clerkName: name, storeId } = signedInUser()
  const form = reactive<SaleForm>({ receivables: '', addProduct: '', sellers: [{ clerkId, name, storeId }], ...kept })

  async function presetSellers() {
    const first = form.sellers
    const result = await loadSelectors(round)
    if (result.ok && result.data.length && form.sellers === first) form.sellers = result.data
  }
  const sellersPreset = kept ? undefined : presetSellers()

  const ofWholeOrder = ref(false)
  const sales = useList(
    () =>
      selectionCall<AddOnSale[] | null>('getPickOrderTrades', ofWholeOrder.value ? { orderId: round.orderId } : round),
    { about: () => ofWholeOrder.value },
  )

  const addOnce = useSingleAdding(sales, ({ id }) => id)
  const isAdding = ref(false)
  async function add() {
    const obstacle = whyIncomplete(form)
    if (obstacle) toast.error(obstacle)
    if (obstacle || isAdding.value) return
    isAdding.value = true
    await sellersPreset
    const sale = { ...round, receivables: form.receivables, addProduct: form.addProduct.trim() }
    const { name: payee, clerkId: payeeId } = form.sellers[0]!
    const isAdded = await addOnce(
      () => addSale({ ...sale, payee, payeeId }, form.sellers),
      (row) => row.addProduct === sale.addProduct && Number(row.receivables) === Number(sale.receivables),
    )
    if (isAdded) Object.assign(form, { receivables: '', addProduct: '' })
    isAdding.value = false
    if (isAdded) await moneyChanged()
  }

  const [takePayment, sellCredit] = [useLatePayment(), useCardSale()]

  return reactive({
    form,
    isBegun: computed(() => form.receivables !== '' || form.addProduct !== ''),
    isAdding,
    add,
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
