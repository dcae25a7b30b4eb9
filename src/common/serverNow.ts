import { useIntervalFn } from '@vueuse/core'
import dayjs from 'dayjs'
import { ref, watch } from 'vue'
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

const minute = 60_000
const hourOf = (time: string) => time.slice(0, 'YYYY-MM-DD HH'.length)

/**
 * For a form that begins with the time in `field`: unless the user chooses another, that stays the present one by the
 * servers' clock, to the hour. What stands open overnight belongs to the new day.
 *
 * Call `keep` before anything is sent: a payment whose answer got lost is known again by its time. `renew` puts the time there
 * in another way than into the form: a `useFormDialog` has one that counts as no change.
 */
export function useClockTime<Field extends string>(
  form: () => Record<Field, string>,
  field: Field,
  renew: (time: Record<Field, string>) => unknown = (time) => Object.assign(form(), time),
) {
  const now = () => formatDate(serverNow(), momentPattern)
  /** The form has got the time of that very moment. */
  const isPresent = ref(false)
  watch(
    () => form()[field],
    (time) => (isPresent.value = Math.abs(dayjs(time).diff(serverNow())) < 5000),
    { immediate: true, flush: 'sync' },
  )
  function follow(isOther: boolean) {
    if (isPresent.value && isOther) renew({ [field]: now() } as Record<Field, string>)
  }
  useIntervalFn(() => follow(hourOf(form()[field]) !== hourOf(now())), 10_000)

  /** Nobody waits for the clock: should it be another one than was thought, the right time follows. */
  async function readClock() {
    const leadBefore = lead
    await readServerClock()
    follow(Math.abs(lead - leadBefore) >= minute)
  }
  void readClock()
  return { isPresent, keep: () => void (isPresent.value = false), readClock }
}
