import { promiseTimeout } from '@vueuse/core'
import { storeApi } from '@/common/apis'
import { desktopHost } from '@/core/host'

/** Seconds before each try to reach the service. */
const pauses = [0, 5, 15, 60, 300]

async function tellService(token: string) {
  for (const pause of pauses) {
    if (pause) await promiseTimeout(pause * 1000)
    const result = await storeApi.post('user/logout', undefined, { token, quiet: true })
    if (result.ok || result.why !== 'failed') return
  }
}

/**
 * This computer takes the token no more, not even after a breakdown, which takes the browser back to what it wrote to the
 * disk a minute ago.
 */
export async function forgetToken(token: string) {
  // with a full disk, what the service knows has to do
  await desktopHost()?.noteEndedSession(token).catch(console.warn)
}

/** Nor does the service. Ends when the computer knows. */
export function endToken(token: string) {
  void tellService(token)
  return forgetToken(token)
}
