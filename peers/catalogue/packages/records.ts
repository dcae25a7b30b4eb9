import type { PackageKind } from '../../../src/common/packageKinds'
import type { ProductLine, ServiceLine, SpotLine } from '../../../src/common/packageRounds'

const noNumber = '' as number | ''

/** What a package is sold as, by `seryLabelId`. */
export const packageLabels = { 1: '销售套系', 2: '赠送套系', 3: '引流套系' }

/** What both package editors save, with the values of an empty form. */
export const packageBasics = {
  seryName: '',
  seryPrice: noNumber,
  advanceAmount: noNumber,
  originalPrice: noNumber,
  falseBrowserNum: noNumber,
  falseSaleNum: noNumber,
  serviceTerm: 1,
  viewOriginal: 0,
  viewPreliminary: 0,
  viewIntensive: 0,
  viewDesign: 0,
  imgUrls: [] as string[],
  seryRelationIds: [] as number[],
}

/** What only the editor with rounds saves. */
export const roundFormFields = {
  seryTypeIds: [] as number[],
  seryLabelId: '' as PackageKind | '',
  seryLabel: '',
  amountType: 0,
  seryServiceTypes: [] as { serviceTypeId: number; serviceTypeName: string; serviceType: number }[],
  /** Detail pictures, joined with ",". */
  seryDetails: '',
}

/** Counts that the flat form may give for the package as a whole; otherwise they follow from its shootings. */
export const packageCounts = {
  originalPhotoNum: noNumber,
  refinedNum: noNumber,
  bottomEntryNum: noNumber,
  entryNum: noNumber,
}

/** What only the editor with the flat form saves. */
export const flatFormFields = {
  ...packageCounts,
  coverUrl: '',
  seryAbstract: '',
  seryDetail: '',
  suitAge: '',
  isUseCoupon: null as number | string | null,
  isDownloadOriginalPhoto: '' as number | string,
  isOnlineBook: 0,
  showMoney: '1',
  price: noNumber,
}

export const detailTexts = { clothing: '', clothingDescription: '', inScene: '', outScene: '', sceneDescription: '' }

/** Every field of a line, so that replies have those too that were left empty. */
export const blankSpot: SpotLine = {
  scenicId: undefined,
  scenicName: '',
  scenicType: '',
  scenicTypeId: undefined,
  type: '',
  level: '',
  scenicPrice: '',
  originalPhotoNum: '',
  ruDi: '',
  ruCe: '',
  refinedNum: '',
  pNumber: '',
  styleGroups: '',
  clothGroups: '',
  clothNum: '',
  clothRemark: '',
  studioId: '',
  remark: '',
}
export const blankProduct = {
  productName: '',
  productPrice: 0,
  pNumber: '',
  productType: '',
  productTypeId: undefined as number | undefined,
  imgUrl: '',
  source: 1,
  moneyAffiliation: 1,
  remark: '',
}

export interface PackageRound {
  spots: SpotLine[]
  products: ProductLine[]
  services: ServiceLine[]
}

type Saved = typeof packageBasics & typeof roundFormFields & typeof flatFormFields
export interface Package extends Saved {
  id: number
  storeId: number
  /** The store that it was shared from; the own one otherwise. */
  sourceStoreId: number
  createTime: string
  /** Its place in the store's list: the highest comes first. */
  sort: number
  /** 1 on the shelf, 0 taken off. */
  status: number
  detailTexts: typeof detailTexts
  /** Its rounds, under the name that stored packages have for them. */
  shootings: PackageRound[]
}

/** The form of a new package that a staff member hasn't saved yet. */
export interface PackageDraft {
  id: number
  clerkId: number
  storeId: number
  /** The flat form has one draft for each service kind, the other form a single one. */
  orderType?: number
  form: object
}

declare module '../../kernel/records' {
  interface RecordKinds {
    packages: Package
    packageDrafts: PackageDraft
  }
}
