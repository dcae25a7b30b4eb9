import { reactive, ref } from 'vue'
import { clerkNames, clerksOf, withMain, type ArrangedRound, type ClerkEntry } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { bookingKinds, bookingOf, booksOnSlotsIn, noBooking, type AppointmentKind } from '@/common/slots'
import { ask, toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import {
  bookingAfterMove,
  entryOf,
  firstUseOfSchedule,
  isEdited,
  merged,
  sentTimes,
  type Entry,
  type Placing,
} from '../entries'
import { checkAppointment, saveAppointment, savePickup } from '../photoControl.api'
import { useEntrySaves, type RoundInWork } from '../useEntrySaves'

/** The pickup is an appointment too, but there is only one, and it has neither slots nor checks. */
type Kind = AppointmentKind | 'pickup'

type AppointmentEntry = Entry<Placing & { clerks: ClerkEntry[] }> & {
  ownerStoreId?: number
  storedClerks?: ClerkEntry[] | null
}

const fields = {
  selection: ['selectners', 'selectStoreId'],
  fineLook: ['lookRefiners', 'lookRefinerStoreId'],
  designLook: ['lookDesigners', 'lookDesignerStoreId'],
} as const

/** Only users of a group choose a store. */
function onlyStore() {
  const { storeId, storeGroupId } = signedInUser()
  return storeGroupId ? '' : storeId
}

/** All appointments of a kind take place in one store. */
function readKind(kind: Kind, round: ArrangedRound): { storeId: number | ''; entries: AppointmentEntry[] } {
  if (kind === 'pickup') {
    const { bookingPickUp, takedClerks, takedStoreId } = round.orderArrange ?? {}
    const storeId = takedStoreId || onlyStore()
    const form: AppointmentEntry['form'] = {
      storeId,
      booking: bookingOf(bookingPickUp),
      isUseSchedule: 1,
      clerks: clerksOf(takedClerks),
    }
    return { storeId, entries: [{ ...entryOf(round.orderId, form), storedClerks: takedClerks }] }
  }
  const [list, store] = fields[kind]
  const storeId = round.arrangeControlInfo.orderArrangeControl[store] || onlyStore()
  const entries = round[list].map((one): AppointmentEntry => ({
    ...entryOf<AppointmentEntry['form']>(one.id, {
      storeId,
      booking: bookingOf(one.arrangeStartDate, one.arrangeEndDate),
      isUseSchedule: one.isUseSchedule ?? '',
      clerks: clerksOf(one.arrangeClerks),
    }),
    ownerStoreId: one.storeId,
    storedClerks: one.arrangeClerks,
  }))
  return { storeId, entries }
}

const blank = (storeId: number | '', isUseSchedule: number): AppointmentEntry =>
  entryOf('', { storeId, booking: noBooking(), isUseSchedule, clerks: [] })

/** The appointments of one kind in a round; an empty one stands where there is none. */
export function useAppointments(kind: Kind, round: RoundInWork) {
  const { name } = bookingKinds[kind]
  const entries = ref<AppointmentEntry[]>([])

  /** No service removes an appointment: one without time and staff counts as removed, and the last one as yet to be made. */
  const isRemoved = ({ was }: AppointmentEntry) => !was.booking.day && !was.clerks.length
  const isInWork = ({ id }: AppointmentEntry) => entries.value.some((own) => own.id === id && isEdited(own))

  function show(loaded: ArrangedRound) {
    const { storeId, entries: stored } = readKind(kind, loaded)
    const present = stored.filter((entry) => !isRemoved(entry) || isInWork(entry))
    const all = merged(entries.value, present.length ? present : stored.slice(0, 1))
    entries.value = all.length ? all : [blank(storeId, 1)]
  }

  const hasStoredTime = ({ untouched }: AppointmentEntry) => Boolean(untouched.booking.day)

  function add() {
    if (!entries.value.every(hasStoredTime)) return void toast.warning(`请选择${name}预约日期`)
    entries.value.push(blank(entries.value[0]!.form.storeId, firstUseOfSchedule(kind)))
  }

  /** Free times are the same in every store. */
  function moveTo(storeId: number | '') {
    for (const entry of entries.value) {
      const isOnSlots = [entry.form.storeId, storeId].some((id) => booksOnSlotsIn(kind, id))
      entry.form.storeId = storeId
      if (isOnSlots) entry.form.booking = bookingAfterMove(entry)
    }
  }

  const saveEntry = useEntrySaves<AppointmentEntry>(round, {
    kind,
    entriesIn: (loaded) => readKind(kind, loaded).entries,
    labels: { storeId: '门店', booking: `${name}预约时间`, isUseSchedule: '档期是否占用', clerks: `${name}师` },
    texts: { clerks: clerkNames },
  })

  const sentClerks = ({ form, storedClerks }: AppointmentEntry) => withMain(form.clerks, Boolean, storedClerks)

  function sentPickup(entry: AppointmentEntry) {
    const { start: bookingPickUp } = sentTimes(kind, entry.form)
    return { ...round.key, takedClerks: sentClerks(entry), bookingPickUp, takedStoreId: entry.form.storeId }
  }

  function sentAppointment(entry: AppointmentEntry, { arrangeSubType }: { arrangeSubType: number }) {
    const { id, form, ownerStoreId } = entry
    const { start, end } = sentTimes(kind, form)
    return {
      ...round.key,
      id,
      storeId: ownerStoreId ?? signedInUser().storeId,
      type: arrangeSubType,
      arrangeStartDate: start,
      arrangeEndDate: end,
      arrangeClerks: sentClerks(entry),
      isUseSchedule: form.isUseSchedule,
      arrangeStoreId: form.storeId,
    }
  }

  const store = (entry: AppointmentEntry) =>
    kind === 'pickup'
      ? saveEntry([entry], { send: () => savePickup(sentPickup(entry)) })
      : saveEntry([entry], {
          check: () => checkAppointment(sentAppointment(entry, bookingKinds[kind])),
          send: () => saveAppointment(sentAppointment(entry, bookingKinds[kind])),
        })

  async function save(entry: AppointmentEntry) {
    const { storeId, isUseSchedule } = entry.form
    if (kind !== 'pickup' && isUseSchedule === '' && booksOnSlotsIn(kind, storeId))
      return void toast.warning('请选择是否占档')
    if (kind !== 'pickup' && !storeId) return void toast.warning(`请选择${name}门店`)
    await store(entry)
  }

  /** Takes a time away: that needs no whole form. What the user didn't mean, or the service refuses, is as it was. */
  async function storeOrRestore(entry: AppointmentEntry, before: AppointmentEntry['form']) {
    const result = await store(entry)
    if (!result.ok && result.why !== 'failed') entry.form = before // without an answer, nobody knows
  }

  async function remove(entry: AppointmentEntry) {
    const { id, key } = entry
    if (!id) {
      entries.value = entries.value.filter((other) => other.key !== key)
      return
    }
    // a time that goes is asked about by the save
    if (!entry.was.booking.day && !(await ask(`确定删除这个${name}档期吗？`))) return
    const before = copyOf(entry.form)
    Object.assign(entry.form, { booking: noBooking(), clerks: [] })
    await storeOrRestore(entry, before)
  }

  return reactive({
    kind,
    name,
    round: round.key,
    entries,
    show,
    mayAdd: () => kind !== 'pickup' && entries.value.slice(0, 1).some(hasStoredTime),
    add,
    mayRemove: (entry: AppointmentEntry) =>
      kind !== 'pickup' && (entry.id ? !isRemoved(entry) : entry !== entries.value[0]),
    remove,
    moveTo,
    save,
    /** A stored appointment whose day was emptied gives its place back at once, if that is meant. */
    cancel: (entry: AppointmentEntry) =>
      hasStoredTime(entry) && storeOrRestore(entry, { ...entry.form, booking: copyOf(entry.was.booking) }),
  })
}

export type Appointments = ReturnType<typeof useAppointments>
