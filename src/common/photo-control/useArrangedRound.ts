import { computed, reactive, ref } from 'vue'
import { loadRound, roundKeyOf } from '@/common/rounds'
import { refreshSettings } from '@/common/stores/storeSettings'
import { useLatest } from '@/core/blocks'
import { useAppointments } from './appointments/useAppointments'
import { isEdited, type ControlledOrder } from './entries'
import { useSpotBookings } from './spots/useSpotBookings'
import { useLaterWork } from './useLaterWork'

/** A round with all that is arranged for it. Loading it anew never takes away what the user is working on. */
export function useArrangedRound(order: ControlledOrder, photoTime: readonly string[]) {
  const round = { key: roundKeyOf(order), reload }
  const bookings = useSpotBookings(order, round, photoTime)
  const appointments = (['selection', 'fineLook', 'designLook', 'pickup'] as const).map((kind) =>
    useAppointments(kind, round),
  )
  const laterWork = useLaterWork()

  const isLoaded = ref(false)
  const failed = ref(false)
  const latest = useLatest()

  async function fetchRound() {
    // the settings say which kinds are booked on slots, so they come first
    if (!isLoaded.value && !(await refreshSettings()).ok) return 'failed'
    const result = await loadRound(order)
    return result.ok
      ? { loaded: result.data, rows: await bookings.prepare(result.data.scenicPhotoArrangeInfos) }
      : 'failed'
  }

  async function reload() {
    failed.value = false
    const fetched = await latest(fetchRound())
    if (fetched === 'failed') failed.value = true
    if (!fetched || fetched === 'failed') return
    bookings.show(fetched.rows)
    for (const ofKind of appointments) ofKind.show(fetched.loaded)
    laterWork.show(fetched.loaded.arrangeControlInfo)
    isLoaded.value = true
  }
  void reload()

  const appointmentEntries = () => appointments.flatMap(({ entries }) => entries)
  return reactive({
    bookings,
    appointments,
    laterWork,
    isLoaded,
    failed,
    reload,
    isSaving: computed(() => [...bookings.rows, ...appointmentEntries()].some(({ state }) => state === 'saving')),
    /** By part, whether it holds something unsaved. */
    edited: computed(() => ({
      bookings: bookings.rows.some(isEdited),
      appointments: appointmentEntries().some(isEdited),
      laterWork: Boolean(laterWork.entry && isEdited(laterWork.entry)),
    })),
  })
}
