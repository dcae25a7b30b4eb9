import { blankCustomer, type FollowUp, type StoredCustomer } from '../common/customers/customer'
import { dayOf } from '../kernel/days'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'

/** Writes into a customer's history. */
export const noteFollowUp = (
  { collection }: Studio,
  entry: Partial<FollowUp> & Pick<FollowUp, 'customerId' | 'clerkId' | 'action'>,
) => collection('followUps').insert({ time: momentText(), operator: 0, operationType: 0, text: '', imgs: [], ...entry })

/** Every way by which a person becomes a customer ends here: entry, import, an order, a member card. */
export function addCustomer(
  studio: Studio,
  { createTime = momentText(), ...fields }: Partial<StoredCustomer> & Pick<StoredCustomer, 'storeId'>,
) {
  const customers = studio.collection('customers')
  const { id, exploiterId, remark } = customers.insert({
    ...blankCustomer,
    sourceStoreId: fields.storeId,
    createTime,
    updateTime: createTime,
    ...fields,
  })
  noteFollowUp(studio, { customerId: id, clerkId: exploiterId, time: createTime, action: '录入客资', text: remark })
  const customerNumber = `KZ${dayOf(createTime).replaceAll('-', '').slice(2)}${String(id).padStart(4, '0')}`
  return customers.patch(id, { customerNumber })!
}
