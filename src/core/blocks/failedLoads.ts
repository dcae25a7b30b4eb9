import { getCurrentScope, onScopeDispose } from 'vue'

type Retry = () => unknown
const failed = new Set<Retry>()

/** Tries again whatever couldn't be loaded: where a list failed, the choices around it have mostly failed with it. */
export function retryFailedLoads() {
  for (const retry of [...failed]) void retry()
}

/** Gives the function by which a load says whether it is among the failed ones; it leaves them with its screen. */
export function useRetry(retry: Retry) {
  let isGone = false
  if (getCurrentScope()) {
    onScopeDispose(() => {
      isGone = true
      failed.delete(retry)
    })
  }
  return (hasFailed: boolean) => void (hasFailed && !isGone ? failed.add(retry) : failed.delete(retry))
}
