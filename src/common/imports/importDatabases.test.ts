import Dexie from 'dexie'
import { expect, test } from 'vitest'
import { cleanImportDatabases, importDatabases, databaseOwners } from './importDatabases'

async function open(name: string, documents: object[] = []) {
  const database = new Dexie(name)
  database.version(1).stores({ files: '++id' })
  await database.table('files').bulkAdd(documents)
  database.close()
}

test('empty queue databases go, documents stay, and unlisted users are left alone', async () => {
  for (const database of importDatabases) {
    await open(`${database}_8-1`)
    await open(`${database}_8-2`, database === 'take-FileDb' ? [{ path: 'D:/1.jpg' }] : [])
    await open(`${database}_8-3`, [{ path: 'D:/2.jpg' }])
  }
  await open('take-FileDb_9-1')
  databaseOwners.set(['_8-1', '_8-2', '_8-3'])

  await cleanImportDatabases()

  const kept = [...importDatabases.map((database) => `${database}_8-3`), 'take-FileDb_8-2', 'take-FileDb_9-1']
  expect((await Dexie.getDatabaseNames()).filter((name) => /_[89]-\d$/.test(name)).sort()).toEqual(kept.sort())
  expect(databaseOwners.get()).toEqual(['_8-3'])
})
