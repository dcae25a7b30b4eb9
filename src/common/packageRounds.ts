import { erpApi } from '@/common/apis'
import { mapData } from '@/core/request'

/** A line of the flat form, which goes by the id of what it names. */
interface FlatLine {
  id?: unknown
  scenicId?: unknown
  productId?: unknown
  productPrice?: unknown
  discountUnitPrice?: unknown
  productNum?: unknown
  num?: unknown
  pNumber?: unknown
  pnumber?: unknown
}

interface AnyPackage {
  seryId?: unknown
  seryGrowScenics?: object[] | null
  seryGrowProducts?: object[] | null
  // the flat form: each spot is a round, with products of its own or all of them in one list
  sorvaneSeryScenics?: FlatLine[] | null
  productList?: { products?: FlatLine[] | null }[] | null
  products?: FlatLine[] | null
}

const spotLine = ({ id, ...line }: FlatLine) => ({ ...line, scenicId: line.scenicId ?? id })
const productLine = ({ id, ...line }: FlatLine) => ({
  ...line,
  productId: line.productId ?? id,
  productPrice: line.productPrice ?? line.discountUnitPrice,
  productNum: line.productNum ?? line.num,
  pNumber: line.pNumber ?? line.pnumber,
})

function inRounds<Package extends AnyPackage>(found: Package): Package {
  const { seryId, seryGrowScenics, seryGrowProducts, sorvaneSeryScenics, productList, products } = found
  const round = (place: number) => ({ growNum: place + 1, seryId })
  const spots = () =>
    (sorvaneSeryScenics ?? []).map((spot, place) => ({ ...round(place), seryScenics: [spotLine(spot)] }))
  const oneList = products?.length ? [{ products }] : []
  const groups = productList?.length ? productList : oneList
  const lines = () =>
    groups.map((group, place) => ({ ...round(place), seryProducts: (group.products ?? []).map(productLine) }))
  return {
    ...found,
    seryGrowScenics: seryGrowScenics?.length ? seryGrowScenics : spots(),
    seryGrowProducts: seryGrowProducts?.length ? seryGrowProducts : lines(),
  }
}

/** A package with its rounds, in whichever form it was stored; of the own store unless another one is given. */
export const loadPackage = async <Package extends AnyPackage>(seryId: number, storeId?: number) =>
  mapData(
    await erpApi.post<Package | null>('product/sery/getSeryById', { seryId, storeId }),
    (found) => found && inRounds(found),
  )
