import { computed, nextTick, ref, shallowRef } from 'vue'
import { findProducts } from '@/common/products'
import type { RoundKey } from '@/common/rounds'
import { serverNow, useClockTime } from '@/common/serverNow'
import { signedInUser } from '@/common/session'
import { runAction, useAnswer, useFormDialog, useList } from '@/core/blocks'
import { askText } from '@/core/feedback'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { required } from '@/core/helpers/texts'
import type { TradeInfo } from '../collection/trade.api'
import type { Amount } from '../money'
import { useUnseenAmount } from '../unseenAmount'
import {
  addProductByName,
  addSale,
  addSaleType,
  loadSaleTypes,
  loadSelectors,
  saleKinds,
  type NewSale,
  type Seller,
} from './addOnSales.api'

export interface SaleSetting {
  round: RoundKey
  spots: TradeInfo['scenics']
  /** Whoever leads the selection unless given, or else the user. */
  sellers?: Seller[]
}

const askName = async (prompt: string) => (await askText(prompt, (text) => text.trim() !== '' || '请输入名称'))?.trim()

export function useAddOnSaleForm({ round, spots, sellers: given }: SaleSetting, saved: (sellers: Seller[]) => void) {
  const { clerkId, clerkName, storeId } = signedInUser()
  const first = given ?? [{ clerkId, name: clerkName, storeId }]
  const sellers = shallowRef(first)
  async function presetSellers() {
    const result = await loadSelectors({ ...round, storeId })
    if (result.ok && result.data.length && sellers.value === first) sellers.value = result.data
  }
  if (!given) void presetSellers()

  const ownTypes = useList(loadSaleTypes)
  const saleTypes = computed(() => [
    ...saleKinds.options,
    ...ownTypes.rows
      .filter(({ id }) => !saleKinds.has(id))
      .map(({ id, secondSaleType }) => ({ value: id, label: secondSaleType })),
  ])
  const productTypeIds = ref<number[]>([])
  const products = useList(() => findProducts('', productTypeIds.value), { about: () => productTypeIds.value.join() })

  const dialog = useFormDialog<Omit<NewSale, 'secondSaleType' | 'scenicName'>>({
    blank: () => ({
      ...round,
      secondSaleTypeId: saleKinds.codes.secondSale,
      productId: '',
      productName: '',
      productPrice: '',
      receivables: '',
      addProduct: '',
      scenicId: spots.length === 1 ? spots[0]!.id : '',
      createTime: formatDate(serverNow(), momentPattern),
    }),
    check: () => (sellers.value.length ? (unseenAmount() ?? stampTime()) : '选择销售人员'),
    rules: {
      secondSaleTypeId: required('请输入', 'change'),
      productId: required('请选择', 'change'),
      receivables: required('请输入产品金额'),
      addProduct: required('请输入'),
      scenicId: spots.length ? required('请选择', 'change') : [],
    },
    save(form) {
      const secondSaleType = saleTypes.value.find(({ value }) => value === form.secondSaleTypeId)?.label ?? ''
      const scenicName = spots.find(({ id }) => id === form.scenicId)?.scenicName ?? ''
      return addSale({ ...form, secondSaleType, scenicName }, sellers.value)
    },
    saved: () => saved(sellers.value),
  })
  void dialog.add()
  const unseenAmount = useUnseenAmount((): Amount => dialog.form.receivables)
  const stampTime = useClockTime((): { createTime: string } => dialog.form, 'createTime')

  function chooseProduct(productId?: number) {
    const { id = '', productName = '', productPrice = '' } = products.rows.find((one) => one.id === productId) ?? {}
    const { form } = dialog
    if (form.productId || form.receivables === '') form.receivables = productPrice
    Object.assign(form, { productId: id, productName, productPrice })
    dialog.control?.clearValidate('receivables')
  }

  /** Whoever has just added a product wants to sell it. */
  async function takeProduct(name: string) {
    productTypeIds.value = []
    await nextTick()
    await products.reload()
    chooseProduct(products.rows.find(({ productName }) => productName === name)?.id)
  }

  const askProduct = useAnswer(() => import('./NewProductDialog.vue'))

  return {
    dialog,
    sellers,
    saleTypes,
    products,
    productTypeIds,
    chooseProduct,
    async newSaleType() {
      const name = await askName('添加二销类别')
      if (name) await runAction({ send: () => addSaleType(name), okText: true, after: ownTypes.reload })
    },
    async newProduct() {
      const name = await askProduct()
      if (name) await takeProduct(name)
    },
    async newProductByName() {
      const name = await askName('添加加挑产品')
      if (name) await runAction({ send: () => addProductByName(name), okText: true, after: () => takeProduct(name) })
    },
  }
}
