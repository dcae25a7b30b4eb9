import { outOfReach, reach } from '../../common/organisation/access'
import { grantsOf, heldBy, rolesOf } from '../../common/organisation/rights'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { rightsAfter } from '../menu-entries/offered'
import { isAboveUser, refusalOfRoles, rolesOfStore } from '../roles/offered'
import { changeClerk, gone, idsOf, isSameSet, roleKeepers } from './changeClerk'
import { reachedClerk } from './rows'

/** The page sends all that someone holds; kept is how that differs from the roles, so that changes of a role reach them. */
function setRights(call: Call<{ id?: number; roleIds?: unknown[]; permissionIdList?: unknown[] }>) {
  const { id, permissionIdList = [] } = call.body
  const clerk = reachedClerk(call, id)
  if (!clerk) return gone()
  const roleIds = idsOf(call.body.roleIds)
  if (!roleIds.length) return refuse('请至少选择一个角色')
  const refusal = refusalOfRoles(call, clerk.storeId, clerk.roleIds, roleIds)
  if (refusal) return refusal
  const byRoles = grantsOf(call, roleIds, clerk.storeId)
  const before = isSameSet(roleIds, clerk.roleIds) ? heldBy(call, clerk) : byRoles
  const held = rightsAfter(call, before, permissionIdList)
  const loses = [...heldBy(call, clerk)].some((entryId) => !held.includes(entryId))
  if (loses && isAboveUser(call, rolesOf(call, clerk))) return refuse('不能取消级别高于自己的员工的权限')
  const refused = changeClerk(call, clerk, {
    roleIds,
    granted: held.filter((entryId) => !byRoles.has(entryId)),
    withheld: [...byRoles].filter((entryId) => !held.includes(entryId)),
  })
  return refused ?? ok()
}

function rightsOfRoles(call: Call<{ roleIds?: unknown[]; storeId?: number }>) {
  const store = reach(call, call.body.storeId)
  if (!store) return outOfReach()
  const known = rolesOfStore(call, store.id).map(({ id }) => id)
  const roleIds = idsOf(call.body.roleIds).filter((id) => known.includes(id))
  return ok([...grantsOf(call, roleIds, store.id)])
}

/** What single people may do, beside what their roles grant. */
export const staffRightEndpoints = [
  route('post', 'sorvane/StoreClerk/getStoreClerkPermission', roleKeepers, (call) => {
    const clerk = reachedClerk(call, call.body.id)
    return clerk ? ok({ roleIds: clerk.roleIds.join(), permissionList: [...heldBy(call, clerk)] }) : gone()
  }),
  route('post', 'sorvane/StoreClerk/getUserPermissionIdsByRoleIds', roleKeepers, rightsOfRoles),
  route('post', 'sorvane/StoreClerk/setStoreClerkPermission', roleKeepers, setRights),
]
