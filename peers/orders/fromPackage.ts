import type { PackageRound } from '../catalogue/packages/records'
import { addProducts } from '../common/delivery/orderProducts'
import { addRound } from '../common/orders/openOrder'
import { blankOrderService, keyOf, type Order, type RoundKey } from '../common/orders/records'
import { blankArrangement } from '../common/schedule/records'
import type { Studio } from '../kernel/records'

const count = (value: unknown) => (value === '' || value === undefined || value === null ? '' : Number(value))

/** How many photos and pages a round of a package includes. */
export const countsOf = ({ spots: [first] }: PackageRound) =>
  ({
    originalPhotoNum: count(first?.originalPhotoNum),
    ruDi: count(first?.ruDi),
    ruCe: count(first?.ruCe),
    refinedNum: count(first?.refinedNum),
    pNumber: count(first?.pNumber),
  }) as const

type Line = PackageRound['products'][number]

const lineOf = (round: RoundKey, { productId, productName, productPrice, productNum, pNumber = '' }: Line) => ({
  ...keyOf(round),
  productId,
  productName,
  productPrice: Number(productPrice),
  productNum: Number(productNum) || 1,
  pNumber,
})

export const addPackageProducts = (studio: Studio, round: RoundKey, products: Line[]) =>
  addProducts(
    studio,
    round,
    products.map(({ productType = '', productTypeId = '', ...line }) => ({
      ...lineOf(round, line),
      productType,
      productTypeId: count(productTypeId),
    })),
  )

/** A new round with all that one of a package has. */
export function addPackageRound(studio: Studio, order: Readonly<Order>, growNum: number, offered: PackageRound) {
  const { collection } = studio
  const round = addRound(studio, order, growNum, countsOf(offered))
  for (const { scenicId = '', scenicName = '', scenicType = '', type = '', level = '', ...spot } of offered.spots) {
    collection('arrangements').insert({
      ...blankArrangement,
      ...keyOf(round),
      photoStoreId: order.storeId,
      scenicId,
      scenicName,
      scenicType,
      type,
      level,
      styleGroups: count(spot.styleGroups),
      clothGroups: count(spot.clothGroups),
      clothNum: count(spot.clothNum),
      studioId: count(spot.studioId),
    })
  }
  addPackageProducts(studio, round, offered.products)
  for (const line of offered.services) {
    collection('orderServices').insert({
      ...blankOrderService,
      ...lineOf(round, line),
      productTypeName: line.productType ?? '',
    })
  }
  return round
}
