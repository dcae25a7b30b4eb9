import { productGroupsOf, type ProductGroup, type ProductLine, type SpotLine } from '@/common/packageRounds'
import type { PickedProduct } from '@/common/products'
import type { ListedSpot } from '@/common/round-lines'
import { codeTable } from '@/core/blocks'
import { allPhotos } from '@facts/codes'
import { filled, type FlatPackage } from '../package'
import { blankBasics } from '../package-fields/blankBasics'
import { productLine, spotLine } from '../package-fields/lines'
import { relatedIds } from '../package-fields/relatedPackages'
import { businessKinds } from '../service-types/serviceTypes.api'
import type { PriceKind } from './flatPackageEditor.api'

/** As the editor holds it. */
export interface FlatForm extends FlatPackage {
  tsorvaneSeryDetail: NonNullable<FlatPackage['tsorvaneSeryDetail']>
}

export const yesNo = codeTable([
  { code: '1', text: '是' },
  { code: '0', text: '否' },
])

export const blankPackage = (): FlatForm => ({
  ...blankBasics(),
  coverUrl: '',
  sorvaneSeryScenics: [],
  takePhotoNum: 1,
  productList: [],
  seryTypeId: '',
  parentCode: '',
  parentType: '',
  parentTypeCode: '',
  orderType: '',
  seryAbstract: '',
  seryDetail: '',
  tsorvaneSeryDetail: {
    clothing: '',
    clothingDescription: '',
    inScene: '',
    outScene: '',
    sceneDescription: '',
    others: [],
  },
  suitAge: '',
  isUseCoupon: null,
  isDownloadOriginalPhoto: '',
  isOnlineBook: '',
  showMoney: '1',
  price: '',
  entryNum: '',
  bottomEntryNum: '',
  refinedNum: '',
  originalPhotoNum: '',
})

type ServiceKind = Pick<FlatPackage, 'orderType'>
/** Whether each spot has products of its own. Packages of the other kinds hold all of them together. */
export const hasProductsPerSpot = (kind?: ServiceKind) =>
  businessKinds.is(kind?.orderType, 'child', 'maternity', 'baby', 'family')

/** Kinds that a new package may be of. */
export const isForPackages = ({ orderType }: ServiceKind) => !businessKinds.is(orderType, 'services')

/** The products of a stored package, grouped as its kind has them. Groups beyond the last spot join that spot's. */
function productGroups(stored: FlatPackage, perSpot: boolean): ProductGroup[] {
  const groups = productGroupsOf(stored)
  const linesOf = (some: ProductGroup[]) => some.flatMap(({ products }) => products)
  if (!perSpot) return [{ growNum: 1, products: linesOf(groups) }]
  const spots: SpotLine[] = stored.sorvaneSeryScenics
  // without any, the products wait for the first one
  const places = spots.length || !linesOf(groups).length ? spots : [{}]
  return places.map(({ scenicName }, place) => ({
    growNum: place + 1,
    scenicName,
    products: linesOf(groups.filter(({ growNum }) => Math.min(growNum, places.length) === place + 1)),
  }))
}

/** The counts of all spots together, as a hint beside those of the package. */
export function totalsOf(spots: SpotLine[]) {
  const sum = (countOf: (spot: SpotLine) => SpotLine['ruDi']) =>
    spots.reduce((total, spot) => total + Number(countOf(spot) ?? 0), 0)
  return {
    originalPhotoNum: sum((spot) => spot.originalPhotoNum),
    refinedNum: sum((spot) => spot.refinedNum),
    bottomEntryNum: sum(({ ruDi, originalPhotoNum }) => (Number(ruDi) === allPhotos ? originalPhotoNum : ruDi)),
    entryNum: sum((spot) => spot.ruCe),
  }
}

