/*
 * Saves whose outcome the page has learnt. A killed browser loses the last changes of its local store, and a save that was
 * answered is open there again: an equal one, which the user wants a second time, would get the old answer and never be
 * done. What a database has taken stays.
 */
export interface OpenSave {
  key: string
  since: number
}

/** Whoever sends the same later than that wants it a second time. */
export const longestDoubt = 3_600_000

const resultOf = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((done, failed) => {
    request.onsuccess = () => done(request.result)
    request.onerror = () => failed(request.error)
  })

/** Nothing comes of it when the database can't be used: a broken disk holds up no save. */
async function inDatabase<Result>(use: (saves: IDBObjectStore) => IDBRequest<Result>) {
  try {
    const opening = indexedDB.open('endedSaves')
    opening.onupgradeneeded = () => opening.result.createObjectStore('saves')
    const database = await resultOf(opening)
    const result = resultOf(use(database.transaction('saves', 'readwrite').objectStore('saves')))
    return await result.finally(() => database.close())
  } catch (error) {
    console.warn('endedSaves is out of reach.', error)
  }
}

export const noteEnded = ({ since, key }: OpenSave) =>
  void inDatabase((saves) => {
    saves.delete(IDBKeyRange.upperBound([Date.now() - longestDoubt]))
    return saves.put(true, [since, key])
  })

export const hasEnded = async ({ since, key }: OpenSave) =>
  Boolean(await inDatabase((saves) => saves.count([since, key])))
