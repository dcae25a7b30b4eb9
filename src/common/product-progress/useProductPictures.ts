import { useAnswer } from '@/core/blocks'
import type { RoundKey } from '../order-lists'

export interface PicturedProduct extends RoundKey {
  detailId: number
  productName: string
}

/** Shows the photos that the customer has picked for a product. */
export function useProductPictures() {
  const show = useAnswer(() => import('./ProductPictures.vue'))
  return (product: PicturedProduct) => show({ product })
}
