import { reactive, ref } from 'vue'
import { bookingKinds, bookingOf, booksOnSlotsIn, datesOf, noBooking, type AppointmentKind } from '@/common/booking'
import { withMain, type ArrangedRound, type ClerkEntry } from '@/common/rounds'
import { toast } from '@/core/feedback'
import { signedInUser } from '@/core/session'
import { entryOf, firstUseOfSchedule, merged, type Entry, type Placing } from '../entries'
import { checkAppointment, saveAppointment, savePickup } from '../photoControl.api'
import { saveEntry, type RoundInWork } from '../saveEntry'

/** The pickup is an appointment too, but there is only one, and it has neither slots nor checks. */
type Kind = AppointmentKind | 'pickup'

export type AppointmentEntry = Entry<Placing & { clerks: ClerkEntry[] }> & { ownerStoreId?: number }

const fields = {
  selection: ['selectners', 'selectStoreId'],
  fineLook: ['lookRefiners', 'lookRefinerStoreId'],
  designLook: ['lookDesigners', 'lookDesignerStoreId'],
} as const

/** All appointments of a kind take place in one store. */
function readKind(kind: Kind, round: ArrangedRound): { storeId: number | ''; entries: AppointmentEntry[] } {
  if (kind === 'pickup') {
    const { bookingPickUp, takedClerks, takedStoreId } = round.orderArrange ?? {}
    const storeId = takedStoreId ?? ''
    const form = { storeId, booking: bookingOf(bookingPickUp), isUseSchedule: 1, clerks: takedClerks ?? [] } as const
    return { storeId, entries: [entryOf(round.orderId, form)] }
  }
  const [list, store] = fields[kind]
  const storeId = round.arrangeControlInfo.orderArrangeControl[store] ?? ''
  const entries = round[list].map((one): AppointmentEntry => ({
    ...entryOf<AppointmentEntry['form']>(one.id, {
      storeId,
      booking: bookingOf(one.arrangeStartDate, one.arrangeEndDate),
      isUseSchedule: one.isUseSchedule ?? '',
      clerks: one.arrangeClerks ?? [],
    }),
    ownerStoreId: one.storeId,
  }))
  return { storeId, entries }
}

const blank = (storeId: number | '', isUseSchedule: number): AppointmentEntry =>
  entryOf('', { storeId, booking: noBooking(), isUseSchedule, clerks: [] })

/** The appointments of one kind in a round; an empty one stands where there is none. */
export function useAppointments(kind: Kind, round: RoundInWork) {
  const { name } = bookingKinds[kind]
  const entries = ref<AppointmentEntry[]>([])

  function show(loaded: ArrangedRound) {
    const { storeId, entries: stored } = readKind(kind, loaded)
    const all = merged(entries.value, stored)
    entries.value = all.length ? all : [blank(storeId, 1)]
  }

  const hasStoredTime = ({ untouched }: AppointmentEntry) => Boolean(untouched.booking.day)

  function add() {
    if (!entries.value.every(hasStoredTime)) return void toast.warning(`请选择${name}预约日期`)
    entries.value.push(blank(entries.value[0]!.form.storeId, firstUseOfSchedule(kind)))
  }

  /** Slots are a store's own, so the times go. */
  function moveTo(storeId: number | '') {
    for (const { form } of entries.value)
      Object.assign(
        form,
        { storeId },
        [form.storeId, storeId].some((id) => booksOnSlotsIn(kind, id)) && { booking: noBooking() },
      )
  }

  function save(entry: AppointmentEntry) {
    const { storeId, booking, isUseSchedule, clerks } = entry.form
    const { start, end } = datesOf(booking)
    if (kind === 'pickup') {
      const pickup = { ...round.key, takedClerks: withMain(clerks), bookingPickUp: start, takedStoreId: storeId }
      return saveEntry(entry, round, { kind, send: () => savePickup(pickup) })
    }
    if (isUseSchedule === '' && booksOnSlotsIn(kind, storeId)) return void toast.warning('请选择是否占档')
    if (!storeId) return void toast.warning(`请选择${name}门店`)
    const sent = {
      ...round.key,
      id: entry.id,
      storeId: entry.ownerStoreId ?? signedInUser().storeId,
      type: bookingKinds[kind].arrangeSubType,
      arrangeStartDate: start,
      arrangeEndDate: end,
      arrangeClerks: withMain(clerks),
      isUseSchedule,
      arrangeStoreId: storeId,
    }
    return saveEntry(entry, round, { kind, check: () => checkAppointment(sent), send: () => saveAppointment(sent) })
  }

  return reactive({
    kind,
    name,
    round: round.key,
    entries,
    show,
    mayAdd: () => kind !== 'pickup' && entries.value.slice(0, 1).some(hasStoredTime),
    add,
    remove: ({ key }: AppointmentEntry) => (entries.value = entries.value.filter((entry) => entry.key !== key)),
    moveTo,
    save,
    /** A stored appointment whose day was emptied gives its place back at once. */
    cancel: (entry: AppointmentEntry) => hasStoredTime(entry) && save(entry),
  })
}

export type Appointments = ReturnType<typeof useAppointments>
