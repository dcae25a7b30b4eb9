import { computed, ref } from 'vue'
import type { UnchargedProduct } from '../result.api'

/**
 * What the next sale asks for: all products that nobody has asked money for, unless staff leave some out. Where it isn't
 * known which those are, only what staff choose.
 */
export function useOffer(products: () => UnchargedProduct[], isKnown: () => boolean) {
  /** Left out by staff, or where it isn't known, chosen. */
  const turned = ref<number[]>([])
  const chosenIds = computed({
    get: () => products().flatMap(({ detailId }) => (turned.value.includes(detailId) === isKnown() ? [] : detailId)),
    set: (ids) =>
      (turned.value = products().flatMap(({ detailId }) => (ids.includes(detailId) === isKnown() ? [] : detailId))),
  })

  /** What the form says before anybody types into it. */
  const offer = computed(() => {
    const chosen = products().filter(({ detailId }) => chosenIds.value.includes(detailId))
    const cents = chosen.reduce((sum, { price }) => sum + Math.round(Number(price) * 100), 0)
    const isPriced = chosen.length > 0 && chosen.every(({ price }) => String(price ?? '') !== '')
    const names = chosen.map(({ productName }) => productName).join('、')
    return { receivables: isPriced ? String(cents / 100) : '', addProduct: names.slice(0, 100) }
  })

  return { chosenIds, offer, startAnew: () => void (turned.value = []) }
}
