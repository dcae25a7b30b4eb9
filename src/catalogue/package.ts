import { packageKinds, type PackageKind } from '@/common/packageKinds'
import type { FlatRounds, Rounds } from '@/common/packageRounds'
import { chineseNumeral } from '@/common/round-lines/shootingTitle'
import { codeTable } from '@/core/blocks'

const longestService = 20
/** How many years a package is valid. */
export const serviceTerms = codeTable(
  Array.from({ length: longestService }, (_, index) => ({ code: index + 1, text: `${chineseNumeral(index + 1)}年` })),
)

/** Amounts and counts are numbers in replies and texts while they are typed. */
type Numeral = number | string | null

/** Fields that a package has in both of its forms. */
export interface PackageBasics {
  /** None on a new package. */
  id?: number | ''
  seryId?: number | '' | null
  storeId?: number | ''
  seryName: string
  seryPrice: Numeral
  /** The deposit. */
  advanceAmount: Numeral
  originalPrice: Numeral
  /** What the store front shows as views and sales; nobody counts them. */
  falseBrowserNum: Numeral
  falseSaleNum: Numeral
  serviceTerm: number | ''
  viewOriginal: number | string
  viewPreliminary: number | string
  viewIntensive: number | string
  viewDesign: number | string
  /** Display pictures. */
  imgUrls: string[]
  coverUrl?: string
  seryRelationIds: number[]
  seryRelations: PackageRow[]
}

interface ServiceType {
  serviceId: number
  serviceName: string
  /** Its business kind. */
  serviceType: number
}

/** A package with several spots in each of its rounds. */
interface RoundPackage extends PackageBasics, Rounds {
  seryTypeIds: number[]
  seryLabelId: PackageKind | ''
  /** The kind's text. */
  seryLabel?: string
  /** 1 for packages that are sold. */
  amountType: 0 | 1
  seryServiceTypes: { serviceTypeId: number; serviceTypeName: string; serviceType: number }[]
  /** Addresses of the detail pictures, joined with ",". */
  seryDetails: string
}

/** As the editor holds it: with the service types by their ids. */
export interface PackageForm extends RoundPackage {
  serviceTypeIds: number[]
}

/** A package in which every spot is a round of its own. */
export interface FlatPackage extends PackageBasics, FlatRounds {
  takePhotoNum: number
  seryTypeId: number | ''
  /** Codes and name of the price kind above the package type. */
  parentCode: string
  parentType: string
  parentTypeCode: string
  orderType: number | ''
  seryAbstract: string
  /** Rich text. */
  seryDetail: string
  tsorvaneSeryDetail: {
    clothing: string
    clothingDescription: string
    inScene: string
    outScene: string
    sceneDescription: string
    /** Detail pictures; `other` joins them with ",". */
    others: string[]
    other?: string
  } | null
  suitAge: string
  isUseCoupon: number | string | null
  isDownloadOriginalPhoto: number | string
  isOnlineBook: number | string
  showMoney: number | string
  price: Numeral
  entryNum: Numeral
  bottomEntryNum: Numeral
  refinedNum: Numeral
  originalPhotoNum: Numeral
}

/** The service answers with both forms at once. */
export type StoredPackage = RoundPackage & FlatPackage & { id: number }

/** A package in a list. */
export interface PackageRow {
  id: number
  /** Names the package in editors, moves and deletes. */
  seryId: number
  seryName: string
  coverUrl: string
  /** Names of its package types. */
  seryType: string
  advanceAmount: number
  seryPrice: number
  /** Number of rounds. */
  growNum: number
  bottomEntryNum: number
  entryNum: number
}

/** Changes every round and every line in it. */
function mapRounds(rounds: Rounds, change: <Part extends object>(part: Part, growNum: number) => Part) {
  return {
    seryGrowScenics: rounds.seryGrowScenics.map((round, place) => ({
      ...change(round, place + 1),
      seryScenics: round.seryScenics.map((line) => change(line, place + 1)),
    })),
    seryGrowProducts: rounds.seryGrowProducts.map((round, place) => ({
      ...change(round, place + 1),
      seryProducts: round.seryProducts.map((line) => change(line, place + 1)),
    })),
    seryGrowServiceProducts: rounds.seryGrowServiceProducts.map((round, place) => ({
      ...change(round, place + 1),
      seryServiceProducts: round.seryServiceProducts.map((line) => change(line, place + 1)),
    })),
  }
}

/** Gives rounds and their lines the number of their place. */
export const numberRounds = (rounds: Rounds): Rounds => mapRounds(rounds, (part, growNum) => ({ ...part, growNum }))

interface Completion {
  storeId: number
  /** The store's. */
  serviceTypes: ServiceType[]
  /** Stores it as a new package, a copy too: the ids in it belong to another one. */
  isNew: boolean
}

const servedType = ({ serviceId, serviceName, serviceType }: ServiceType) => ({
  serviceTypeId: serviceId,
  serviceTypeName: serviceName,
  serviceType,
})

/** What the service stores of the round form. */
export function completePackage(form: PackageForm, { storeId, serviceTypes, isNew }: Completion): PackageForm {
  const numbered = numberRounds(form)
  const known = [...serviceTypes.map(servedType), ...form.seryServiceTypes]
  return {
    ...form,
    ...(isNew ? mapRounds(numbered, (part) => ({ ...part, id: null, seryId: null })) : numbered),
    ...(isNew && { id: '', seryId: null }),
    storeId,
    ...(form.seryLabelId && { seryLabel: packageKinds.text(form.seryLabelId) }),
    seryServiceTypes: form.serviceTypeIds
      .map((id) => known.find(({ serviceTypeId }) => serviceTypeId === id))
      .filter((served) => served !== undefined),
  }
}

/** What a stored package or draft says: fields that were empty are missing or null. */
export const filled = <Fields extends object>(fields: Fields | null | undefined) =>
  Object.fromEntries(Object.entries(fields ?? {}).filter(([, value]) => value !== null)) as Partial<Fields>
