import { isOperator, type Caller } from '../common/organisation/access'
import { operatorStoreId } from '../common/organisation/records'

/** "A" is what the operator keeps for all stores, "B" what stores keep for themselves. */
export const sideOf = ({ storeId }: { storeId: number }) => (storeId === operatorStoreId ? 'A' : 'B')

/** The operator's people see all, others what is offered to everybody and what is their store's. */
export const isVisibleTo = (call: Caller, record: { storeId: number }) =>
  isOperator(call) || sideOf(record) === 'A' || record.storeId === call.store.id

export const isChangeableBy = (call: Caller, { storeId }: { storeId: number }) =>
  isOperator(call) || storeId === call.store.id

/** Where the user's own records stand: the operator's people work for all stores, whichever they have entered. */
export const ownStoreId = (call: Caller) => (isOperator(call) ? operatorStoreId : call.store.id)
