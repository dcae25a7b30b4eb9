import { tryOnScopeDispose } from '@vueuse/core'

const retryAfter = 10_000

/**
 * Writes something that changes faster than it can be written: one state at a time, and none that is out of date. What
 * couldn't be written is tried again by itself while its screen lives; `isAgain` then, so that nobody hears of it twice.
 */
export function latestWrite<State extends object>(write: (state: State, isAgain: boolean) => Promise<boolean>) {
  let newest: State | undefined
  let last = Promise.resolve(true)
  let retry: ReturnType<typeof setTimeout> | undefined
  let isGone = false
  tryOnScopeDispose(() => {
    isGone = true
    clearTimeout(retry)
  })

  function queue(state: State, isAgain: boolean) {
    clearTimeout(retry)
    last = last.then(async (isWritten) => {
      if (state !== newest) return isWritten
      const isDone = await write(state, isAgain)
      if (!isDone && state === newest && !isGone) retry = setTimeout(() => void queue(state, true), retryAfter)
      return isDone
    })
    return last
  }

  return {
    /** False when the state couldn't be written. */
    write(state: State) {
      newest = state
      return queue(state, false)
    },
    settled: () => last,
    /** What wasn't written is no longer wanted. */
    drop() {
      newest = undefined
      clearTimeout(retry)
    },
  }
}
