import { promiseTimeout } from '@vueuse/core'
import { desktopHost } from '@/core/host'
import { callApi, post, requestStoreApi } from '@/core/request'

/** Seconds before each try to reach the service. */
const pauses = [0, 5, 15, 60, 300]

async function tellService(token: string) {
  for (const pause of pauses) {
    if (pause) await promiseTimeout(pause * 1000)
    const result = await callApi(requestStoreApi, post('user/logout'), { token, quiet: true })
    if (result.ok || result.why !== 'failed') return
  }
}

/**
 * Nobody works with this session token any more: neither the service takes it, nor this computer after a breakdown, which
 * takes the browser back to what it wrote to the disk a minute ago. Ends when the computer knows.
 */
export async function endToken(token: string) {
  void tellService(token)
  // with a full disk, what the service knows has to do
  await desktopHost()?.noteEndedSession(token).catch(console.warn)
}
