import type { Caller } from '../../common/organisation/access'
import { roleIds } from '../../common/organisation/defaultRoles'
import { levels, operatorStoreId, type Role } from '../../common/organisation/records'
import { rolesOf } from '../../common/organisation/rights'
import { refuse } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'

/** The roles that a store sees: its own, the newest first, then the default roles. The platform's stay with the operator. */
export function rolesOfStore({ collection }: Studio, storeId: number): Readonly<Role>[] {
  const defaults = collection('roles').where({ storeId: operatorStoreId })
  if (storeId === operatorStoreId) return defaults
  const own = collection('roles').where({ storeId }).toReversed()
  return [...own, ...defaults.filter(({ roleLevel }) => roleLevel >= levels.leader)]
}

/** Whoever reads a store's money reaches as far as its manager, but leads nobody. */
const isOnlyReader = ({ id, roleLevel }: Readonly<Role>) => roleLevel === levels.leader && id !== roleIds.店长
const rankOf = (roles: Readonly<Role>[]) =>
  Math.min(levels.staff, ...roles.map((role) => role.roleLevel + (isOnlyReader(role) ? 0.5 : 0)))

/** Whether these roles stand above all that the user has: nothing of them, or of whoever has them, is the user's to change. */
export const isAboveUser = (call: Caller, roles: Readonly<Role>[]) => rankOf(roles) < rankOf(rolesOf(call, call.clerk))

/** Refuses a change of someone's roles that gives or takes one which the store lacks, or one above the user's own. */
export function refusalOfRoles(call: Caller, storeId: number, before: number[], after: number[]) {
  const offered = rolesOfStore(call, storeId)
  const given = after.filter((id) => !before.includes(id))
  if (!given.every((id) => offered.some((role) => role.id === id))) return refuse('所选角色不存在或已删除')
  const changed = [...given, ...before.filter((id) => !after.includes(id))]
  const above = offered.find((role) => changed.includes(role.id) && isAboveUser(call, [role]))
  return above && refuse(`您不能授予或取消“${above.name}”角色`)
}
