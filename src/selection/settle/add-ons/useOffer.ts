import { computed, ref } from 'vue'
import type { SelectionResult } from '../result.api'

type Uncharged = SelectionResult['uncharged']

/** What the next sale asks for: all products that nobody has asked money for, unless staff leave some out. */
export function useOffer(products: () => Uncharged) {
  const leftOut = ref<number[]>([])
  const chosenIds = computed({
    get: () => products().flatMap(({ detailId }) => (leftOut.value.includes(detailId) ? [] : detailId)),
    set: (ids) => (leftOut.value = products().flatMap(({ detailId }) => (ids.includes(detailId) ? [] : detailId))),
  })

  /** What the form says before anybody types into it. */
  const offer = computed(() => {
    const chosen = products().filter(({ detailId }) => chosenIds.value.includes(detailId))
    const cents = chosen.reduce((sum, { price }) => sum + Math.round(Number(price) * 100), 0)
    const isPriced = chosen.length > 0 && chosen.every(({ price }) => String(price ?? '') !== '')
    const names = chosen.map(({ productName }) => productName).join('、')
    return { receivables: isPriced ? String(cents / 100) : '', addProduct: names.slice(0, 100) }
  })

  return { chosenIds, offer, chooseAll: () => void (leftOut.value = []) }
}
