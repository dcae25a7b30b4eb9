import type { SavedAnswer } from './answers'
import type { DocumentStore } from './documents'

/** Every kind of record that the services share. Each area adds its own in its `records.ts`. */
export interface RecordKinds {
  /** Which demo records are in place already. */
  seeds: { id: number; name: string }
  answers: SavedAnswer
}

export type Records = DocumentStore<RecordKinds>
/** Where functions read and write records: the store itself or the call that is being answered. */
export type Studio = Pick<Records, 'collection'>
