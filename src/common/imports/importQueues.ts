import Dexie from 'dexie'
import { localValue } from '@/core/storage'

/** Users who have import queues in this browser. */
export const queueOwners = localValue<string[]>('DBKeys')

/** What each user of the import window has a queue database for. */
export const queueDatabases = [
  'importDataBatchDb',
  'uploadRecordDb',
  'updateOrderInfoDb',
  'take-FileDb',
  'retouch-FileDb',
  'exquisite-FileDb',
  'design-FileDb',
] as const

/** Removes a database that holds nothing; true when there is none afterwards. */
async function removeIfEmpty(name: string): Promise<boolean> {
  if (!(await Dexie.exists(name))) return true
  const database = await new Dexie(name).open()
  const counts = await Promise.all(database.tables.map((table) => table.count()))
  const isEmpty = counts.every((count) => count === 0)
  if (isEmpty) await database.delete()
  else database.close()
  return isEmpty
}

/**
 * Destroys the queue databases that hold nothing. Runs in the import window before it opens its own, so that none goes
 * while it is being filled. A user who lost a database is dropped from the list until the window reads the queue again.
 */
export async function cleanImportQueues() {
  const users = queueOwners.get() ?? []
  const remaining = await Promise.all(
    users.map(async (user) => {
      const removals = await Promise.allSettled(queueDatabases.map((database) => removeIfEmpty(database + user)))
      // a database that can't be read stays, and so does what it may hold
      return removals.every((removal) => removal.status === 'rejected' || !removal.value)
    }),
  )
  queueOwners.set(users.filter((_, index) => remaining[index]))
}
