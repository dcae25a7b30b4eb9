import { blankFlow, collectionTypes, signOf, type Flow } from '../common/payments/records'
import { returnable, takeFrom } from '../common/payments/returns'
import { dayOf } from '../kernel/days'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { sharesGivenBack } from './shares'

type NewFlow = Partial<Flow> & Pick<Flow, 'storeId' | 'customerId' | 'status' | 'collectionTypeId' | 'received'>

/**
 * Books money under a serial number. A refund names the payments that it gives back, and is taken from those who earned on
 * them unless it says from whom. Whether it may be booked is for the caller to check.
 */
export function addFlow(studio: Studio, { paymentTime = momentText(), ...fields }: NewFlow) {
  const { collection } = studio
  const collectionType = collectionTypes[fields.collectionTypeId] ?? ''
  const flow = { ...blankFlow, collectionType, paymentTime, ...fields }
  if (signOf(flow) === -1) {
    flow.returned ??= takeFrom(returnable(studio, flow), flow.received)
    const usual = sharesGivenBack(studio, flow.returned, paymentTime)
    flow.achievements = fields.achievements ?? usual
    // where nobody has earned yet, there was nothing to decide
    flow.hasOwnShares = fields.achievements !== undefined && flow.achievements.length + usual.length > 0
  }
  const { id } = collection('flows').insert(flow)
  const serialNumber = `SK${dayOf(paymentTime).replaceAll('-', '')}${String(id).padStart(5, '0')}`
  return collection('flows').patch(id, { serialNumber })!
}
