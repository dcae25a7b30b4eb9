import { erpApi } from '@/common/apis'
import type { SpotRow } from '@/common/round-lines/spotRows'
import { mapData } from '@/core/request'

/** Amounts and counts are numbers in replies and texts while they are typed. */
type Numeral = number | string | null

/** Ids of rows and owners are absent or null until the service has stored them. */
interface PackageLine {
  id?: number | null
  growNum?: number
  seryId?: number | null
  storeId?: number
  remark?: string
}

export interface SpotLine extends PackageLine, SpotRow {
  scenicId?: number
  scenicTypeId?: number
}

export interface ProductLine extends PackageLine {
  productId: number
  productName: string
  productPrice: Numeral
  productNum?: Numeral
  /** The quantity too, under the name that packages with a single list of products have for it. */
  num?: Numeral
  /** Its size, material and the like. */
  pNumber?: string
  /** Name, size and price again, as lines of the flat form have them. */
  name?: string
  pnumber?: string
  discountUnitPrice?: Numeral
  productType?: string
  productTypeId?: number
  imgUrl?: string
  source?: number | string
  moneyAffiliation?: number
}

/** Product lines of kind service come back with their type's name and, once it is known, who does them. */
export interface ServiceLine extends ProductLine {
  productTypeName?: string
  orderServiceClerks?: { clerkId: number; clerkName: string }[]
}

interface Round {
  /** From 1, in every list. */
  growNum: number
  seryId?: number | null
}

/** Three lists with one entry per round each, in the same order. */
export interface Rounds {
  seryGrowScenics: (Round & { seryScenics: SpotLine[] })[]
  seryGrowProducts: (Round & { seryProducts: ProductLine[] })[]
  seryGrowServiceProducts: (Round & { seryServiceProducts: ServiceLine[] })[]
}

export interface ProductGroup {
  growNum: number
  scenicName?: string
  products: ProductLine[]
}

/** The same where each spot is a round, with products of its own or all of them in one list. */
export interface FlatRounds {
  sorvaneSeryScenics: SpotLine[]
  productList: ProductGroup[]
  products?: ProductLine[]
}

/** Lists come null, empty or not at all, and so do those in their entries. */
type Told<Lists> = {
  [List in keyof Lists]?: Lists[List] extends (infer Entry)[] | undefined
    ? { [Field in keyof Entry]: Entry[Field] extends object[] ? Entry[Field] | null : Entry[Field] }[] | null
    : never
}

/** The products of the flat form, in the groups that it has them in. A package may tell only the list of all. */
export function productGroupsOf({ productList, products }: Told<FlatRounds>): ProductGroup[] {
  const groups = (productList ?? []).map((group, place) => ({
    ...group,
    growNum: Number(group.growNum) || place + 1,
    products: (group.products ?? []).map((line) => ({ ...line, productNum: line.productNum ?? line.num })),
  }))
  if (groups.some((group) => group.products.length) || !products?.length) return groups
  return productGroupsOf({ productList: [{ growNum: 1, products }] })
}

const isFilled = (list: object[] | null | undefined) =>
  Boolean(list?.some((entry) => Object.values(entry).some((lines) => Array.isArray(lines) && lines.length)))

/** Lines of the flat form go by the id of what they name. */
const spotLine = ({ id, ...line }: SpotLine): SpotLine => ({ ...line, scenicId: line.scenicId ?? id ?? undefined })
const productLine = ({ id, ...line }: ProductLine): ProductLine => ({
  ...line,
  productId: line.productId ?? id,
  productPrice: line.productPrice ?? line.discountUnitPrice ?? null,
  pNumber: line.pNumber ?? line.pnumber,
})

interface Numbered {
  growNum?: number
}
const numberOf = ({ growNum }: Numbered, place: number) => Number(growNum) || place + 1

/** Every round that one of the lists knows has its place in all of them, whatever a service has left out. */
export function wholeRounds(told: Told<Rounds>): Rounds {
  const lists: (Numbered[] | null | undefined)[] = [
    told.seryGrowScenics,
    told.seryGrowProducts,
    told.seryGrowServiceProducts,
  ]
  const numbers = [...new Set(lists.flatMap((list) => (list ?? []).map(numberOf)))].toSorted((one, two) => one - two)
  /** The entries of a list, one for each round, with the lines that stand there as `field`. */
  function entriesOf<Entry extends Numbered>(list: Entry[] | null | undefined, field: keyof Entry) {
    return numbers.map((growNum) => {
      const own = (list ?? []).filter((entry, place) => numberOf(entry, place) === growNum)
      return { ...own[0], growNum, [field]: own.flatMap((entry) => entry[field] ?? []) }
    })
  }
  return {
    seryGrowScenics: entriesOf(told.seryGrowScenics, 'seryScenics'),
    seryGrowProducts: entriesOf(told.seryGrowProducts, 'seryProducts'),
    seryGrowServiceProducts: entriesOf(told.seryGrowServiceProducts, 'seryServiceProducts'),
  } as Rounds
}

type ToldPackage = Told<Rounds & FlatRounds> & { seryId?: number | null }

/** The rounds of a package in whichever form it was stored. */
function roundsOf(told: ToldPackage): Rounds {
  const { seryId } = told
  const spots = (told.sorvaneSeryScenics ?? []).map((spot, place) => ({
    growNum: place + 1,
    seryId,
    seryScenics: [spotLine(spot)],
  }))
  const products = productGroupsOf(told).map((group) => ({
    growNum: group.growNum,
    seryId,
    seryProducts: group.products.map(productLine),
  }))
  return wholeRounds({
    ...told,
    seryGrowScenics: isFilled(told.seryGrowScenics) || !isFilled(spots) ? told.seryGrowScenics : spots,
    seryGrowProducts: isFilled(told.seryGrowProducts) || !isFilled(products) ? told.seryGrowProducts : products,
  })
}

/** A package with its rounds; of the own store unless another one is given. */
export const loadPackage = async <Package extends object>(seryId: number, storeId?: number, { quiet = false } = {}) =>
  mapData(
    await erpApi.post<Package | null>('product/sery/getSeryById', { seryId, storeId }, { quiet }),
    (found) => found && Object.assign(found, roundsOf(found as ToldPackage)),
  )
