/*
 * The imports that aren't finished, of any way. An import is written down before its first byte leaves, so whatever dies,
 * the next start knows. Its header is written last and removed first: an import exists while its header does.
 */
import { inDatabase, usingDatabases, type ImportDatabase } from '@/common/imports/importDatabases'
import { userKeyOf, type ImportFile, type ImportOwner, type ImportStage } from '@/common/imports/imports'
import { updateOf, type ImportBatch } from './importBatch'

/** What the keys of the local store and the databases call the stages. */
export const stageWords = {
  takePhotos: 'take',
  retouching: 'retouch',
  exquisiteRepair: 'exquisite',
  design: 'design',
} as const satisfies Record<ImportStage, string>

/** `state` is its way's own: the step that it has reached, its queue entry. */
export type Unfinished<State = unknown> = ImportBatch & { state: State }

const headers = 'importDataBatchDb'
const filesOf = (stage: ImportStage): ImportDatabase => `${stageWords[stage]}-FileDb`

/** The unfinished imports of a user in a store. Every call rejects when the databases can't be used. */
export function unfinishedImports<State>(owner: ImportOwner) {
  const user = userKeyOf(owner)
  const into = (database: ImportDatabase, documents: object[]) =>
    inDatabase(database, user, (table) => table.bulkPut(documents))
  const header = (id: number) =>
    inDatabase(headers, user, (table) => table.get(String(id))) as Promise<Unfinished<State> | undefined>

  return {
    /** The same import a second time changes nothing. */
    add: (batch: ImportBatch, files: ImportFile[], state: State) =>
      usingDatabases(user, async () => {
        if (await header(batch.id)) return
        const _id = String(batch.id)
        const uploadRecordId = batch.id
        await Promise.all([
          into(
            filesOf(batch.stage),
            files.map((file, index) => ({ ...file, _id: `${_id}-${index}`, uploadRecordId, index })),
          ),
          into('uploadRecordDb', [{ ...batch.record, _id }]),
          into('updateOrderInfoDb', [{ ...updateOf(batch), recordId: batch.id, _id }]),
        ])
        await into(headers, [{ ...batch, state, _id }])
      }),

    /** Of all ways, oldest first. */
    all: () =>
      usingDatabases(user, async () => {
        const found = (await inDatabase(headers, user, (table) => table.toArray())) as Unfinished<State>[]
        return found.sort((one, other) => one.startedAt - other.startedAt || one.id - other.id)
      }),

    find: (id: number) => usingDatabases(user, () => header(id)),

    /** In the order in which they were added. */
    files: ({ id, stage }: ImportBatch) =>
      usingDatabases(user, async () => {
        const found = inDatabase(filesOf(stage), user, (table) =>
          table.where('_id').startsWith(`${id}-`).sortBy('index'),
        )
        return (await found) as ImportFile[]
      }),

    /** An import that is gone stays gone. */
    async setState(id: number, state: State) {
      await usingDatabases(user, () => inDatabase(headers, user, (table) => table.update(String(id), { state })))
    },

    remove: ({ id, stage }: ImportBatch) =>
      usingDatabases(user, async () => {
        const from = (database: ImportDatabase) => inDatabase(database, user, (table) => table.delete(String(id)))
        await from(headers)
        await Promise.all([
          from('uploadRecordDb'),
          from('updateOrderInfoDb'),
          inDatabase(filesOf(stage), user, (table) => table.where('_id').startsWith(`${id}-`).delete()),
        ])
      }),
  }
}
