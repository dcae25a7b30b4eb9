import { codeTable } from '@/core/blocks'
import * as codes from '@facts/orders'

/** One shooting of an order, as its package counts them, with all the work that follows. */
export interface RoundKey {
  orderId: number
  growNum: number
}

export const roundKeyOf = ({ orderId, growNum }: RoundKey): RoundKey => ({ orderId, growNum })

/** Somebody in a list of staff; the first of a list is the main one. */
export interface ClerkEntry {
  clerkId: number
  clerkName: string
  /** Whoever was picked anew bears it beside `clerkName`. */
  name?: string
  storeId?: number
  /** 1 and 0 in the lists of a spot, true and false in all others. */
  isMaster?: boolean | number
}

export const clerkNames = (clerks: readonly ClerkEntry[] | null | undefined) =>
  (clerks ?? []).map(({ clerkName }) => clerkName).join(',')

/** A list as a form holds it: the order says who is the main one. */
export const clerksOf = (clerks: readonly ClerkEntry[] | null | undefined): ClerkEntry[] =>
  (clerks ?? []).map(({ clerkId, clerkName, storeId }) => ({ clerkId, clerkName, storeId }))

/** A list as it is saved. Who was in the `stored` one goes back with all that the service told of them. */
export const withMain = (
  clerks: readonly ClerkEntry[],
  mark: (isMain: boolean) => boolean | number = Boolean,
  stored?: readonly ClerkEntry[] | null,
): ClerkEntry[] =>
  clerks.map(({ clerkId, clerkName, storeId }, place) => {
    const known: Partial<ClerkEntry> = stored?.find((clerk) => clerk.clerkId === clerkId) ?? { name: clerkName }
    return { ...known, clerkId, clerkName, storeId: storeId ?? known?.storeId, isMaster: mark(place === 0) }
  })

type Id = number | ''

export const shootingStates = codeTable(codes.stageStates, {
  waiting: { text: '未拍摄', color: 'info' },
  running: { text: '拍摄中', color: 'warning' },
  done: { text: '已拍摄', color: 'success' },
})
export const isShot = ({ photographerStatus }: { photographerStatus?: unknown }) =>
  shootingStates.is(photographerStatus, 'done')

/** A spot as it is arranged. */
export interface ArrangedSpot extends RoundKey {
  /** Empty until it is saved. */
  id: Id
  storeId: number
  /** Where it takes place. */
  photoStoreId: number
  /** The spot that it is stored with; another one is sent as `scenicId2`. */
  scenicId: Id
  scenicId2?: Id
  scenicName: string
  scenicType: string
  serviceType: number
  serviceTypeId: number
  serviceTypeName: string
  photographerStartDate: string | null
  photographerEndDate: string | null
  photographerStatus: number | string
  /** 1: it takes a place of its slot. */
  isUseSchedule: number
  dayId: Id
  /** -1 is none too. */
  teamId: Id
  teamName: string
  address: string
  studioId: Id
  studioName: string
  clothNum: number | string
  remark: string
  isAdd?: true
}

/**
 * Which of a customer's spots is meant: they may lie on several days. It is the one that a row names (`photoId`), or else the
 * next that is still to be shot; once all are, the last. The services decide alike.
 */
export function meantSpot<
  Spot extends Pick<ArrangedSpot, 'photographerStatus' | 'photographerStartDate'> & { id?: Id },
>(spots: readonly Spot[], photoId?: Id | null) {
  const isOpen = (spot: Spot) => !isShot(spot)
  const booked = spots
    .filter((spot) => spot.photographerStartDate)
    .toSorted((one, other) => one.photographerStartDate!.localeCompare(other.photographerStartDate!))
  const named = spots.find(({ id }) => id && id === photoId)
  return named ?? booked.find(isOpen) ?? spots.find(isOpen) ?? booked.at(-1) ?? spots[0]
}

/** The spots that are shot together with the meant one, which is among them: they are booked as one. */
export function spotsToBook(spots: readonly ArrangedSpot[], photoId?: Id | null) {
  const meant = meantSpot(spots, photoId)
  return spots.filter((spot) => !isShot(spot) && spot.photographerStartDate === meant?.photographerStartDate)
}

/** The staff lists of a spot with their titles. */
export const crewTitles = {
  photographerClerks: '摄影师',
  photoAssistantClerks: '摄影师助理',
  dresserClerks: '化妆师',
  dresserAssistantClerks: '化妆师助理',
  guidanceClerks: '引导师',
  guidanceAssistantClerks: '引导师助理',
  selectClerks: '选片师',
} as const
export type CrewList = keyof typeof crewTitles | 'inviteClerks' | 'netSalesClerks'

export type CrewedSpot = { photoArrange: ArrangedSpot } & Partial<Record<CrewList, ClerkEntry[] | null>>

/** The customer comes to select, or to look at the retouched or the designed photos. */
export interface Appointment extends RoundKey {
  id: number
  storeId: number
  type: number
  status: number
  arrangeStartDate: string | null
  arrangeEndDate: string | null
  isUseSchedule: number | '' | null
  arrangeStoreId: number
  arrangeClerks: ClerkEntry[] | null
}

