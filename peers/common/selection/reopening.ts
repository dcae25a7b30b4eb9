import { stageStates } from '../../../facts/orders'
import { refuse, type Answer, type Call } from '../../kernel/endpoint'
import { keyOf, type Round, type RoundKey } from '../orders/records'
import { settingsOf } from '../organisation/storeSettings'

/** A manager has let somebody change a selection that was finished. It names the round from the first change on. */
interface Reopening extends Partial<RoundKey> {
  id: number
  clerkId: number
  /** Milliseconds since the epoch. */
  expires: number
}

/** A selection may take the rest of a working day. */
const lifetime = 12 * 60 * 60_000

export const letReopen = ({ collection, clerk }: Call<unknown>, round?: RoundKey) =>
  collection('reopenings').insert({ clerkId: clerk.id, expires: Date.now() + lifetime, ...(round && keyOf(round)) })

/** Why nothing of a round's selection can be changed: it is finished, and the store wants its manager's consent. */
export function whyClosed(call: Call<unknown>, round: Readonly<Round>): Answer | undefined {
  const isGuarded = settingsOf(call, call.store.id).validReselect === 1
  if (!isGuarded || round.stages.select.status !== stageStates.done) return undefined
  const own = call
    .collection('reopenings')
    .where({ clerkId: call.clerk.id })
    .filter(({ expires }) => expires >= Date.now())
  const isFor = ({ orderId, growNum }: Reopening) => orderId === round.orderId && growNum === round.growNum
  const reopening = own.find(isFor) ?? own.find(({ orderId }) => !orderId)
  if (!reopening) return refuse('选片已完成，重新选片需要店长授权')
  call.collection('reopenings').patch(reopening.id, keyOf(round))
  return undefined
}

declare module '../../kernel/records' {
  interface RecordKinds {
    reopenings: Reopening
  }
}
