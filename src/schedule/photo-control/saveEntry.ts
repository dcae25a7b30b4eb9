import {
  booksOnSlotsIn,
  hasNoPlaceLeft,
  isSlotKind,
  loadSlots,
  missingPart,
  slotOf,
  type BookingKind,
} from '@/common/booking'
import { askDespite, type ClashReply, type RoundKey } from '@/common/rounds'
import { toast } from '@/core/feedback'
import type { CallResult } from '@/core/request'
import type { Entry, Placing } from './entries'

/** The round that entries belong to. */
export interface RoundInWork {
  key: RoundKey
  reload: () => Promise<unknown>
}

interface Saving {
  kind: BookingKind
  /** Asks whether the staff are free. */
  check?: () => Promise<CallResult<ClashReply>>
  send: () => Promise<CallResult<unknown>>
}

/** The service's words too, when somebody took the last place between the check and the save. */
const placeTaken = '档期已占用'

/** Slots that can't be read refuse nothing: the service has the last word. */
async function isPlaceGone(kind: BookingKind, { storeId, booking, isUseSchedule }: Placing, round: RoundKey) {
  if (!isSlotKind(kind) || !booksOnSlotsIn(kind, storeId) || !booking.day || isUseSchedule !== 1) return false
  const slots = await loadSlots({ kind, day: booking.day, storeId: storeId || undefined, round }, { quiet: true })
  const slot = slots.ok && slotOf(slots.data, booking)
  return Boolean(slot && hasNoPlaceLeft(slot))
}

/** True when it is stored. An entry whose place is gone becomes one that takes none, and the next save goes through. */
async function store(form: Placing, round: RoundKey, { kind, check, send }: Saving) {
  if (await isPlaceGone(kind, form, round)) {
    form.isUseSchedule = 0
    toast.warning(placeTaken)
    return false
  }
  const clash = await check?.()
  if (clash && (!clash.ok || (Number(clash.data.type) === 0 && !(await askDespite(clash.data.msg))))) return false
  const result = await send()
  if (result.ok) toast.success(result.msg || '保存成功')
  else if (result.msg === placeTaken) form.isUseSchedule = 0
  return result.ok
}

/** The one road of shootings, appointments and the pickup. Each entry saves once at a time, whatever the others do. */
export async function saveEntry(entry: Entry<Placing>, round: RoundInWork, saving: Saving) {
  if (entry.state !== 'open') return
  const gap = missingPart(saving.kind, entry.form.booking)
  if (gap) return void toast.warning(gap)
  entry.state = 'saving'
  entry.state = (await store(entry.form, round.key, saving)) ? 'saved' : 'open'
  if (entry.state === 'saved') await round.reload()
}
