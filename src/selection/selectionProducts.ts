import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'

/** What photos of the round can be picked into. */
export interface SelectionProduct {
  detailId: number
  productId: number
  productName: string
  totalProductCount: number
}

export const loadSelectionProducts = ({ orderId, growNum }: RoundKey, options?: { quiet: boolean }) =>
  erpApi.post<SelectionProduct[] | null>('/sorvane/selectedFilm/getProductImgsByOrderId', { growNum, orderId }, options)

/** Has the service count the picks anew. Nothing depends on its answer. */
export const saveSelectionCounts = ({ orderId, growNum }: RoundKey) =>
  erpApi.post(`/sorvane/selectedFilm/saveSelectImgCount/${orderId}/${growNum}`, undefined, { quiet: true })
