import { groupOrderSystem, openPlatform } from '@/common/apis'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { alreadyDone, mapData } from '@/core/request'

// What the operator sets for one store.

/** Of memberships and keepers that are saved: any other code is a success there. */
const refusalCodes = [0, 500]

/** What the operator's people do for a store, by the field that names the person. */
export const duties = {
  marketUserId: '市场负责人',
  saleUserId: '销售负责人',
  serviceUserId: '客服负责人',
  operationsUserId: '运营负责人',
  technicalUserId: '技术支持',
}
export type Duty = keyof typeof duties
export type Keepers = Record<Duty, number | ''> & { storeId: number }

export interface Operator {
  id: number
  name: string
}

const ids = Object.fromEntries(['id', ...Object.keys(duties)].map((field) => [field, 'number' as const]))
export const loadOperators = () =>
  openPlatform.get<Operator[] | null>('/sorvane/store/findService', undefined, { fields: ids })
export const loadKeepers = (storeId: number) =>
  openPlatform.anyCode.get<Keepers | null>(`sorvane/store/editStoreServiceByStoreId/${storeId}`, undefined, {
    fields: ids,
  })
export const saveKeepers = (keepers: Keepers) =>
  openPlatform.post('sorvane/store/addStoreService', keepers, { refusalCodes })

/** Until when a store's staff may study what the operator offers. */
export const blankMembership = () => ({
  storeId: 0,
  userName: '',
  userVipAccount: '',
  vipBeginTime: '',
  vipEndTime: '',
  vipInfoId: '' as number | '',
})
export type Membership = ReturnType<typeof blankMembership>

/** Some stores without a membership come with this level. */
export const noMembership = 1

/** Services tell a date in whichever form they keep it; it goes back in one. */
const moment = (stored: unknown) => (stored ? formatDate(stored as string, momentPattern) : '')
export const membershipOf = (storeId: number, stored: Partial<Membership> | null): Membership => ({
  ...blankMembership(),
  ...stored,
  storeId,
  vipBeginTime: moment(stored?.vipBeginTime),
  vipEndTime: moment(stored?.vipEndTime),
  vipInfoId: stored?.vipInfoId === noMembership ? '' : (stored?.vipInfoId ?? ''),
})

export const loadMembership = (storeId: number) =>
  openPlatform.anyCode.get<Partial<Membership> | null>(`university/userVip/findByStoreId/${storeId}`, undefined, {
    fields: { vipInfoId: 'number' },
  })
export const saveMembership = (membership: Membership) =>
  openPlatform.post('university/userVip/saveOrEdit', membership, { refusalCodes })

/** The address at which the owner of a store's mini-program lets the platform look after it. */
export const loadAuthorisation = (storeId: number) =>
  groupOrderSystem.with({ heedsNoCode: 'shown' }).post<string>(`weichat/auth/build/auth/url/${storeId}`)

export interface DayCapacity {
  /** The day's character. */
  weekStr: string
  /** "1" is Monday. */
  week: string
  maximumCapacity: string
}

/** Undefined from a service that takes capacities but doesn't tell them; null where there are none yet. */
export const loadCapacities = (storeId: number) =>
  openPlatform.get<DayCapacity[] | null | undefined>(`sorvane/store/findStoreSchedule/${storeId}`, undefined, {
    fields: { maximumCapacity: 'text' },
    otherWay: () => Promise.resolve({ ok: true, data: undefined, msg: '' }),
  })
export const saveCapacities = (storeId: number, days: DayCapacity[]) =>
  openPlatform.post(
    'sorvane/store/saveStoreSchedule',
    days.map((day) => ({ ...day, storeId })),
  )

interface BookablePackage {
  id: number
  seryName: string
  /** "1": customers may book it online. */
  isOnlineBook: string
}
export interface OnlineBooking {
  isBookOnline: string
  packages: BookablePackage[]
}

/** Null from a service that takes it but doesn't tell it. */
export const loadBooking = async (storeId: number) =>
  mapData(
    await openPlatform.get<{ isBookOnline: string; seryInfoData: BookablePackage[] | null } | null>(
      `sorvane/store/findStoreSerys/${storeId}`,
      undefined,
      { fields: { isBookOnline: 'text', isOnlineBook: 'text' }, otherWay: async () => alreadyDone },
    ),
    (told): OnlineBooking | null => told && { isBookOnline: told.isBookOnline, packages: told.seryInfoData ?? [] },
  )
export const saveBooking = (id: number, { isBookOnline, packages }: OnlineBooking) =>
  openPlatform.post('sorvane/store/saveStoreSerys', { storeInfoData: { id, isBookOnline }, seryInfoData: packages })
