import { promiseTimeout } from '@vueuse/core'
import { storeApi } from '@/common/apis'
import { desktopHost } from '@/core/host'
import { sessionToken } from '@/core/session'

/** Seconds before each try to reach the service. */
const pauses = [0, 5, 15, 60, 300]

/** Nor does the service take the token any more, unless somebody has got it again by then. */
export async function endToken(token: string) {
  for (const pause of pauses) {
    if (pause) await promiseTimeout(pause * 1000)
    if (sessionToken.get() === token) return
    const result = await storeApi.post('user/logout', undefined, { token, quiet: true })
    if (result.ok || result.why !== 'failed') return
  }
}

/**
 * This computer takes up the session no more, not even after a breakdown, which takes the browser back to what it wrote to
 * the disk a minute ago.
 */
export async function forgetSession(key: string) {
  // with a full disk, what the service knows has to do
  await desktopHost()?.noteEndedSession(key).catch(console.warn)
}
