import dayjs from 'dayjs'
import { storeApi } from '@/common/apis'
import { formatDate, momentPattern } from '@/core/helpers/dates'

/** By how many ms the servers' clock is ahead of this computer's. */
let lead = 0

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

/**
 * For a form that begins with the time in `field`, which nobody waits for: where the clock turns out to be another one than
 * was thought, the right time takes its place, unless the user has chosen one.
 */
export async function setByClock<Field extends string>(form: () => Record<Field, string>, field: Field) {
  const begun = form()[field]
  const leadBefore = lead
  await readServerClock()
  if (form()[field] === begun && Math.abs(lead - leadBefore) >= minute)
    form()[field] = formatDate(serverNow(), momentPattern)
}
