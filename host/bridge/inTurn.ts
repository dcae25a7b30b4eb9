const lastWork = new Map<string, Promise<unknown>>()

/** One piece of work on a file at a time: a transfer that was just cancelled may still be writing. */
export function inTurn<T>(path: string, work: () => Promise<T>): Promise<T> {
  const own = (lastWork.get(path) ?? Promise.resolve()).then(work, work)
  lastWork.set(path, own)
  return own.finally(() => lastWork.get(path) === own && lastWork.delete(path))
}
