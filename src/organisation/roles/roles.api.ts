import type { StoreShare } from '@/common/sharing'
import type { Role } from '@/common/staff'
import { storeApi } from '@/core/request'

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
  storeApi.get<{ model: Pick<Role, 'name' | 'remark' | 'storeId'>; permissionIds: SentIds }>(`sorvane/role/edit/${id}`)
export const addRole = (role: RoleFields) => storeApi.post('sorvane/role/addRole', role)
export const updateRole = (roleId: number, role: RoleFields) =>
  storeApi.post('sorvane/role/update', { roleId, ...role })
export const deleteRole = (id: number) => storeApi.del(`sorvane/role/${id}`)
export const shareRoles = (share: RoleShare) => storeApi.post<StoreShare[] | null>('sorvane/role/sync', share)

export const loadStaffRights = (id: number, storeId: number) =>
  storeApi.post<{ roleIds?: SentIds; permissionList?: SentIds }>('sorvane/StoreClerk/getStoreClerkPermission', {
    storeId,
    id,
  })
export const loadRightsOfRoles = (roleIds: Ids) =>
  storeApi.post<SentIds>('sorvane/StoreClerk/getUserPermissionIdsByRoleIds', { roleIds })
/** `permissionIdList` is all that the person holds, what the roles grant included. */
export const saveStaffRights = (rights: { id: number; storeId: number; roleIds: Ids; permissionIdList: Ids }) =>
  storeApi.post('sorvane/StoreClerk/setStoreClerkPermission', rights)
