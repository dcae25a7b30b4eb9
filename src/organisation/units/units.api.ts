import { callApi, get, post, storeApi, type Service } from '@/core/request'

export interface UserGroup {
  id: number
  groupName: string
  count?: number
}

interface DepartmentFields {
  id?: number
  storeId: number
  departmentName: string
  departmentUpperId?: number
  sort?: number | ''
}

export const saveDepartment = (service: Service, department: DepartmentFields) =>
  callApi(service, post('sorvane/department/save', department))
export const deleteDepartment = (id: number) =>
  callApi(storeApi, { method: 'delete', url: `sorvane/department/del/${id}` })

export const loadUserGroups = (storeId: number, groupName = '') =>
  callApi<UserGroup[]>(storeApi, post('sorvane/group/findList', { groupName, storeId }))
export const saveUserGroup = (service: Service, group: { id?: number; storeId: number; groupName: string }) =>
  callApi(service, post('sorvane/group/save', group))
export const deleteUserGroup = (id: number) => callApi(storeApi, { method: 'delete', url: `sorvane/group/del/${id}` })

export const loadAllStaff = () =>
  callApi<{ id: number; name: string }[] | null>(storeApi, get('sorvane/StoreClerk/selectAll'))
export const loadMembers = (storeId: number, groupId: number) =>
  callApi<{ clerkId: number; name?: string }[] | null>(storeApi, get(`/sorvane/group/findClerk/${storeId}/${groupId}`))
/** `clerkIdList` is the whole membership. */
export const saveMembers = (groupId: number, clerkIdList: number[]) =>
  callApi(storeApi, post('sorvane/group/addClerk', { groupId, clerkIdList }))
