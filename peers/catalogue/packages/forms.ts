import type { StoredPackage } from '../../../src/catalogue/package'
import type { ProductLine, SpotLine } from '../../../src/common/packageRounds'
import { productIdBehind } from '../../common/catalogue/productNumbers'
import { saveForm } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import {
  blankProduct,
  blankSpot,
  detailTexts,
  flatFormFields,
  packageBasics,
  packageCounts,
  roundFormFields,
  type Package,
  type PackageRound,
} from './records'
import { packageRow } from './rows'

type Stored = Readonly<Package>
type Form = Partial<StoredPackage>

/** Service kinds whose packages hold all products in one list. */
const oneListKinds: unknown[] = [1, 3]

/** Spots with the products of their shootings: in the flat form every spot is a shooting. */
const flatRounds = ({ shootings }: Stored) =>
  shootings.flatMap(({ spots, products }) =>
    (spots.length ? spots : [{}]).map((spot: SpotLine, place) => ({
      spot,
      products: place === 0 ? products : [],
    })),
  )

/** A package as the editors, the billing form and the order screens read it. */
export function bothForms(studio: Studio, row: Stored): StoredPackage {
  const { collection } = studio
  const { shootings, detailTexts: texts, ...fields } = row
  const type = collection('dictEntries').find(row.seryTypeIds[0])
  const kind = collection('dictEntries').find(type?.parentId)
  const { dictCode = '', value: parentType = '', orderType = '' } = kind ?? {}

  let lineId = 0
  const linesOf = <Line extends object>(lines: Line[], place: number) =>
    lines.map((line) => ({ ...line, id: ++lineId, growNum: place + 1, seryId: row.id, storeId: row.storeId }))
  const shooting = (place: number) => ({ growNum: place + 1, seryId: row.id })

  // Lines of the flat form go by the ids of their products and spots.
  const flat = flatRounds(row).map(({ spot, products }) => ({
    spot: { ...spot, id: spot.scenicId },
    products: products.map((product) => ({ ...product, id: productIdBehind(product.productId) })),
  }))
  const products = flat.flatMap((part) => part.products)
  const related = row.seryRelationIds.map((id) => collection('packages').find(id)).filter((found) => !!found)

  return {
    ...fields,
    seryId: row.id,
    amountType: row.amountType === 1 ? 1 : 0,
    seryRelationIds: related.map(({ id }) => id),
    seryRelations: related.map((found) => packageRow(studio, found)),

    seryGrowScenics: shootings.map(({ spots }, place) => ({ ...shooting(place), seryScenics: linesOf(spots, place) })),
    seryGrowProducts: shootings.map((part, place) => ({
      ...shooting(place),
      seryProducts: linesOf(part.products, place),
    })),
    seryGrowServiceProducts: shootings.map(({ services }, place) => ({
      ...shooting(place),
      seryServiceProducts: linesOf(services, place),
    })),

    sorvaneSeryScenics: flat.map(({ spot }, place) => ({ ...spot, growNum: place + 1 })),
    takePhotoNum: flat.length,
    productList: oneListKinds.includes(orderType)
      ? [{ growNum: 1, products }]
      : flat.map((part, place) => ({
          growNum: place + 1,
          scenicName: part.spot.scenicName,
          products: part.products,
        })),
    products,
    seryTypeId: type?.id ?? '',
    parentCode: dictCode,
    parentTypeCode: dictCode,
    parentType,
    orderType,
    tsorvaneSeryDetail: { ...texts, others: row.seryDetails.split(',').filter(Boolean), other: row.seryDetails },
  }
}

const spotLines = (lines: SpotLine[] = []) => lines.map((line) => saveForm(line, blankSpot))
const productLines = (lines: ProductLine[] = []) =>
  lines.map((line) => ({
    ...saveForm(line, blankProduct),
    productId: line.productId ?? line.id,
    productNum: line.productNum ?? line.num ?? 1,
  }))

/** One editor sends amounts and rights as texts, the other as numbers. */
const numbers = [
  'seryPrice',
  'advanceAmount',
  'originalPrice',
  'viewOriginal',
  'viewPreliminary',
  'viewIntensive',
  'viewDesign',
] as const
function basicsOf(form: Form) {
  const basics = saveForm(form, packageBasics)
  for (const name of numbers) if (basics[name] !== '') basics[name] = Number(basics[name])
  return basics
}

/** What the editor with shootings saves. Totals that the flat form gave are void then. */
export const fromRounds = (form: Form) => ({
  ...basicsOf(form),
  ...saveForm(form, roundFormFields),
  ...packageCounts,
  coverUrl: form.imgUrls?.[0] ?? '',
  shootings: (form.seryGrowScenics ?? []).map(({ seryScenics }, place) => ({
    spots: spotLines(seryScenics),
    products: productLines(form.seryGrowProducts?.[place]?.seryProducts),
    services: productLines(form.seryGrowServiceProducts?.[place]?.seryServiceProducts),
  })),
})

/**
 * What the editor of the flat form saves. It knows no service products: they stay with their shootings, and go to the last
 * one when theirs is removed, as products do.
 */
export function fromFlatForm(form: Form, stored?: Stored) {
  const shootings: PackageRound[] = (form.sorvaneSeryScenics ?? []).map((spot, place) => ({
    spots: spotLines([spot]),
    products: productLines(form.productList?.find(({ growNum }) => growNum === place + 1)?.products),
    services: [],
  }))
  const free = new Set(shootings)
  for (const { spots, services } of stored?.shootings ?? []) {
    const own = [...free].find(({ spots: [sent] }) => spots.some(({ scenicId }) => scenicId === sent?.scenicId))
    if (own) free.delete(own)
    const heir = own ?? shootings.at(-1)
    heir?.services.push(...services)
  }
  const { others = [], ...texts } = form.tsorvaneSeryDetail ?? {}
  return {
    ...basicsOf(form),
    ...saveForm(form, flatFormFields),
    coverUrl: form.coverUrl || (form.imgUrls?.[0] ?? ''),
    seryTypeIds: form.seryTypeId ? [form.seryTypeId] : [],
    seryDetails: others.join(','),
    detailTexts: saveForm(texts, detailTexts),
    shootings,
  }
}
