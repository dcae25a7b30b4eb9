import Dexie, { type Table } from 'dexie'

interface Entry {
  arrangeNum: string
  name: string
  value: unknown
}

/** Unlike the local store, it keeps what was written when the browser is killed a moment later. */
function openDatabase() {
  const database = new Dexie('selectionDrafts', { chromeTransactionDurability: 'strict', cache: 'disabled' })
  database.version(1).stores({ parts: '[arrangeNum+name], arrangeNum', pieces: '++, arrangeNum' })
  return database as Dexie & { parts: Table<Entry, [string, string]>; pieces: Table<Omit<Entry, 'name'>, number> }
}
let database: ReturnType<typeof openDatabase> | undefined

/** A full or broken disk costs the draft, never the selection. */
async function inDatabase<Result>(use: (opened: NonNullable<typeof database>) => Promise<Result>) {
  try {
    return await use((database ??= openDatabase()))
  } catch (error) {
    console.warn('The draft of the selection is out of reach.', error)
  }
}

/** What only the selection window of a shooting knows. The next window of that shooting takes it up. */
export const draftOf = (arrangeNum: string) => ({
  /** Anything that JSON can hold; writing undefined removes it. */
  part: <Value>(name: string) => ({
    read: () => inDatabase(async ({ parts }) => (await parts.get([arrangeNum, name]))?.value as Value | undefined),
    write: (value: Value | undefined) =>
      inDatabase<unknown>(({ parts }) =>
        value === undefined
          ? parts.delete([arrangeNum, name])
          : parts.put({ arrangeNum, name, value: JSON.parse(JSON.stringify(value)) }),
      ),
  }),
  /** The recording, in the order in which its pieces were added. */
  pieces: {
    add: (value: Int16Array) => inDatabase(({ pieces }) => pieces.add({ arrangeNum, value })),
    async all() {
      const entries = await inDatabase(({ pieces }) => pieces.where({ arrangeNum }).toArray())
      return (entries ?? []).map(({ value }) => value as Int16Array)
    },
    clear: () => inDatabase(({ pieces }) => pieces.where({ arrangeNum }).delete()),
  },
  /** Removes all of it. */
  discard: () =>
    inDatabase(({ parts, pieces }) => Promise.all([parts, pieces].map((kept) => kept.where({ arrangeNum }).delete()))),
})

export type Draft = ReturnType<typeof draftOf>