/** The staff lists of the work after the shooting with their titles. */
export const laterWorkTitles = {
  beginnerClerks: '初修师',
  selectClerks: '选片师',
  refinerClerks: '精修师',
  lookRefinerClerks: '精修看版师',
  designerClerks: '设计师',
  lookDesignerClerks: '设计看版师',
  sendedClerks: '发件师',
} as const
export type LaterWorkList = keyof typeof laterWorkTitles

export const plannedTitles = {
  beginnerDate: '初修计划时间',
  refinerDate: '精修计划时间',
  designerDate: '设计计划时间',
  predictSendedTime: '计划发出时间',
} as const
export type PlannedDate = keyof typeof plannedTitles

export type LaterWork = Partial<Record<LaterWorkList, ClerkEntry[] | null>> & {
  orderArrangeControl: RoundKey & { id?: number } & Partial<Record<PlannedDate, string | null>> &
    Partial<Record<'selectStoreId' | 'lookRefinerStoreId' | 'lookDesignerStoreId', number | null>>
}

/** A spot with one person in each post. */
export type FlatSpot = ArrangedSpot & { photographerDate: string | null } & Record<
    'photographer' | 'dresser' | 'guidance',
    string
  > &
  Record<'photographerId' | 'dresserId' | 'guidanceId', Id>

/** A round twice: with lists of staff, and flat with one person in each post. `roundOf` makes it of what was sent. */
export interface ArrangedRound
  extends
    RoundKey,
    Record<`${'beginner' | 'select' | 'refiner' | 'designer'}Id`, Id>,
    Record<`${'beginner' | 'select' | 'refiner' | 'designer'}Date`, string | null> {
  scenicPhotoArrangeInfos: CrewedSpot[]
  selectners: Appointment[]
  lookRefiners: Appointment[]
  lookDesigners: Appointment[]
  arrangeControlInfo: LaterWork
  orderArrange: {
    bookingPickUp: string | null
    takedClerks: ClerkEntry[] | null
    takedStoreId: number | null
    deliveryWay?: string
  } | null

  id: number
  orderType: number
  photographerStatus: string
  beginnerStatus: string
  photoArranges: FlatSpot[]
}

function flatSpot({ photoArrange, ...crew }: CrewedSpot): FlatSpot {
  const [photographer, dresser, guidance] = [crew.photographerClerks, crew.dresserClerks, crew.guidanceClerks].map(
    (clerks) => clerks?.[0],
  )
  return {
    ...photoArrange,
    photographerDate: photoArrange.photographerStartDate,
    photographer: photographer?.clerkName ?? '',
    photographerId: photographer?.clerkId ?? '',
    dresser: dresser?.clerkName ?? '',
    dresserId: dresser?.clerkId ?? '',
    guidance: guidance?.clerkName ?? '',
    guidanceId: guidance?.clerkId ?? '',
  }
}

/** The work after the shooting, flat with one person for each task. */
function flatWork({ arrangeControlInfo, selectners }: Partial<ArrangedRound>) {
  const { orderArrangeControl: planned, ...staff }: Partial<LaterWork> = arrangeControlInfo ?? {}
  const idOf = (clerks?: ClerkEntry[] | null) => clerks?.[0]?.clerkId ?? ''
  return {
    id: planned?.id,
    beginnerId: idOf(staff.beginnerClerks),
    beginnerDate: planned?.beginnerDate,
    selectId: idOf(staff.selectClerks),
    selectDate: selectners?.[0]?.arrangeStartDate,
    refinerId: idOf(staff.refinerClerks),
    refinerDate: planned?.refinerDate,
    designerId: idOf(staff.designerClerks),
    designerDate: planned?.designerDate,
  }
}

/** Some services tell a round in one shape only, or leave out what the other one says already. */
export function roundOf(key: RoundKey, sent: Partial<ArrangedRound>): ArrangedRound {
  const crewed = sent.scenicPhotoArrangeInfos ?? []
  const known = crewed.map(flatSpot)
  return {
    ...flatWork(sent),
    ...(sent as ArrangedRound),
    ...roundKeyOf(key),
    scenicPhotoArrangeInfos: crewed,
    photoArranges: (sent.photoArranges?.length ? sent.photoArranges : known).map((spot) => ({
      ...known.find(({ id }) => id === spot.id),
      ...spot,
      photographerStartDate: spot.photographerStartDate || spot.photographerDate,
    })),
    selectners: sent.selectners ?? [],
    lookRefiners: sent.lookRefiners ?? [],
    lookDesigners: sent.lookDesigners ?? [],
    arrangeControlInfo: {
      ...sent.arrangeControlInfo,
      orderArrangeControl: { ...roundKeyOf(key), ...sent.arrangeControlInfo?.orderArrangeControl },
    },
  }
}

/** Where its bookings lie. */
export const storesOf = ({ photoArranges, arrangeControlInfo: { orderArrangeControl: planned } }: ArrangedRound) => [
  ...photoArranges.map(({ photoStoreId }) => photoStoreId),
  planned.selectStoreId,
  planned.lookRefinerStoreId,
  planned.lookDesignerStoreId,
]
