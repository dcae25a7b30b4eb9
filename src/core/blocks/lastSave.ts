import { isEqual } from '../helpers/isEqual'
import type { CallResult } from '../request'

/** A save without an answer: what it wanted, and the records that were there before. A draft keeps it over a breakdown. */
export interface Doubt<Wanted> {
  wanted: Wanted
  knownIds: unknown[]
}
export type Failure<Data> = Extract<CallResult<Data>, { ok: false }>

/** A save that has turned out to be done. */
export interface Earlier<Wanted, Data, Row> {
  wanted: Wanted
  data: Data
  msg: string
  /** Where records are looked up and it shows. */
  row?: Row
}

/** What is known of the last save of something that a service would add a second time. */
export type LastSave<Wanted, Data, Row> =
  /** All: there was none, or its outcome is known. */
  | { is: 'settled' }
  /** Nothing: it is under way, or got no answer, which `failure` brings if it got that far. */
  | { is: 'open'; doubt: Doubt<Wanted>; failure?: Failure<Data> }
  /** It was done behind the user's back, who has gone on typing: what was typed since isn't saved. */
  | { is: 'done'; earlier: Earlier<Wanted, Data, Row> }

export const settled = { is: 'settled' } as const

/** What brings certainty about the last save before the next one goes out. */
export type Step =
  /** It is certain that nothing is there. */
  | 'send'
  /** The same goes out once more, under the same keys: what was done isn't done again, and what is missing is. */
  | 'sendAgain'
  /** The service keeps its answer, and gives it. */
  | 'askService'
  /** The record is looked for. */
  | 'lookUp'
  /** Nobody but the user can tell. */
  | 'askUser'
  /** It was done, and is gone on with. */
  | 'goOn'

interface Means {
  /** There is a call by which the record can be found. */
  canLookUp: boolean
  /** Where the user has corrected an amount, the earlier one is only looked for: sent again, it might be booked after all. */
  isMoney?: boolean
  /** What is wanted makes up all requests, and further ones may follow the first. */
  hasSteps?: boolean
}

export function stepBefore<Wanted>(
  last: LastSave<Wanted, unknown, unknown>,
  wanted: Wanted,
  { canLookUp, isMoney, hasSteps }: Means,
): Step {
  if (last.is === 'settled') return 'send'
  if (last.is === 'done') return 'goOn'
  const isSame = isEqual(last.doubt.wanted, wanted)
  if (last.failure?.again && isSame && hasSteps) return 'sendAgain'
  if (last.failure?.again && (isSame || !isMoney)) return 'askService'
  return canLookUp ? 'lookUp' : 'askUser'
}

/** After its request has come back. One without a key was no save, or another piece sees to it. */
export function afterAnswer<Wanted, Data, Row>(
  doubt: Doubt<Wanted>,
  result: CallResult<Data>,
): LastSave<Wanted, Data, Row> {
  const isOpen = !result.ok && result.why === 'failed' && result.end
  return isOpen ? { is: 'open', doubt, failure: result } : settled
}
