import type { Caller } from '../../common/organisation/access'
import type { Clerk } from '../../common/organisation/records'
import { refuse } from '../../kernel/endpoint'
import { unlessLockedOut } from '../roles/lastHolders'
import { leaveOtherStores } from './leaving'

/** Who gives and takes rights. */
export const rightsKeepers = 'administratorlist_auth'
/** Who does so with roles. */
export const roleKeepers = [rightsKeepers, 'groupStaffList_edit']
export const gone = () => refuse('该员工不存在或已删除')

export const idsOf = (sent: unknown[] = []) => [...new Set(sent.map(Number))]
export const isSameSet = (one: number[], other: number[]) =>
  one.length === other.length && one.every((id) => other.includes(id))

/**
 * Changes somebody's record unless the store would lose its last keeper of rights, and signs them out of the stores that they
 * may no longer enter.
 */
export function changeClerk(call: Caller, clerk: Readonly<Clerk>, fields: Partial<Clerk>) {
  const clerks = call.collection('clerks')
  const refusal = unlessLockedOut(
    call,
    clerk.storeId,
    () => clerks.patch(clerk.id, fields),
    () => clerks.patch(clerk.id, clerk),
  )
  if (!refusal) leaveOtherStores(call, clerks.find(clerk.id)!)
  return refusal
}
