import { dayOf } from '../kernel/days'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { blankFlow, collectionTypes, type Flow } from './records'

type NewFlow = Partial<Flow> & Pick<Flow, 'storeId' | 'customerId' | 'status' | 'collectionTypeId' | 'received'>

/** Books money under a serial number. Whether it may be booked is for the caller to check. */
export function addFlow({ collection }: Studio, { paymentTime = momentText(), ...fields }: NewFlow) {
  const collectionType = collectionTypes[fields.collectionTypeId] ?? ''
  const { id } = collection('flows').insert({ ...blankFlow, collectionType, paymentTime, ...fields })
  const serialNumber = `SK${dayOf(paymentTime).replaceAll('-', '')}${String(id).padStart(5, '0')}`
  return collection('flows').patch(id, { serialNumber })!
}
