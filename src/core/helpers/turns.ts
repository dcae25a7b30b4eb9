import { ref, type Ref } from 'vue'

/**
 * For work that goes one after the other, in the order of the calls. A job that throws holds up none behind it.
 *
 *     const saving = inTurn()
 *     const save = (row: Row) => saving(() => send(row))
 */
export function inTurn() {
  let last: Promise<unknown> = Promise.resolve()
  return function run<T>(job: () => Promise<T>): Promise<T> {
    const turn = last.then(job)
    last = turn.catch(() => {})
    return turn
  }
}

/**
 * For work that mustn't begin again while it runs: a further call does nothing. Actions that were made by the same `once`
 * exclude each other, and `isRunning` shows it, until the work has ended in whichever way.
 *
 *     const isSaving = ref(false)
 *     const alone = once(isSaving)
 *     const save = alone(async () => …)
 */
export function once(isRunning: Ref<boolean> = ref(false)) {
  return <Args extends unknown[], T>(work: (...args: Args) => Promise<T>) =>
    async (...args: Args): Promise<T | undefined> => {
      if (isRunning.value) return undefined
      isRunning.value = true
      try {
        return await work(...args)
      } finally {
        isRunning.value = false
      }
    }
}
