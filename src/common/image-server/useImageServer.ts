import { promiseTimeout } from '@vueuse/core'
import { onScopeDispose, shallowRef } from 'vue'
import { userInfo } from '@/common/session'
import { useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { onNextUser } from '@/core/nextUser'
import { localValue } from '@/core/storage'
import { closeCheckMask, openCheckMask } from './checkMask'
import { imageServerAddress } from './imageServer'
import { checkServer, type ServerStatus } from './imageServer.api'
import { browserFits, isUpgradeForced, needsAttention } from './serverStatus'

const tries = 10
const tryEvery = 2000
const day = 86_400_000
const statusShownAt = localValue<number>('hasServerInfoDialogShown')

let lastStatus: ServerStatus | undefined
onNextUser(() => (lastStatus = undefined))

/** The form of exports that the store's image server named at its last check, whoever made it. */
export const lastExportFolder = () => (userInfo()?.imgServer ? (lastStatus?.exportFolder ?? 0) : 0)

/**
 * The gate before all work on the studio's image server; in a store without one it is open.
 *
 *     const imageServer = useImageServer()
 *     if (await imageServer.ready()) …
 */
export function useImageServer() {
  const showUnreachable = useAnswer(() => import('./ServerUnreachable.vue'))
  const showStatus = useAnswer(() => import('./ServerStatusDialog.vue'))
  const status = shallowRef<ServerStatus>()
  let isGone = false
  onScopeDispose(() => (isGone = true))

  /** Each request is given up for the next. */
  async function askUntilAnswered(address: string) {
    for (let sent = 1; ; sent++) {
      const ending = new AbortController()
      const turn = promiseTimeout(tryEvery).then(() => ending.abort())
      const result = await checkServer(address, ending.signal)
      if (result.ok || result.why !== 'failed' || sent === tries || isGone) {
        return { result, isSilent: ending.signal.aborted }
      }
      openCheckMask()
      await turn
    }
  }

  const check = once()(async (address: string) => {
    const { result, isSilent } = await askUntilAnswered(address).finally(closeCheckMask)

    if (isGone) return false
    if (result.ok) status.value = lastStatus = result.data
    else if (result.why === 'refused') toast.error(result.msg)
    else if (isSilent) toast.warning('请求超时，请稍后重试')
    else if (result.why === 'failed' && result.status !== 404) void showUnreachable()
    return result.ok
  })

  /** Whether the server answers, and nothing more. False for a further call while one is under way. */
  async function answers() {
    const address = await imageServerAddress('/img/checkServer')
    return address ? ((await check(address)) ?? false) : true
  }

  /** Whether the work may begin: the browser fits, the server answers, and no forced upgrade waits. */
  async function ready() {
    if (!userInfo()?.imgServer) return true
    if (!browserFits() || !(await answers())) return false

    const found = status.value!
    const isDue = isUpgradeForced(found) || (statusShownAt.get() ?? 0) + day < Date.now()
    if (!isDue) return true
    statusShownAt.set(Date.now())
    if (!needsAttention(found)) return true
    await showStatus({ found, onChanged: (changed) => (status.value = changed) })
    return !isUpgradeForced(status.value!) && !isGone
  }

  return {
    ready,
    answers,
    /** What the server told at the last good check. */
    get status() {
      return status.value
    },
  }
}
