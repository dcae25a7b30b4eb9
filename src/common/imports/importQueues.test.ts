import 'fake-indexeddb/auto'
import Dexie from 'dexie'
import { expect, test } from 'vitest'
import { cleanImportQueues, queueDatabases, queueOwners } from './importQueues'

async function open(name: string, documents: object[] = []) {
  const database = new Dexie(name)
  database.version(1).stores({ files: '++id' })
  await database.table('files').bulkAdd(documents)
  database.close()
}

test('empty queue databases go, documents stay, and unlisted users are left alone', async () => {
  for (const database of queueDatabases) {
    await open(`${database}_1-1`)
    await open(`${database}_1-2`, database === 'take-FileDb' ? [{ path: 'D:/1.jpg' }] : [])
    await open(`${database}_1-3`, [{ path: 'D:/2.jpg' }])
  }
  await open('take-FileDb_2-1')
  queueOwners.set(['_1-1', '_1-2', '_1-3'])

  await cleanImportQueues()

  const kept = [...queueDatabases.map((database) => `${database}_1-3`), 'take-FileDb_1-2', 'take-FileDb_2-1']
  expect((await Dexie.getDatabaseNames()).sort()).toEqual(kept.sort())
  expect(queueOwners.get()).toEqual(['_1-3'])
})
