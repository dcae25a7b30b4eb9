import { erpApi } from '@/common/apis'
import { lossOfAll, type Loss } from '@/core/blocks'
import { mapData } from '@/core/request'
import { hasBegun, loadProgress, withStates } from '../product-progress'
import { roundKeyOf, type RoundKey } from '../rounds'

interface StoredProduct extends RoundKey {
  detailId: number
  productName: string
}

/** Products that the factory has begun, or the customer has: for whoever is about to change them, or to take them out. */
export async function begunAmong(products: readonly StoredProduct[]): Loss {
  const rounds = new Map(products.map((product) => [`${product.orderId}-${product.growNum}`, roundKeyOf(product)]))
  const looks = await Promise.all([...rounds.values()].map(loadProgress))
  const begun = looks
    .flatMap((look) => (look.ok && look.data) || [])
    .filter((product) => hasBegun(product) && products.some(({ detailId }) => detailId === product.id))
  return lossOfAll(looks, begun.length > 0 && `产品${withStates(begun)}。`)
}

interface Picks {
  imgs: { id: number }[] | null
  videos: { id: number }[] | null
}

/** The photos that the customer has picked for them. */
async function picksOf(products: readonly StoredProduct[]): Loss {
  const looks = await Promise.all(
    products.map(async ({ orderId, growNum, detailId, productName }) => {
      const product = { orderId, growNum, detailId: String(detailId) }
      const found = await erpApi.post<Picks | null>('/sorvane/selectedFilm/getImgsByDetailId', product)
      return mapData(found, (picks) => ({
        productName,
        count: [picks?.imgs, picks?.videos].flatMap((files) => files ?? []).length,
      }))
    }),
  )
  const picked = looks.flatMap((look) => (look.ok && look.data.count ? [look.data] : []))
  const count = picked.reduce((sum, one) => sum + one.count, 0)
  const names = picked.map(({ productName }) => productName).join('、')
  return lossOfAll(looks, count > 0 && `已选入${names}的${count}张照片会一并移出，不能恢复。`)
}

/** What is lost with products that leave their order, whichever screen takes them out. */
export async function lossWithProducts(products: readonly StoredProduct[]): Loss {
  const looks = await Promise.all([begunAmong(products), picksOf(products)])
  return lossOfAll(looks, looks.map((look) => (look.ok && look.data) || '').join(''))
}
