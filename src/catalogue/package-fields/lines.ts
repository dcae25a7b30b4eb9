import type { ProductLine, SpotLine } from '@/common/packageRounds'
import type { PickedProduct } from '@/common/products'
import type { ListedSpot } from '@/common/round-lines'

// Without ids of their own: lines of the round form get them when they are stored.

/** A chosen spot as a line of a package. */
export function spotLine(spot: ListedSpot): SpotLine {
  const { id: scenicId, isInSery: _, ...fields } = spot
  return { ...fields, scenicId }
}

/** A picked product as a line of a package. */
export const productLine = ({ id, productId, ...product }: PickedProduct): ProductLine => ({
  productId: productId ?? id,
  productName: product.productName,
  productPrice: product.productPrice,
  productNum: product.productNum,
  pNumber: product.pNumber,
  productType: product.productType,
  productTypeId: product.productTypeId,
  imgUrl: product.imgUrl,
  source: product.source,
  moneyAffiliation: product.moneyAffiliation,
  storeId: product.storeId,
  remark: product.remark,
})
