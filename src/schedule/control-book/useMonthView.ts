import { computed, ref, watch, type Ref } from 'vue'
import { signedInUser } from '@/common/session'
import { bookingKinds, booksOnSlots, isSlotKind, useDoorTeams, type BookingKind } from '@/common/slots'
import { useMonth } from '../boards/useMonth'
import { useFreshSettings } from '../useFreshSettings'
import type { BoardSettings } from './useBoardSettings'

/** A month with the guests of each day, and if the user wants, with the slots of one kind. */
export function useMonthView(days: Ref<[first: string, last: string]>, settings: BoardSettings) {
  const shownMonth = ref(days.value[0])
  watch(days, ([first]) => (shownMonth.value = first), { flush: 'sync' })
  const chosenDay = ref('')
  const monthStore = ref(signedInUser().storeId)

  const storeSettings = useFreshSettings()
  const doorTeams = useDoorTeams()
  const isOnSlots = (kind: BookingKind) =>
    kind === 'homeVisit' ? doorTeams.offersHomeVisits : isSlotKind(kind) && booksOnSlots(kind, storeSettings.value)

  const isDetailed = ref(false)
  const capacityKinds = computed(() => settings.kinds.month.filter(isOnSlots))
  const wantedCapacity = ref<BookingKind>()
  const capacityKind = computed({
    get: () => capacityKinds.value.find((kind) => kind === wantedCapacity.value) ?? capacityKinds.value[0],
    set: (kind) => (wantedCapacity.value = kind),
  })

  const month = useMonth(() => {
    const kind = isDetailed.value ? capacityKind.value : undefined
    const detail = kind && isSlotKind(kind) && { isDetailed: true, searchType: String(bookingKinds[kind].capacityType) }
    return { day: shownMonth.value, storeId: monthStore.value, ...detail }
  })

  return { month, shownMonth, monthStore, chosenDay, isOnSlots, isDetailed, capacityKinds, capacityKind }
}
