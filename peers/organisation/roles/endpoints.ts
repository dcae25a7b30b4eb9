import { isOperator, notAllowed, outOfReach, reach, type Caller, own } from '../../common/organisation/access'
import { levels, operatorStoreId, type Role } from '../../common/organisation/records'
import { grantsOf } from '../../common/organisation/rights'
import { shareWithStores } from '../../common/sharing'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { rightsAfter } from '../menu-entries/offered'
import { staffOf } from '../staff/rows'
import { unlessLockedOut } from './lastHolders'
import { isAboveUser, rolesOfStore } from './offered'

interface RoleForm {
  roleId?: number
  name?: string
  remark?: string
  permissionIds?: unknown[]
}

interface RoleShare {
  storeIds?: number[]
  roleIds?: number[]
  isCover?: number
}

const gone = () => refuse('该角色不存在或已删除')
const seen = (call: Caller, id: unknown) => rolesOfStore(call, call.store.id).find((role) => role.id === Number(id))
const namesakeOf = (studio: Studio, storeId: number, name: string) =>
  rolesOfStore(studio, storeId).find((role) => role.name === name)

const roleRow = ({ collection }: Studio, role: Readonly<Role>) => ({
  ...role,
  originStoreName: collection('stores').find(role.originStoreId)?.name ?? '',
})

/** What is written in the operator's store reaches all stores. */
const mayWrite = (call: Caller) => call.store.id !== operatorStoreId || isOperator(call)

function insertRole({ collection }: Studio, fields: Pick<Role, 'storeId' | 'originStoreId' | 'name' | 'remark'>) {
  return collection('roles').insert({ ...fields, perms: '', roleLevel: levels.staff, createTime: momentText() })
}

function grant(call: Caller, roleId: number, storeId: number, sent: unknown[] = []) {
  const permissionIds = rightsAfter(call, grantsOf(call, [roleId], storeId), sent)
  call.collection('roleGrants').upsert({ roleId, storeId }, { permissionIds })
}

function addRole(call: Call<RoleForm>) {
  const { remark = '', permissionIds } = call.body
  const name = call.body.name?.trim()
  const storeId = call.store.id
  if (!mayWrite(call)) return notAllowed()
  if (!name) return refuse('角色名称不能为空')
  if (namesakeOf(call, storeId, name) || namesakeOf(call, operatorStoreId, name)) return refuse(`角色“${name}”已存在`)
  grant(call, insertRole(call, { storeId, originStoreId: storeId, name, remark }).id, storeId, permissionIds)
  return ok()
}

function updateRole(call: Call<RoleForm>) {
  const { roleId, remark = '', permissionIds } = call.body
  const name = call.body.name?.trim()
  const storeId = call.store.id
  const role = seen(call, roleId)
  if (!role) return gone()
  if (!mayWrite(call) || isAboveUser(call, [role])) return refuse(`您不能修改“${role.name}”角色`)
  if (!name) return refuse('角色名称不能为空')
  if (name !== role.name) {
    if (role.storeId !== storeId) return refuse('默认角色不能改名')
    if (namesakeOf(call, storeId, name) || namesakeOf(call, operatorStoreId, name)) return refuse(`角色“${name}”已存在`)
  }
  const grants = call.collection('roleGrants')
  const [before] = grants.where({ roleId: role.id, storeId })
  const refusal = unlessLockedOut(
    call,
    storeId,
    () => grant(call, role.id, storeId, permissionIds),
    () => (before ? grants.patch(before.id, before) : grants.removeWhere({ roleId: role.id, storeId })),
  )
  if (refusal) return refusal
  if (role.storeId === storeId) call.collection('roles').patch(role.id, { name, remark })
  return ok()
}

function deleteRole(call: Call) {
  const { collection, store, params } = call
  const role = seen(call, params.id)
  if (!role) return gone()
  if (role.storeId !== store.id || !mayWrite(call)) return refuse('默认角色不能删除')
  const holders = collection('clerks')
    .where({ isDel: 0 })
    .filter(({ roleIds }) => roleIds.includes(role.id))
  if (holders.length) return refuse(`还有 ${holders.length} 名员工使用该角色，不能删除`)
  collection('roleGrants').removeWhere({ roleId: role.id })
  collection('roles').remove(role.id)
  return ok(null, '删除成功')
}

function shareRoles(call: Call<RoleShare>) {
  const { storeIds = [], roleIds = [], isCover } = call.body
  const roles = roleIds.flatMap((id) => own(call, 'roles', id) ?? [])
  if (roles.length < roleIds.length) return refuse('只能共享本店的角色，默认角色不能共享')
  if (!roles.length) return refuse('请选择同步角色')
  const results = shareWithStores(call, storeIds, roles, ({ id, name, remark }, target) => {
    const namesake = namesakeOf(call, target.id, name)
    if (namesake && (namesake.storeId !== target.id || Number(isCover) !== 1)) return `门店已存在该角色：${name}`
    const fields = { storeId: target.id, originStoreId: call.store.id, name, remark }
    const copy = namesake ? call.collection('roles').patch(namesake.id, fields)! : insertRole(call, fields)
    grant(call, copy.id, target.id, [...grantsOf(call, [id], call.store.id)])
    return undefined
  })
  return ok(
    results.map(({ storeName, successNum, errorList }) => ({
      storeName,
      successCount: successNum,
      failMessage: errorList,
    })),
  )
}

export const roleEndpoints = [
  // also read by the choices of other areas
  route('post', 'sorvane/role/roleList', 'everybody', (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    const found = filterRows(rolesOfStore(call, store.id), call.body, {
      roleName: ({ name }, text: string) => mentions(text, name),
    })
    const rows = found.map((role) => ({
      ...roleRow(call, role),
      count: staffOf(call, store.id).filter(({ roleIds }) => roleIds.includes(role.id)).length,
    }))
    return ok(pageOf(rows, call.body))
  }),
  route('get', 'sorvane/role/edit/:id', 'role_edit', (call) => {
    const role = seen(call, call.params.id)
    if (!role) return gone()
    return ok({ model: roleRow(call, role), permissionIds: [...grantsOf(call, [role.id], call.store.id)].join() })
  }),
  route('post', 'sorvane/role/addRole', 'role_save', addRole),
  route('post', 'sorvane/role/update', 'role_edit', updateRole),
  route('delete', 'sorvane/role/:id', 'role_delete', deleteRole),
  route('post', 'sorvane/role/sync', 'role_share', shareRoles),
]
