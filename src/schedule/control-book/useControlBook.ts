import { createEventHook } from '@vueuse/core'
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { signedInUser } from '@/common/session'
import { isDay, type BookingKind } from '@/common/slots'
import { useLink } from '@/core/blocks'
import { today } from '@/core/helpers/dates'
import { kindOf } from '../boards/boards'
import type { BoardRow } from '../boards/guest'
import { lastDays, lastToday, lastView } from '../boards/memory'
import { useBoardSettings, type View } from './useBoardSettings'
import { useGuestSearch } from './useGuestSearch'
import { useMonthView } from './useMonthView'

/** Those of the last visit; its 今天 is another day by now. */
function keptDays(): [string, string] {
  const kept = lastDays.get()
  const areDays = Array.isArray(kept) && kept.length === 2 && kept.every(isDay)
  return areDays && kept.some((day) => day !== lastToday.get()) ? [kept[0]!, kept[1]!] : [today(), today()]
}

/** 摄控本: the month, or the guests of one kind on some days or found by a text. */
export function useControlBook() {
  const settings = useBoardSettings()
  const view = ref<View>(lastView.get() === '1' ? 'month' : 'day')
  watch(view, (now) => lastView.set(now === 'month' ? '1' : '0'), { immediate: true })
  const days = ref(keptDays())
  function keepDays() {
    lastDays.set(days.value)
    lastToday.set(today())
  }
  watch(days, keepDays, { immediate: true })

  const { month, shownMonth, monthStore, chosenDay, ...slots } = useMonthView(days, settings)
  const guests = useGuestSearch({ view, days, settings, today: () => month.today })
  const selected = shallowRef<BoardRow>()
  watch(
    () => month.today,
    (now, before) => {
      const shown = shownMonth.value
      guests.followToday(now, before)
      if (shown.slice(0, 7) !== before.slice(0, 7)) shownMonth.value = shown // turned to by the user
    },
  )
  watch(chosenDay, (day) => day && guests.takeDays(day))
  /** The month itself is the own store's; beside a list it counts for that. */
  const countedStore = () => (view.value === 'day' && guests.listedStore.value) || signedInUser().storeId
  watch(countedStore, (storeId) => (monthStore.value = storeId))

  function showMonth() {
    guests.parkText()
    chosenDay.value = ''
    void month.refresh() // others book too
    view.value = 'month'
  }
  function showDay() {
    guests.bringTextBack()
    shownMonth.value = days.value[0]
    view.value = 'day'
  }
  if (view.value === 'day') guests.bringTextBack()

  function chooseKinds(kinds: BookingKind[]) {
    settings.chooseKinds(view.value, kinds)
    if (view.value === 'day' && !kinds.includes(guests.kind.value)) guests.chooseKind(settings.kinds.day[0]!)
  }

  /** After anything was changed. */
  const refreshed = createEventHook<void>()
  const refresh = () => Promise.all([month.refresh(), view.value === 'day' && guests.refresh(), refreshed.trigger()])

  // the home page counts today's guests of a kind
  useLink(({ customerId }) => {
    const linked = kindOf(customerId)
    if (!linked) return
    guests.chooseKind(linked)
    void guests.showDays(month.today)
  })

  /** The list is narrowed by conditions that can be folded away. */
  const hasMore = computed(() => {
    const { province, address, todayHandle, todayBirthday } = guests.query
    const isNarrowed = Boolean(province || address || todayHandle || todayBirthday || guests.list.serviceTypeIds.length)
    return isNarrowed || guests.query.storeIds.some((id) => id !== guests.query.storeId)
  })

  const { query, kind, list, listedStore, typed, search, asked, reset, showDays, showGuests, chooseKind } = guests
  return reactive({
    view: computed({
      get: () => view.value,
      set(wanted) {
        if (wanted === view.value) return
        if (wanted === 'month') showMonth()
        else showDay()
      },
    }),
    settings,
    days,
    refresh,
    onRefresh: refreshed.on,
    selected,

    query,
    kind,
    list,
    listedStore,
    typed,
    hasMore,
    search,
    asked,
    reset,
    showDays,
    showGuests,
    chooseKind,
    chooseKinds,

    month,
    shownMonth,
    chosenDay,
    ...slots,
  })
}

export type ControlBook = ReturnType<typeof useControlBook>
