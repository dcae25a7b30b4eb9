/**
 * Wraps a load so that only the answer to its newest call counts: earlier ones still running give undefined.
 *
 *     const latest = useLatest()
 *     const reply = await latest(erpApi.get(…))
 *     if (!reply) return // a newer load is on its way
 */
export function useLatest() {
  let newest = 0
  return async function latest<T>(running: Promise<T>): Promise<T | undefined> {
    const own = ++newest
    const result = await running
    return own === newest ? result : undefined
  }
}
