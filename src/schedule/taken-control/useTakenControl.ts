import { createEventHook } from '@vueuse/core'
import dayjs from 'dayjs'
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { bookingKinds, booksOnSlots, isDay, isSlotKind, useDoorTeams, type BookingKind } from '@/common/slots'
import { useLink } from '@/core/blocks'
import { dayPattern, today } from '@/core/helpers/dates'
import { signedInUser } from '@/core/session'
import { kindOf, searchTypeOf } from '../board/boards'
import type { BoardRow } from '../board/guest'
import { lastDays, lastKind, lastView, parkedText } from '../board/memory'
import { useGuests } from '../board/useGuests'
import { useMonth } from '../board/useMonth'
import { useFreshSettings } from '../useFreshSettings'
import type { GuestQuery } from './takenControl.api'
import { useBoardSettings, type View } from './useBoardSettings'
import { useDayList } from './useDayList'

export const daysAfter = (count: number, day: string) => dayjs(day).add(count, 'day').format(dayPattern)

function keptDays(): [string, string] {
  const kept = lastDays.get()
  return Array.isArray(kept) && kept.length === 2 && kept.every(isDay) ? [kept[0]!, kept[1]!] : [today(), today()]
}

const fieldsOf = (kind: BookingKind) => ({
  searchType: searchTypeOf(kind),
  storeTypeId: String(bookingKinds[kind].storeTypeId),
})

/** The first board: the month, or the guests of one kind on some days or found by a text. */
export function useTakenControl() {
  const { storeId } = signedInUser()
  const settings = useBoardSettings()
  const view = ref<View>(lastView.get() === '1' ? 'month' : 'day')
  /** The days chosen last; a text search leaves them for later. */
  const days = ref(keptDays())
  watch(days, (pair) => lastDays.set(pair), { immediate: true })
  watch(view, (now) => lastView.set(now === 'month' ? '1' : '0'), { immediate: true })

  // The guests

  const guests = useGuests({
    defaults: (): GuestQuery => ({
      ...fieldsOf(kindOf(lastKind.get()) ?? 'shooting'),
      startDate: days.value[0],
      endDate: days.value[1],
      queryText: '',
      storeId,
      storeIds: [storeId],
      storeGroupIds: [storeId],
      todayHandle: '',
      todayBirthday: '',
      province: '',
      city: '',
      country: '',
      address: '',
      serviceStatuss: [],
      productIds: [],
    }),
    when: () => view.value === 'day' && settings.areKnown,
    withSlots: ({ searchType, todayHandle, todayBirthday }) =>
      settings.showsPlaces && kindOf(searchType) === 'shooting' && !todayHandle && !todayBirthday,
    more: ({ searchType, startDate }) => ({
      dateStr: startDate,
      columnType: bookingKinds[kindOf(searchType)!].columnType,
    }),
  })
  const { query } = guests
  const kind = computed(() => kindOf(query.searchType)!)
  watch(kind, (now) => lastKind.set(searchTypeOf(now)), { immediate: true, flush: 'sync' })
  const list = useDayList(guests, () => kind.value)
  const selected = shallowRef<BoardRow>()
  /** What stands in the search box, searched for or not. */
  const typed = ref('')

  /** A list that comes into view, or turns to another kind, loads by itself. */
  function showGuests() {
    parkedText.remove()
    if (view.value === 'day' && settings.areKnown) return guests.search()
    view.value = 'day'
  }

  function takeDays(startDate: string, endDate = startDate) {
    days.value = [startDate, endDate]
    Object.assign(query, { startDate, endDate, queryText: (typed.value = '') })
  }
  function takeText(text: string) {
    Object.assign(query, { startDate: '', endDate: '', queryText: (typed.value = text) })
    settings.showsPlaces = false
  }

  function showDays(startDate: string, endDate?: string) {
    takeDays(startDate, endDate)
    return showGuests()
  }

  function search() {
    if (typed.value.trim()) takeText(typed.value.trim())
    else if (!query.startDate) takeDays(month.today)
    return showGuests()
  }

  function reset() {
    takeDays(month.today)
    list.clear()
    return guests.reset()
  }

  function chooseKind(chosen: BookingKind) {
    const isShownAlready = chosen === kind.value
    list.clear()
    Object.assign(query, fieldsOf(chosen), { todayHandle: '' })
    if (isShownAlready && view.value === 'day' && settings.areKnown) void guests.search()
  }

  function chooseKinds(kinds: BookingKind[]) {
    settings.chooseKinds(view.value, kinds)
    if (view.value === 'day' && !kinds.includes(kind.value)) chooseKind(settings.kinds.day[0]!)
  }

  // The month

  const shownMonth = ref(days.value[0])
  const chosenDay = ref('')
  watch(days, ([first]) => (shownMonth.value = first))
  watch(chosenDay, (day) => day && takeDays(day))

  const storeSettings = useFreshSettings()
  const doorTeams = useDoorTeams()
  const isOnSlots = (one: BookingKind) =>
    one === 'homeVisit' ? doorTeams.offersHomeVisits : isSlotKind(one) && booksOnSlots(one, storeSettings.value)
  const capacityKinds = computed(() => settings.kinds.month.filter(isOnSlots))
  const isDetailed = ref(false)
  const wantedCapacity = ref<BookingKind>()
  const capacityKind = computed({
    get: () => capacityKinds.value.find((one) => one === wantedCapacity.value) ?? capacityKinds.value[0],
    set: (one) => (wantedCapacity.value = one),
  })

  const month = useMonth(() => {
    const one = isDetailed.value ? capacityKind.value : undefined
    const detail = one && isSlotKind(one) && { isDetailed: true, searchType: String(bookingKinds[one].capacityType) }
    return { day: shownMonth.value, storeId, ...detail }
  })

  function showView(wanted: View) {
    if (wanted === view.value) return
    if (wanted === 'month') {
      if (query.queryText) {
        parkedText.set(query.queryText)
        Object.assign(query, { startDate: daysAfter(-7, month.today), endDate: month.today })
        query.queryText = typed.value = ''
      }
      chosenDay.value = ''
      void month.refresh() // others book too
    } else {
      bringTextBack()
      shownMonth.value = days.value[0]
    }
    view.value = wanted
  }

  function bringTextBack() {
    const text = parkedText.get()
    parkedText.remove()
    if (text) takeText(text)
  }
  if (view.value === 'day') bringTextBack()

  /** After anything was changed. */
  const refreshed = createEventHook<void>()
  const refresh = () => Promise.all([month.refresh(), view.value === 'day' && guests.refresh(), refreshed.trigger()])

  // the home page counts today's guests of a kind
  useLink(({ customerId }) => {
    const linked = kindOf(customerId)
    if (!linked) return
    chooseKind(linked)
    void showDays(month.today)
  })

  return reactive({
    view: computed({ get: () => view.value, set: showView }),
    settings,
    days,
    refresh,
    onRefresh: refreshed.on,
    query,
    kind,
    list,
    selected,
    typed,
    search,
    reset,
    showDays,
    showGuests,
    chooseKind,
    chooseKinds,
    month,
    shownMonth,
    chosenDay,
    isOnSlots,
    isDetailed,
    capacityKinds,
    capacityKind,
  })
}

export type TakenControl = ReturnType<typeof useTakenControl>
