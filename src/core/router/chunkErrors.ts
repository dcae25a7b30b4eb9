import { START_LOCATION, type Router } from 'vue-router'
import { toast } from '../feedback'
import { sessionText } from '../storage'

/**
 * "reload", or the time of the last reload after a failed load of a screen's code. It has to outlast that reload: a page
 * that knew nothing of it would load itself again without end.
 */
export const lastRecovery = sessionText('chunkError')

const chunkFailure =
  /Loading chunk \d+ failed|dynamically imported module|Importing a module script failed|Unable to preload CSS/
const quietPeriod = 60_000

/**
 * After a deployment the code of a screen may be gone. The first failure loads the wanted screen's address afresh, the
 * second reloads the page; further ones are left alone for a minute. A window that shows nothing yet goes home then.
 */
export function installChunkErrorRecovery(router: Router) {
  if (lastRecovery.get() === 'reload') lastRecovery.remove() // of an earlier page, which has found its way
  router.onError((error: Error, to) => {
    if (!chunkFailure.test(error.message)) return
    const last = lastRecovery.get()
    if (last === 'reload') {
      lastRecovery.set(String(Date.now()))
      location.reload()
    } else if (!last || Date.now() - Number(last) > quietPeriod) {
      lastRecovery.set('reload')
      location.assign(`${location.href.split('#')[0]}#${to.fullPath}`)
    } else {
      toast.error('页面加载失败，请稍后重试')
      const isHome = to.redirectedFrom?.path === '/'
      if (router.currentRoute.value === START_LOCATION && !isHome) void router.replace('/')
    }
  })
}
