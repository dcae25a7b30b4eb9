import { formatDate, momentPattern } from '@/core/helpers/dates'

/** A picture of an activity, or its film. */
export interface Banner {
  bannerUrl: string
  /** Of a photo from an order: the full size. */
  originImgUrl: string
}

/** So many friends for these goods; the counts are texts, the ids joined by commas. */
export interface Tier {
  inviterPersonNum: string
  productIds: string
}

export const blankTier = (): Tier => ({ inviterPersonNum: '', productIds: '' })
/** Tiers belong to their activity and go out anew with every save, without what the service keeps them by. */
const tierOf = ({ inviterPersonNum, productIds }: Tier): Tier => ({
  inviterPersonNum: String(inviterPersonNum ?? ''),
  productIds,
})
export const goodsOf = ({ productIds }: Tier) =>
  String(productIds || '')
    .split(',')
    .filter(Boolean)

/** What the activities share in which customers earn goods by inviting friends. Further fields travel along unseen. */
export const blankActivity = () => ({
  id: undefined as number | undefined,
  activityType: 0 as number | string,
  storeName: '',
  storeAddress: '',
  storePhone: '',
  shareTitle: '',
  /** The cover, as it was cut and as it was uploaded. */
  shareIco: '',
  originUrl: '',
  activityStime: '',
  activityEtime: '',
  backgroundColor: '',
  bgmType: '' as number | string,
  backgroundMusic: '',
  bannerInfos: [] as Banner[],
  friendRightsList: [blankTier(), blankTier()],
  /** "1" merged, "0" not. */
  mergeRight: '1',
  /** The picture above the tiers. */
  rightsUrl: '',
  isStatistics: 1,
  activityStatus: 0 as number | string,
  /** Somebody has signed up. */
  hasOrder: undefined as boolean | undefined,
})
export type ActivityForm = ReturnType<typeof blankActivity>

/** What the kinds add that are made for one customer: a preview, an album, a film. */
export const blankForCustomer = () => ({
  ...blankActivity(),
  userPhone: '',
  /** The linked package. */
  seryId: '' as number | '',
  /** 1: the customer may save what is shown. */
  allowSave: 1,
  luckBagRightsUrl: [] as string[],
  shareRights: '',
  payType: 0,
  tabId: '',
})
export type CustomerActivityForm = ReturnType<typeof blankForCustomer>

/** What belongs to one activity alone; the next of its kind begins without. */
const ownOfEvery = ['id', 'hasOrder', 'activityStatus', 'isStatistics'] as const

type Loaded<Form> = Partial<Form> | null | undefined

/** A stored activity as the form holds it; the service leaves out what is empty. */
export function toForm<Form extends ActivityForm>(loaded: Loaded<Form>, blank: Form, colour: string): Form {
  if (!loaded) return { ...blank, backgroundColor: blank.backgroundColor || colour }
  const form = { ...blank, ...loaded }
  return {
    ...form,
    backgroundColor: loaded.backgroundColor || colour,
    mergeRight: String(loaded.mergeRight || '0'),
    friendRightsList: (loaded.friendRightsList ?? []).map(tierOf),
    bannerInfos: (form.bannerInfos ?? []).map((banner) => ({ ...banner, originImgUrl: banner.originImgUrl ?? '' })),
  }
}

/** A new activity that begins with the last one of its kind. */
export function begunWith<Form extends ActivityForm>(
  last: Loaded<Form>,
  blank: Form,
  colour: string,
  own: (keyof Form)[],
) {
  const form = toForm(last, blank, colour)
  form.bannerInfos = form.bannerInfos.map(({ bannerUrl, originImgUrl }) => ({ bannerUrl, originImgUrl }))
  for (const field of [...ownOfEvery, ...own]) form[field as keyof Form] = blank[field as keyof Form]
  const isOver = form.activityEtime < formatDate(new Date(), momentPattern)
  return isOver ? { ...form, activityStime: '', activityEtime: '' } : form
}
