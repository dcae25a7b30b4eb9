import { stageStates } from '../../facts/orders'
import { keyOf, type RoundKey } from '../common/orders/records'
import { padSignature } from '../demo-files'
import type { Studio } from '../kernel/records'

/** What a customer has confirmed on the signing pad: the order, the selection, one of the looks. */
type Signed = 'order' | 'select' | 'lookRefiner' | 'lookDesigner'

declare module '../kernel/records' {
  interface RecordKinds {
    signatures: RoundKey & { id: number; signed: Signed; url: string }
  }
}

/** Empty until the customer has signed. An order is signed once, on its first round. */
export const signatureOf = ({ collection }: Studio, round: RoundKey, signed: Signed) =>
  collection('signatures')
    .where({ ...keyOf(round), ...(signed === 'order' && { growNum: 1 }), signed })
    .at(-1)?.url ?? ''

/** Two of three customers signed on the pad, the others on paper. */
export function seedSignatures({ collection }: Studio) {
  for (const round of collection('rounds').all()) {
    if (round.orderId % 3 === 0) continue
    const { name } = collection('customers').find(collection('orders').find(round.orderId)!.customerId)!
    const done = (['select', 'lookRefiner', 'lookDesigner'] as const).filter(
      (stage) => round.stages[stage].status === stageStates.done,
    )
    for (const signed of round.growNum === 1 ? (['order', ...done] as const) : done) {
      collection('signatures').insert({ ...keyOf(round), signed, url: padSignature(name) })
    }
  }
}
