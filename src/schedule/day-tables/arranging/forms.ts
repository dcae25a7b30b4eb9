import type { Placing } from '@/common/photo-control'
import { roundKeyOf, type ArrangedRound, type FlatSpot, type RoundKey } from '@/common/rounds'
import { bookingOf, momentsOf, noBooking, textOfBooking, type Booking } from '@/common/slots'
import type { PickedPerson } from '@/common/staff'
import type { Studios } from '@/common/studios'
import type { LaterTask, SentLaterWork, SentSpot } from './arranging.api'

/** What opens a dialog: a guest, or a round of the list of arrangements. */
export type ArrangedGuest = RoundKey & {
  customerName?: string
  orderNum?: string
  orderType?: number | string | null
  photoId?: number | '' | null
}

export const crewPosts = { photographer: '摄影师', dresser: '化妆师', guidance: '引导师' } as const
export type CrewPost = keyof typeof crewPosts

/** One person or nobody, as the staff field holds them. */
type Holder = PickedPerson[]
export const holderOf = (clerkId: number | '' | null | undefined, name = ''): Holder =>
  clerkId ? [{ clerkId, name }] : []
const idOf = ([person]: Holder) => person?.clerkId ?? ''

const momentOf = (booking: Booking) => momentsOf(booking).start
/** Several slots may begin together. Without an end of its own, the service takes the slot's. */
const endOf = (booking: Booking) => (booking.end === booking.start ? '' : momentsOf(booking).end)

export type SpotForm = Record<CrewPost, Holder> &
  Required<Pick<Placing, 'storeId' | 'booking' | 'isUseSchedule'>> & {
    scenicId: number | ''
    scenicName: string
    studioId: number | ''
  }

/** For a comparison with what is stored: somebody who was picked brings more than an id and a name. */
export const comparable = <Form>(form: Form): Form =>
  JSON.parse(
    JSON.stringify(form, function (this: object, field, value) {
      return field === 'storeId' && 'clerkId' in this ? undefined : value
    }),
  )

const nameOf = ([person]: Holder) => person?.name ?? ''
const noText = () => undefined

/** For `takeInRound`: what the fields of a spot are called, and how their values read. */
export const spotWords = {
  labels: { storeId: '门店', booking: '拍摄时间', scenicId: '景点', studioId: '影棚', ...crewPosts },
  texts: {
    storeId: noText,
    booking: textOfBooking,
    scenicId: noText,
    studioId: noText,
    photographer: nameOf,
    dresser: nameOf,
    guidance: nameOf,
  },
}

export const spotFormOf = (spot: Partial<FlatSpot> = {}): SpotForm => ({
  storeId: spot.photoStoreId ?? '',
  booking: bookingOf(spot.photographerDate, spot.photographerEndDate, spot.dayId),
  isUseSchedule: Number(spot.isUseSchedule ?? 1),
  scenicId: spot.scenicId ?? '',
  scenicName: spot.scenicName ?? '',
  studioId: spot.studioId ?? '',
  photographer: holderOf(spot.photographerId, spot.photographer),
  dresser: holderOf(spot.dresserId, spot.dresser),
  guidance: holderOf(spot.guidanceId, spot.guidance),
})

export const sentSpot = (
  form: SpotForm,
  stored: Partial<FlatSpot>,
  round: RoundKey,
  studios: Pick<Studios, 'nameFor'>,
): SentSpot => ({
  ...roundKeyOf(round),
  id: stored.id ?? '',
  photoStoreId: form.storeId || undefined,
  photographerDate: momentOf(form.booking),
  photographerEndDate: endOf(form.booking),
  dayId: form.booking.dayId,
  photographerId: idOf(form.photographer),
  dresserId: idOf(form.dresser),
  guidanceId: idOf(form.guidance),
  studioId: form.studioId || '',
  studioName: studios.nameFor(form.storeId, form.studioId, stored),
})

export const missingTime = (word: '拍摄' | '选片', { day, start }: Booking) =>
  day && !start ? `请选择${word}时间` : undefined

const shared = { studioId: '影棚', photographerId: '摄影师', dresserId: '化妆师', guidanceId: '引导/助理' } as const

/** Spots that are shot at one time share their studio and their crew; what to say where they don't. */
export function outOfStep(spots: SentSpot[]) {
  for (const [place, one] of spots.entries())
    for (const other of spots.slice(place + 1)) {
      if (!one.photographerDate || one.photographerDate !== other.photographerDate) continue
      const field = (Object.keys(shared) as (keyof typeof shared)[]).find((name) => one[name] !== other[name])
      if (field) return `拍摄时间相同,${shared[field]}要同步!`
    }
}

export const laterTasks: Record<LaterTask, string> = {
  beginner: '初修',
  select: '选片',
  refiner: '精修',
  designer: '设计',
}

export type LaterWorkForm = Record<LaterTask, Holder> &
  Record<`${Exclude<LaterTask, 'select'>}Date`, string> & { selection: Booking }

/** For `takeInRound`. */
export const laterWorkWords = {
  labels: {
    ...Object.fromEntries(
      Object.entries(laterTasks).flatMap(([task, name]) => [
        [task, `${name}师`],
        [`${task}Date`, `${name}时间`],
      ]),
    ),
    selection: '选片时间',
  },
  texts: { selection: textOfBooking, beginner: nameOf, select: nameOf, refiner: nameOf, designer: nameOf },
  staffIn: { beginnerClerks: 'beginner', selectClerks: 'select', refinerClerks: 'refiner', designerClerks: 'designer' },
}

export const noLaterWork = (): LaterWorkForm => ({
  beginner: [],
  select: [],
  refiner: [],
  designer: [],
  beginnerDate: '',
  refinerDate: '',
  designerDate: '',
  selection: noBooking(),
})

export function laterWorkFormOf(round: ArrangedRound): LaterWorkForm {
  const hosts = round.selectners.flatMap(({ arrangeClerks }) => arrangeClerks ?? [])
  function holder(task: LaterTask) {
    const id = round[`${task}Id`]
    const known = [...(round.arrangeControlInfo[`${task}Clerks`] ?? []), ...hosts]
    return holderOf(id, known.find(({ clerkId }) => clerkId === id)?.clerkName)
  }
  const selection = round.selectners.find(({ arrangeStartDate }) => arrangeStartDate === round.selectDate)
  return {
    beginner: holder('beginner'),
    select: holder('select'),
    refiner: holder('refiner'),
    designer: holder('designer'),
    beginnerDate: round.beginnerDate ?? '',
    refinerDate: round.refinerDate ?? '',
    designerDate: round.designerDate ?? '',
    selection: bookingOf(round.selectDate, selection?.arrangeEndDate),
  }
}

export const sentLaterWork = (form: LaterWorkForm, round: ArrangedRound): SentLaterWork => ({
  id: round.id,
  ...roundKeyOf(round),
  beginnerId: idOf(form.beginner),
  beginnerDate: form.beginnerDate,
  selectId: idOf(form.select),
  selectDate: momentOf(form.selection),
  selectEndDate: endOf(form.selection),
  refinerId: idOf(form.refiner),
  refinerDate: form.refinerDate,
  designerId: idOf(form.designer),
  designerDate: form.designerDate,
})

/** After a home visit everything is done on the spot. */
export function laterWorkAt(booking: Booking): LaterWorkForm {
  const moment = momentOf(booking)
  const dates = { beginnerDate: moment, refinerDate: moment, designerDate: moment }
  return { ...noLaterWork(), ...dates, selection: bookingOf(moment) }
}
