import { reach, type Caller } from '../../common/organisation/access'
import { departmentPath } from '../../common/organisation/departments'
import type { Clerk, Department } from '../../common/organisation/records'
import { isVisitor, rolesOf } from '../../common/organisation/rights'
import type { Studio } from '../../kernel/records'

/** Everybody on a store's books: disabled people too, deleted ones not. */
export const staffOf = ({ collection }: Studio, storeId: number) => collection('clerks').where({ storeId, isDel: 0 })

/** The person with this id, if on the books of a store that the user reaches. */
export function reachedClerk(call: Caller, id: unknown) {
  const clerk = call.collection('clerks').find(id)
  return clerk && !clerk.isDel && !isVisitor(clerk) && reach(call, clerk.storeId) ? clerk : undefined
}

/** A department without an order stands behind those that have one. */
export const byOrder = (one: Department, other: Department) =>
  (one.sort ?? Number.MAX_SAFE_INTEGER) - (other.sort ?? Number.MAX_SAFE_INTEGER)

/** A staff member as lists and forms get them. */
export function clerkRow(studio: Studio, clerk: Readonly<Clerk>) {
  const { passwordHash: _hash, granted: _granted, withheld: _withheld, ...row } = clerk
  return {
    ...row,
    mobile: clerk.account,
    departmentIds: departmentPath(studio, clerk.departmentId),
    departmentName: studio.collection('departments').find(clerk.departmentId)?.departmentName ?? '',
    rolesData: rolesOf(studio, clerk).map(({ id, name }) => ({ roleId: id, roleName: name })),
  }
}
