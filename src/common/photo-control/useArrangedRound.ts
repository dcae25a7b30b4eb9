import { computed, reactive, watch } from 'vue'
import { loadRound, roundKeyOf } from '@/common/rounds'
import { refreshSettings } from '@/common/stores/storeSettings'
import { useLoaded } from '@/core/blocks'
import { mapData } from '@/core/request'
import { useAppointments } from './appointments/useAppointments'
import { isEdited, type ControlledOrder } from './entries'
import { useSpotBookings } from './spots/useSpotBookings'
import { useLaterWork } from './useLaterWork'

/** A round with all that is arranged for it. Loading it anew never takes away what the user is working on. */
export function useArrangedRound(order: ControlledOrder, photoTime: readonly string[]) {
  const round = { key: roundKeyOf(order), reload: () => loaded.reload() }
  const bookings = useSpotBookings(order, round, photoTime)
  const appointments = (['selection', 'fineLook', 'designLook', 'pickup'] as const).map((kind) =>
    useAppointments(kind, round),
  )
  const laterWork = useLaterWork()

  async function load() {
    const result = await loadRound(order)
    const rows = result.ok ? await bookings.prepare(result.data.scenicPhotoArrangeInfos) : []
    return mapData(result, (arranged) => ({ arranged, rows }))
  }
  // the settings say which kinds are booked on slots, so they come first
  const loaded = useLoaded(load, { ready: refreshSettings, staysWhile: () => true })
  watch(
    () => loaded.record,
    (found) => {
      if (!found) return
      bookings.show(found.rows)
      for (const ofKind of appointments) ofKind.show(found.arranged)
      laterWork.show(found.arranged.arrangeControlInfo)
    },
    { flush: 'sync' },
  )

  const appointmentEntries = () => appointments.flatMap(({ entries }) => entries)
  return reactive({
    bookings,
    appointments,
    laterWork,
    isLoaded: computed(() => Boolean(loaded.record)),
    failed: computed(() => loaded.failed),
    reload: round.reload,
    isSaving: computed(() => [...bookings.rows, ...appointmentEntries()].some(({ state }) => state === 'saving')),
    /** By part, whether it holds something unsaved. */
    edited: computed(() => ({
      bookings: bookings.rows.some(isEdited),
      appointments: appointmentEntries().some(isEdited),
      laterWork: Boolean(laterWork.entry && isEdited(laterWork.entry)),
    })),
  })
}
