import { takeInChanges, type Texts } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { mayCancelTimes, textOfBooking, type Booking } from '../slots/slots'
import { keptNow } from './finishedWork'
import {
  isShot,
  laterWorkTitles,
  type ArrangedRound,
  type ClerkEntry,
  type LaterWorkList,
  type RoundKey,
} from './round'
import { loadRound } from './rounds.api'

interface OpenRound {
  key: RoundKey
  /** The shootings that are changed. One that has taken place meanwhile stays as it is: whoever was there is paid for it. */
  photoIds?: readonly unknown[]
  /** Shows the round as it stands, since what was typed can't be saved any more. */
  giveWay?: () => unknown
}

/** The round as it is right before a change of it; undefined when a shooting has taken place meanwhile, and the user hears so. */
export async function loadOpenRound({ key, photoIds = [], giveWay }: OpenRound): Promise<ArrangedRound | undefined> {
  const round = await loadRound(key)
  if (!round.ok) return undefined
  if (!round.data.photoArranges.some((spot) => isShot(spot) && photoIds.includes(spot.id))) return round.data
  toast.warning('订单已拍摄')
  await giveWay?.()
  return undefined
}

interface RoundChange<Form> extends OpenRound {
  /** As it was when the user began. */
  was: Form
  mine: Form
  /** What was tried last from there, as `takeInChanges` takes it. */
  sent?: Form
  /** The same of the round as it stands; undefined when it has gone. */
  formOf: (round: ArrangedRound) => Form | undefined
  /** As `takeInChanges` takes them. Fields that read by `textOfBooking` are a customer's times. */
  labels: Record<string, string>
  texts: Texts
  /** Where the form names the staff of the work that follows: `{ refinerClerks: 'later.refiner' }`. */
  staffIn?: Partial<Record<LaterWorkList, string>>
}

/** Slots, rooms and teams are a store's own. */
const ofStore = ['booking', 'studioId', 'team', 'teamId']

type Holder = Record<string, unknown>

/** The people whom a door team brings. */
const ofTeam = ['crew', 'photographer', 'dresser', 'guidance', 'later']
const teamOf = ({ teamId, team }: Holder) => teamId || (team as Holder | undefined)?.teamId || 0
/** As `takeInChanges` takes it. Where two people have each chosen a team, nobody of the one comes into the other. */
function togetherIn(was: Holder, mine: Holder, now: Holder): Record<string, string[]> {
  if (!('storeId' in now)) return {}
  const teams = new Set([was, mine, now].map(teamOf))
  if (teams.size < 3) return { storeId: ofStore }
  return mine.storeId === now.storeId
    ? { doorTeam: ['team', 'teamId', ...ofTeam] }
    : { storeId: [...ofStore, ...ofTeam] }
}

const partOf = (form: unknown, names: string[]) =>
  names.reduce<unknown>((part, name) => (part as Holder | undefined)?.[name], form)
/** Of lists of staff, or of one person alone. */
const staffOf = (part: unknown) =>
  (Array.isArray(part) ? part : [{ clerkId: part }]).filter(({ clerkId }) => clerkId) as Pick<ClerkEntry, 'clerkId'>[]
const idsOf = (part: unknown) =>
  staffOf(part)
    .map(({ clerkId }) => clerkId)
    .join()

/**
 * What was chosen may say less than what the service has made of it: a time without its end, somebody by their id alone.
 * Where both mean the same it reads as stored, and is no colleague's change.
 */
function asStored<Part>(own: Part, now: unknown): Part {
  if (!own || !now || typeof own !== 'object' || typeof now !== 'object') return own
  const [mine, theirs] = [own, now] as unknown as [Holder, Holder]
  if (mine.name === '' && mine.clerkId === theirs.clerkId) return { ...own, name: theirs.name }
  const startsAlike = 'start' in mine && mine.day === theirs.day && mine.start === theirs.start
  if (startsAlike && mine.end === mine.start) return { ...own, end: theirs.end }
  const parts = Object.entries(mine).map(([field, part]) => [field, asStored(part, theirs[field])])
  return (Array.isArray(own) ? parts.map(([, part]) => part) : Object.fromEntries(parts)) as Part
}

/** Not every answer names the slot of a time. Where it reads like the user's, it is that one, and no colleague's doing. */
function withSlots<Form>(now: Form, known: Form[], times: string[][]) {
  const form = copyOf(now)
  for (const names of times) {
    const booking = partOf(form, names) as Booking
    const same = known
      .map((one) => partOf(one, names) as Booking)
      .find((own) => textOfBooking(own) === textOfBooking(booking))
    booking.dayId ||= same?.dayId ?? ''
  }
  return form
}

/** The form with everybody in their place who has finished their work; undefined when it isn't to be saved. */
async function withFinishedStaff<Form>({ key, was, mine, sent = was, staffIn = {} }: RoundChange<Form>, stored: Form) {
  const replaced = Object.entries(staffIn)
    .map(([list, path]) => ({ list: list as LaterWorkList, names: path.split('.') }))
    .filter(({ names }) => [was, sent].some((form) => idsOf(partOf(form, names)) !== idsOf(partOf(mine, names))))
    .map((one) => ({ ...one, before: staffOf(partOf(stored, one.names)), named: staffOf(partOf(mine, one.names)) }))
  const lists = (await keptNow([{ round: key, replaced }]))?.[0]
  if (!lists) return undefined
  const form = copyOf(mine)
  for (const { names } of replaced.filter(({ list }) => lists.includes(list))) {
    const holder = partOf(form, names.slice(0, -1)) as Holder
    holder[names.at(-1)!] = copyOf(partOf(stored, names))
  }
  return { form, kept: lists.map((list) => laterWorkTitles[list]) }
}

/**
 * `takeInChanges` for all that is arranged of a round, right before its save: reads the round anew, and keeps what colleagues
 * have changed, who has finished their work, and the customer's time unless it is meant to go. Undefined when nothing is to
 * be saved; the user knows why. Save `mine` then.
 */
export async function takeInRound<Form extends object>(change: RoundChange<Form>) {
  const { photoIds, formOf, labels, texts, giveWay } = change
  const round = await loadOpenRound(change)
  if (!round) return undefined
  // once an earlier round is deleted, another one bears the number
  const isSame = !photoIds?.some(Boolean) || round.photoArranges.some(({ id }) => photoIds.includes(id))
  const stored = isSame ? formOf(round) : undefined
  if (!stored) {
    toast.warning('同事刚刚删除或移动了这条安排')
    await giveWay?.()
    return undefined
  }
  const own = await withFinishedStaff(change, stored)
  if (!own) return undefined
  const times = Object.keys(texts).flatMap((field) => (texts[field] === textOfBooking ? [field.split('.')] : []))
  const forms = [own.form, change.was, change.sent ?? change.was].map((form) => asStored(form, stored))
  const [mine, was, sent] = forms as [Form, Form, Form]
  const now = withSlots(stored, forms, times)
  const taken = await takeInChanges({
    was,
    mine,
    sent,
    read: async () => ({ ok: true, data: now, msg: '' }),
    labels: { ...labels, doorTeam: '上门团队' },
    texts,
    together: togetherIn(was as Holder, mine as Holder, now as Holder),
  })
  if (!taken) return undefined
  const timesIn = (form: Form) => times.map((names) => partOf(form, names) as Booking)
  if (!(await mayCancelTimes(timesIn(taken.was), timesIn(taken.mine)))) return undefined
  if (own.kept.length) toast.info(`${own.kept.join('、')}的工作已完成，人员保持不变`, { isCarriedOn: true })
  return { was: taken.was, mine: taken.mine, round }
}
