import type { RoundKey } from '@/common/rounds'
import { callApi, post, erpApi } from '@/core/request'

/** The `detailId`s of the two products that every selection has. */
export const fixedProducts = { ruDi: -1, ruCe: -2 } as const

/** A product of the round with what is picked into it. */
export interface SelectionProduct {
  detailId: number
  productId: number
  productName: string
  /** The product that an upgrade has replaced. */
  beforeProductName: string | null
  productPrice: number
  productNum: number | '' | null
  /** Its size, material and the like. */
  pNumber: string | null
  remark: string | null
  source: string
  totalProductCount: number
  images: { id: number; imgName: string; folder?: string }[] | null
  videos: { id: number; videoName: string }[] | null
}

export const loadSelectionProducts = ({ orderId, growNum }: RoundKey, options?: { quiet: boolean }) =>
  callApi<SelectionProduct[] | null>(
    erpApi,
    post('/sorvane/selectedFilm/getProductImgsByOrderId', { growNum, orderId }),
    options,
  )

/** Has the service count the picks anew. Nothing depends on its answer. */
export const saveSelectionCounts = ({ orderId, growNum }: RoundKey) =>
  callApi(erpApi, post(`/sorvane/selectedFilm/saveSelectImgCount/${orderId}/${growNum}`), {
    quiet: true,
  })
