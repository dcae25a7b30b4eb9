import { fixedProducts } from '../facts/codes'
import { photoStages } from '../facts/photos'
import { keyOf } from '../peers/common/orders/records'
import { addCopies, pick } from '../peers/common/selection/copies'
import type { Studio } from '../peers/kernel/records'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { addDemoPhotos } from '../peers/stages/demoPhotos'

export { orderRow } from '../peers/common/orders/orderRow'
export { roundOf } from '../peers/common/orders/records'
export { settingsOf } from '../peers/common/organisation/storeSettings'

/** A new unpaid order whose customer is selecting among 12 photos: three are in its first product, five in 入底. */
export function addRunningSelection(studio: Studio, sery = '百天小月亮') {
  const { collection } = studio
  const { id: orderId, orderNum, customerId } = addDemoOrder(studio, { storeId: 1, sery, rounds: [[7, -5]] })
  const key = keyOf({ orderId })
  addDemoPhotos(studio, key, photoStages.beginner, 12)
  const { photos } = addCopies(studio, key, photoStages.beginner)
  const products = collection('orderProducts').where(key)
  pick(studio, products[0]!.id, photos.slice(0, 3))
  pick(studio, fixedProducts.ruDi, photos.slice(0, 5))
  const { name, mobile } = collection('customers').find(customerId)!
  return {
    key,
    round: { ...key, orderNum, customerId, selectImgStatus: '1' },
    customer: { name, mobile },
    products,
    photos,
  }
}
