import { erpApi } from '@/common/apis'
import { mapData, unlessRefused, type CallResult } from '@/core/request'
import type { RoundKey } from '../rounds'

/** For whoever is about to take products out of an order: the photos that the customer has picked for them go, too. */
export function picksText(products: readonly { productName: string; picks: number }[]) {
  const picked = products.filter(({ picks }) => picks > 0)
  const count = picked.reduce((sum, { picks }) => sum + picks, 0)
  const names = picked.map(({ productName }) => productName).join('、')
  return count ? `已选入${names}的${count}张照片会一并移出，不能恢复。` : ''
}

interface Picks {
  imgs: { id: number }[] | null
  videos: { id: number }[] | null
}

interface StoredProduct extends RoundKey {
  detailId: number
  productName: string
}

/** The same where nobody has loaded the photos. */
export async function lostPicks(products: readonly StoredProduct[]): Promise<CallResult<string>> {
  const picked = await Promise.all(
    products.map(async ({ orderId, growNum, detailId, productName }) => {
      const round = { orderId, growNum, detailId: String(detailId) }
      const found = await erpApi.post<Picks | null>('/sorvane/selectedFilm/getImgsByDetailId', round, { quiet: true })
      return mapData(unlessRefused(found), (picks) => ({
        productName,
        picks: [picks?.imgs, picks?.videos].flatMap((files) => files ?? []).length,
      }))
    }),
  )
  const missing = picked.find(({ ok }) => !ok)
  if (missing) return missing as CallResult<never>
  return { ok: true, data: picksText(picked.flatMap((one) => (one.ok ? one.data : []))), msg: '' }
}
