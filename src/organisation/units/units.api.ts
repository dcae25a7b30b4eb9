import { storeApi } from '@/common/apis'
import type { Department } from '@/common/staff'
import type { Api } from '@/core/request'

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

export const saveDepartment = (service: Api, department: DepartmentFields) =>
  service.post('sorvane/department/save', department)
/** Departments, each before those below it. */
export const withBranches = <Unit extends Pick<Department, 'departmentList'>>(
  units: readonly Unit[],
): (Unit | Department)[] => units.flatMap((one) => [one, ...withBranches(one.departmentList ?? [])])
export const deleteDepartment = (id: number) => storeApi.del(`sorvane/department/del/${id}`)

export const loadUserGroups = (storeId: number, groupName = '') =>
  storeApi.post<UserGroup[]>('sorvane/group/findList', { groupName, storeId })
export const saveUserGroup = (service: Api, group: { id?: number; storeId: number; groupName: string }) =>
  service.post('sorvane/group/save', group)
export const deleteUserGroup = (id: number) => storeApi.del(`sorvane/group/del/${id}`)

export const loadAllStaff = () => storeApi.get<{ id: number; name: string }[] | null>('sorvane/StoreClerk/selectAll')
export const loadMembers = (storeId: number, groupId: number) =>
  storeApi.get<{ clerkId: number; name?: string }[] | null>(`/sorvane/group/findClerk/${storeId}/${groupId}`)
/** `clerkIdList` is the whole membership. */
export const saveMembers = (groupId: number, clerkIdList: number[]) =>
  storeApi.post('sorvane/group/addClerk', { groupId, clerkIdList })