/** A stored package or draft as the form shows it. */
export function toForm(stored: Partial<FlatPackage>, kind?: ServiceKind): FlatForm {
  const blank = blankPackage()
  const form = { ...blank, ...filled(stored) }
  return {
    ...form,
    seryPrice: String(form.seryPrice),
    advanceAmount: String(form.advanceAmount),
    isUseCoupon: form.isUseCoupon === null ? null : String(form.isUseCoupon),
    isDownloadOriginalPhoto: String(form.isDownloadOriginalPhoto),
    isOnlineBook: String(form.isOnlineBook),
    showMoney: String(form.showMoney),
    tsorvaneSeryDetail: { ...blank.tsorvaneSeryDetail, ...filled(form.tsorvaneSeryDetail) },
    seryRelationIds: relatedIds(form, 'seryId'),
    productList: productGroups(form, hasProductsPerSpot(kind ?? form)),
  }
}

/** Adds a spot, which is a round of its own. */
export function addSpot(form: FlatForm, spot: ListedSpot, kind: ServiceKind) {
  form.sorvaneSeryScenics.push({ ...spotLine(spot), id: spot.id })
  if (!hasProductsPerSpot(kind)) return
  const { scenicName } = spot
  const waiting = form.productList[form.sorvaneSeryScenics.length - 1]
  if (waiting) waiting.scenicName = scenicName
  else form.productList.push({ growNum: form.productList.length + 1, scenicName, products: [] })
}

/** A picked product as a line. In this form lines go by the ids of their products and carry the picker's names too. */
export function flatProductLine(picked: PickedProduct): ProductLine {
  const { id, name, pnumber } = picked
  return { ...productLine(picked), id, name, pnumber }
}

/** In a single list the service knows a product by the line's `id`, and its quantity as `num`. */
const inSingleList = (line: ProductLine): ProductLine => ({
  ...line,
  productId: line.id ?? line.productId,
  num: line.productNum,
})

/** Takes a spot out; its products go to the last one that is left. */
export function removeSpot(form: FlatForm, place: number, kind: ServiceKind) {
  form.sorvaneSeryScenics.splice(place, 1)
  if (!hasProductsPerSpot(kind)) return
  const [removed] = form.productList.splice(place, 1)
  form.productList.at(-1)?.products.push(...removed!.products)
}

const productIds = ({ productList }: FlatForm) =>
  productList.flatMap(({ products }) => products.flatMap(({ id }) => id ?? []))
/** The products that a stored package had and has no more. */
export function removedProducts(stored: FlatForm, now: FlatForm) {
  const kept = new Set(productIds(now))
  return productIds(stored).filter((id) => !kept.has(id))
}

/** What the service stores, as a draft and for good. */
export function completePackage(form: FlatForm, kind: PriceKind) {
  const { sorvaneSeryScenics: spots, productList, tsorvaneSeryDetail: detail } = form
  const perSpot = hasProductsPerSpot(kind)
  const groups = productList.map(({ products, ...group }, place) => ({
    ...group,
    growNum: place + 1,
    products: perSpot ? products : products.map(inSingleList),
  }))
  const type = kind.dicts.find(({ id }) => id === form.seryTypeId)
  return {
    ...form,
    orderType: kind.orderType,
    parentType: kind.dictName,
    parentTypeCode: kind.dictCode,
    parentCode: type?.parentCode ?? form.parentCode,
    viewOriginal: String(form.viewOriginal),
    viewPreliminary: String(form.viewPreliminary),
    viewIntensive: String(form.viewIntensive),
    viewDesign: String(form.viewDesign),
    sorvaneSeryScenics: spots.map((spot, place) => ({ ...spot, growNum: place + 1 })),
    takePhotoNum: spots.length,
    productList: groups,
    sorvaneProducts: perSpot
      ? groups.map(({ scenicName, products }) => ({ title: scenicName, data: products }))
      : groups.flatMap(({ products }): ProductLine[] => products),
    tsorvaneSeryDetail: { ...detail, other: detail.others.join(',') },
    // older fields that the service expects
    tSorvaneProducts: [],
    tSorvaneSeryScenics: [],
  }
}
