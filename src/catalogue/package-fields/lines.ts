import type { PickedProduct } from '@/common/products'
import type { ProductLine, SpotLine } from '../package'
import type { ListedSpot } from '../spots'

// Lines get their ids when they are stored. With those of their spots and products they would pass for stored ones.

/** A chosen spot as a line of a package. */
export function spotLine(spot: ListedSpot): SpotLine {
  const { id: scenicId, isInSery: _, ...fields } = spot
  return { ...fields, scenicId }
}

/** Picked products as lines of a package. */
export const productLines = (picked: PickedProduct[]): ProductLine[] =>
  picked.map(({ id, productId, ...product }) => ({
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
  }))
