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
  const proposed = ref(offerOf([]))
  const isTyped = (field: keyof Offer) => !['', proposed.value[field], offerOf(products())[field]].includes(form[field])
  const isOther = computed(() => isTyped('receivables') && isTyped('addProduct'))

  const isChosen = ({ detailId, productName }: UnchargedProduct) =>
    decided.value[detailId] ?? (isKnown() && (!isOther.value || form.addProduct.includes(productName)))
  const chosen = computed(() => products().filter(isChosen))
  const offer = computed(() => offerOf(chosen.value))

  const isAs = ({ receivables, addProduct }: Offer) =>
    form.receivables === receivables && form.addProduct === addProduct
  function propose(now: Offer) {
    proposed.value = now
    Object.assign(form, now)
  }
  watch(offer, (now, before) => isAs(before) && propose(now))

  return {
    chosenIds: computed({
      get: () => chosen.value.map(({ detailId }) => detailId),
      set(ids) {
        for (const product of products())
          if (ids.includes(product.detailId) !== isChosen(product)) decided.value[product.detailId] = !isChosen(product)
      },
    }),
    isBegun: computed(() => !isAs(offer.value)),
    startAnew() {
      decided.value = {}
      propose(offer.value)
    },
  }
}
