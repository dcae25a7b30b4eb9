import { computed, ref, watch } from 'vue'
import type { UnchargedProduct } from '../result.api'

export interface Offer {
  receivables: string
  addProduct: string
}

/** What the form says of these products before anybody types into it. */
function offerOf(chosen: UnchargedProduct[]): Offer {
  const cents = chosen.reduce((sum, { price }) => sum + Math.round(Number(price) * 100), 0)
  const isPriced = chosen.length > 0 && chosen.every(({ price }) => String(price ?? '') !== '')
  const names = chosen.map(({ productName }) => productName).join('、')
  return { receivables: isPriced ? String(cents / 100) : '', addProduct: names.slice(0, 100) }
}

/**
 * What the next sale asks for: all products that nobody has asked money for, unless staff leave some out or type another
 * sale over them. Where it isn't known which those are, only what staff choose.
 */
export function useOffer(products: () => UnchargedProduct[], isKnown: () => boolean, form: Offer) {
  /** Chosen or left out by staff. */
  const decided = ref<Record<number, boolean>>({})
  const offered = computed(() => products().filter(({ detailId }) => decided.value[detailId] ?? isKnown()))
  const offer = computed(() => offerOf(offered.value))

  const isAs = ({ receivables, addProduct }: Offer) =>
    form.receivables === receivables && form.addProduct === addProduct
  // what stands in one of the fields goes with the ticks, also where the other one was typed
  watch(offer, (now, before) => {
    const isUntouched = isAs(before)
    for (const field of ['receivables', 'addProduct'] as const)
      if (isUntouched || (form[field] && form[field] === before[field])) form[field] = now[field]
  })

  /** Of what was offered, a sale that was typed over it takes only what it names, and what staff choose again. */
  const isOther = () => form.receivables !== offer.value.receivables && form.addProduct !== offer.value.addProduct
  const chosen = computed(() =>
    offered.value.filter(
      ({ detailId, productName }) => decided.value[detailId] || !isOther() || form.addProduct.includes(productName),
    ),
  )

  return {
    chosenIds: computed({
      get: () => chosen.value.map(({ detailId }) => detailId),
      set(ids) {
        const turned = products().filter((product) => ids.includes(product.detailId) !== chosen.value.includes(product))
        for (const { detailId } of turned) decided.value[detailId] = ids.includes(detailId)
      },
    }),
    isBegun: computed(() => !isAs(offer.value)),
    startAnew() {
      decided.value = {}
      Object.assign(form, offer.value)
    },
  }
}
