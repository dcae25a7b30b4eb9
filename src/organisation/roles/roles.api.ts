import type { StoreShare } from '@/common/sharing'
import type { Role } from '@/common/staff'
import { callApi, get, post, storeApi } from '@/core/request'

/** A list, or a text with commas. */
type SentIds = string | (number | string)[] | null
type Ids = (number | string)[]

interface RoleFields {
  name: string
  remark: string
  permissionIds: Ids
}

interface RoleShare {
  storeIds: number[]
  roleIds: number[]
  /** 1 replaces roles of the same name in the other stores. */
  isCover: 0 | 1
  originStoreId: number
  originStoreName: string
}

export const loadRole = (id: number) =>
  callApi<{ model: Pick<Role, 'name' | 'remark' | 'storeId'>; permissionIds: SentIds }>(
    storeApi,
    get(`sorvane/role/edit/${id}`),
  )
export const addRole = (role: RoleFields) => callApi(storeApi, post('sorvane/role/addRole', role))
export const updateRole = (roleId: number, role: RoleFields) =>
  callApi(storeApi, post('sorvane/role/update', { roleId, ...role }))
export const deleteRole = (id: number) => callApi(storeApi, { method: 'delete', url: `sorvane/role/${id}` })
export const shareRoles = (share: RoleShare) => callApi<StoreShare[] | null>(storeApi, post('sorvane/role/sync', share))

export const loadStaffRights = (id: number, storeId: number) =>
  callApi<{ roleIds?: SentIds; permissionList?: SentIds }>(
    storeApi,
    post('sorvane/StoreClerk/getStoreClerkPermission', { storeId, id }),
  )
export const loadRightsOfRoles = (roleIds: Ids) =>
  callApi<SentIds>(storeApi, post('sorvane/StoreClerk/getUserPermissionIdsByRoleIds', { roleIds }))
/** `permissionIdList` is all that the person holds, what the roles grant included. */
export const saveStaffRights = (rights: { id: number; storeId: number; roleIds: Ids; permissionIdList: Ids }) =>
  callApi(storeApi, post('sorvane/StoreClerk/setStoreClerkPermission', rights))
