import Dexie, { type Table } from 'dexie'

interface Part {
  name: string
  value: unknown
}

/**
 * What was typed or recorded and has reached no server yet, by its owner: a shooting, an exam, a user. Unlike the local store, it
 * keeps what was written when the browser is killed a moment later. A full or broken disk costs the draft, never the work.
 * `ownerField` is the name under which a database keeps the owner.
 */
export function draftStore<OwnerField extends string = 'owner'>(
  databaseName: string,
  ownerField = 'owner' as OwnerField,
) {
  type Owned = Record<OwnerField, string>
  type Opened = Dexie & {
    parts: Table<Part & Owned, [string, string]>
    pieces: Table<{ value: Int16Array } & Owned, number>
  }
  let opened: Opened | undefined

  function open() {
    const database = new Dexie(databaseName, { chromeTransactionDurability: 'strict', cache: 'disabled' })
    database.version(1).stores({ parts: `[${ownerField}+name], ${ownerField}`, pieces: `++, ${ownerField}` })
    return database as Opened
  }
  async function inDatabase<Result>(use: (database: Opened) => Promise<Result>) {
    try {
      return await use((opened ??= open()))
    } catch (error) {
      console.warn(`${databaseName} is out of reach.`, error)
    }
  }

  const draftOf = (owner: string) => {
    const owned = { [ownerField]: owner } as Owned
    return {
      /** Anything that JSON can hold; writing undefined removes it. */
      part: <Value>(name: string) => ({
        read: () => inDatabase(async ({ parts }) => (await parts.get([owner, name]))?.value as Value | undefined),
        write: (value: Value | undefined) =>
          inDatabase<unknown>(({ parts }) =>
            value === undefined
              ? parts.delete([owner, name])
              : parts.put({ ...owned, name, value: JSON.parse(JSON.stringify(value)) }),
          ),
      }),
      /** All parts by their names. */
      async parts<Value>(): Promise<Record<string, Value>> {
        const entries = await inDatabase(({ parts }) => parts.where(ownerField).equals(owner).toArray())
        return Object.fromEntries((entries ?? []).map(({ name, value }) => [name, value as Value]))
      },
      /** A recording, in the order in which its pieces were added. */
      pieces: {
        add: (value: Int16Array) => inDatabase(({ pieces }) => pieces.add({ ...owned, value })),
        async all() {
          const entries = await inDatabase(({ pieces }) => pieces.where(ownerField).equals(owner).toArray())
          return (entries ?? []).map(({ value }) => value)
        },
        clear: () => inDatabase(({ pieces }) => pieces.where(ownerField).equals(owner).delete()),
      },
      /** Removes all of it. */
      discard: () =>
        inDatabase(({ parts, pieces }) =>
          Promise.all([parts, pieces].map((kept) => kept.where(ownerField).equals(owner).delete())),
        ),
    }
  }
  /** Whoever has left a part here. */
  const owners = async () =>
    ((await inDatabase(({ parts }) => parts.orderBy(ownerField).uniqueKeys())) ?? []).map(String)

  return { draftOf, owners }
}
