import Dexie, { type Table } from 'dexie'
import { localValue } from '@/core/storage'

/** Users who have import queues in this browser. */
export const databaseOwners = localValue<string[]>('DBKeys')

/** What each user of the import window has a queue database for. */
export const importDatabases = [
  'importDataBatchDb',
  'uploadRecordDb',
  'updateOrderInfoDb',
  'take-FileDb',
  'retouch-FileDb',
  'exquisite-FileDb',
  'design-FileDb',
] as const
export type ImportDatabase = (typeof importDatabases)[number]

const lock = 'import-databases'

/** Work on a user's databases: no window destroys one of them meanwhile. */
export function usingDatabases<Result>(user: string, work: () => Promise<Result>): Promise<Result> {
  return navigator.locks.request(lock, { mode: 'shared' }, () => {
    const owners = databaseOwners.get() ?? []
    if (!owners.includes(user)) databaseOwners.set([...owners, user])
    return work()
  })
}

/** Within `usingDatabases`. What is written has reached the disk when this ends. */
export async function inDatabase<Result>(
  name: ImportDatabase,
  user: string,
  use: (documents: Table<object, string>) => Promise<Result>,
) {
  const database = new Dexie(name + user, { chromeTransactionDurability: 'strict', cache: 'disabled' })
  database.version(1).stores({ documents: '_id' })
  try {
    return await use(database.table('documents'))
  } finally {
    database.close()
  }
}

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

/** Destroys the queue databases that hold nothing. A user who lost one is dropped from the list until they use it again. */
export const cleanImportDatabases = () => navigator.locks.request(lock, removeEmptyQueues)

async function removeEmptyQueues() {
  const users = databaseOwners.get() ?? []
  const remaining = await Promise.all(
    users.map(async (user) => {
      const removals = await Promise.allSettled(importDatabases.map((database) => removeIfEmpty(database + user)))
      // a database that can't be read stays, and so does what it may hold
      return removals.every((removal) => removal.status === 'rejected' || !removal.value)
    }),
  )
  databaseOwners.set(users.filter((_, index) => remaining[index]))
}
