import { computed, ref } from 'vue'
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
  const isTyped = (field: keyof Offer) => !['', offerOf(products())[field]].includes(form[field])
  const isOther = () => isTyped('receivables') && isTyped('addProduct')
  const isChosen = ({ detailId, productName }: UnchargedProduct) =>
    decided.value[detailId] ?? (isKnown() && (!isOther() || form.addProduct.includes(productName)))
  const chosen = computed(() => products().filter(isChosen))

  return {
    chosenIds: computed({
      get: () => chosen.value.map(({ detailId }) => detailId),
      set(ids) {
        for (const product of products())
          if (ids.includes(product.detailId) !== isChosen(product)) decided.value[product.detailId] = !isChosen(product)
      },
    }),
    offer: computed(() => offerOf(chosen.value)),
    startAnew: () => void (decided.value = {}),
  }
}
