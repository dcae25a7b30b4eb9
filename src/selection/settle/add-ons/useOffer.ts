import { computed, ref, watch } from 'vue'
import { askWhether } from '@/core/feedback'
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
  // what stands in one of the fields goes with the ticks, also where the other one was typed; a product that arrives joins no
  // sale that was typed
  watch([offer, () => products().length], ([now, count], [before, former]) => {
    const isUntouched = isAs(before)
    for (const field of ['receivables', 'addProduct'] as const)
      if (isUntouched || (count <= former && form[field] === before[field])) form[field] = now[field]
  })

  /** What the sale charges. What a sale that was typed over the offer doesn't name may be meant for the next one. */
  async function chargedIds() {
    // the longest names first: 摆台 stands in 水晶摆台, too
    const ticked = offered.value.toSorted((one, other) => other.productName.length - one.productName.length)
    const isOther = form.receivables !== offer.value.receivables && form.addProduct !== offer.value.addProduct
    let names = form.addProduct
    const unnamed = ticked.filter(({ detailId, productName }) => {
      const isNamed = names.includes(productName)
      names = names.replace(productName, '') // of two alike, one name means one
      return isOther && !isNamed && !decided.value[detailId]
    })
    const question = `本次加挑没有写明${offerOf(unnamed).addProduct}，是否另外收费？`
    const isBesides = unnamed.length > 0 && (await askWhether(question, { yes: '另外收费', no: '已包含在内' }))
    if (isBesides === undefined) return undefined
    return ticked.filter((product) => !isBesides || !unnamed.includes(product)).map(({ detailId }) => detailId)
  }

  return {
    /** Undefined when staff give the sale up. */
    chargedIds,
    chosenIds: computed({
      get: () => offered.value.map(({ detailId }) => detailId),
      set(ids) {
        const turned = products().filter(
          (product) => ids.includes(product.detailId) !== offered.value.includes(product),
        )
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
