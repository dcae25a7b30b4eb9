import dayjs from 'dayjs'
import { computed, ref, watch, type Ref } from 'vue'
import { signedInUser } from '@/common/session'
import { bookingKinds, type BookingKind } from '@/common/slots'
import { dayPattern } from '@/core/helpers/dates'
import { kindOf, searchTypeOf } from '../boards/boards'
import { lastKind, parkedText } from '../boards/memory'
import { useGuests } from '../boards/useGuests'
import type { GuestQuery } from './controlBook.api'
import type { BoardSettings, View } from './useBoardSettings'
import { useDayList } from './useDayList'

export const daysAfter = (count: number, day: string) => dayjs(day).add(count, 'day').format(dayPattern)

const fieldsOf = (kind: BookingKind) => ({
  searchType: searchTypeOf(kind),
  storeTypeId: String(bookingKinds[kind].storeTypeId),
})

interface Around {
  view: Ref<View>
  /** The days chosen last; a text search leaves them for later. */
  days: Ref<[first: string, last: string]>
  settings: BoardSettings
  today: () => string
}

/** The guests of one kind, on some days or found by a text over all days. */
export function useGuestSearch({ view, days, settings, today }: Around) {
  const { storeId } = signedInUser()
  const isShown = () => view.value === 'day' && settings.areKnown

  const guests = useGuests({
    defaults: (): GuestQuery => ({
      ...fieldsOf(kindOf(lastKind.get()) ?? 'shooting'),
      startDate: days.value[0],
      endDate: days.value[1],
      queryText: '',
      storeId,
      storeIds: [storeId], // no row tells where a guest is expected, so the group's others are only added by choice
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
    when: isShown,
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
  /** The one whose guests are listed; several together have no common days. */
  const listedStore = computed(() => {
    const { storeIds } = list.searched
    return storeIds.length > 1 ? undefined : (storeIds[0] ?? storeId)
  })
  /** What stands in the search box, searched for or not. */
  const typed = ref('')

  /** A list that comes into view, or turns to another kind, loads by itself. */
  function showGuests() {
    parkedText.remove()
    if (isShown()) return guests.search()
    view.value = 'day'
  }

  function takeDays(startDate: string, endDate = startDate) {
    days.value = [startDate, endDate]
    typed.value = ''
    Object.assign(query, { startDate, endDate, queryText: '' })
  }
  function takeText(text: string) {
    typed.value = text
    Object.assign(query, { startDate: '', endDate: '', queryText: text })
    settings.showsPlaces = false
  }

  /** Whoever comes in the morning sees the guests of that day, unless others were chosen. */
  function followToday(now: string, before: string) {
    if (days.value.some((day) => day !== before)) return
    days.value = [now, now]
    if (query.startDate !== before) return
    Object.assign(query, { startDate: now, endDate: now })
    if (isShown()) void guests.search()
  }

  function showDays(startDate: string, endDate?: string) {
    takeDays(startDate, endDate)
    return showGuests()
  }

  function takeTyped() {
    if (typed.value.trim()) takeText(typed.value.trim())
    else if (!query.startDate) takeDays(today())
  }
  function search() {
    takeTyped()
    return showGuests()
  }
  /** For files and printouts. */
  function asked() {
    takeTyped()
    return guests.asked()
  }

  function reset() {
    takeDays(today())
    list.clear()
    return guests.reset()
  }

  function chooseKind(chosen: BookingKind) {
    const isShownAlready = chosen === kind.value
    list.clear()
    Object.assign(query, fieldsOf(chosen), { todayHandle: '' })
    if (isShownAlready && isShown()) void guests.search()
  }

  /** The text waits while the month is shown. */
  function parkText() {
    if (!query.queryText) return
    parkedText.set(query.queryText)
    typed.value = ''
    Object.assign(query, { startDate: daysAfter(-7, today()), endDate: today(), queryText: '' })
  }
  function bringTextBack() {
    const text = parkedText.get()
    parkedText.remove()
    if (text) takeText(text)
  }

  return {
    query,
    kind,
    list,
    listedStore,
    typed,
    refresh: guests.refresh,
    takeDays,
    followToday,
    showDays,
    showGuests,
    search,
    asked,
    reset,
    chooseKind,
    parkText,
    bringTextBack,
  }
}
