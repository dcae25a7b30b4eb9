import dayjs from 'dayjs'
import { watch } from 'vue'
import { storeApi } from '@/common/apis'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { onNextUser } from '@/core/nextUser'

/** By how many ms the servers' clock is ahead of this computer's. */
let lead = 0
onNextUser(() => (lead = 0))

/** The time by the servers' clock, which runs on from its last reading; before the first, by this computer's. */
export const serverNow = () => new Date(Date.now() + lead)

/** For whatever opens with the time in it. A clock that can't be read goes on as it was, without a word. */
export async function readServerClock() {
  const result = await storeApi.post<string>('/sorvane/setting/getSystemTime', undefined, { quiet: true })
  const time = result.ok && result.data ? dayjs(result.data).valueOf() : Number.NaN
  if (!Number.isNaN(time)) lead = time - Date.now()
  return serverNow()
}

/**
 * For a form that begins with the time in `field`. As long as nobody chooses another, that means the moment of the first try
 * to save: call what it gives before anything of a new record is sent, in a `useFormDialog` as its `check`. A further try
 * sends the same, by which a payment whose answer got lost is known again.
 */
export function useClockTime<Field extends string>(form: () => Record<Field, string>, field: Field) {
  void readServerClock()
  /** The field has got the time of that very moment. */
  let isPresent = false
  watch(
    () => form()[field],
    (time) => (isPresent = Math.abs(dayjs(time).diff(serverNow())) < 5000),
    { immediate: true, flush: 'sync' },
  )
  return (): undefined => {
    if (isPresent) form()[field] = formatDate(serverNow(), momentPattern)
    isPresent = false
  }
}
