import { storeApi } from '@/common/apis'
import type { CallResult } from '@/core/request'

export const entryTypes = { store: 0, department: 1, clerk: 2 } as const

/** A store, a department or a staff member of the organisation. */
export interface OrganisationEntry {
  id: number
  name: string
  type: number
  phone?: string
  storeId: number
  /** The department in which it was found; a search names none. */
  departmentId?: number
}

/** Ids come as numbers from one service and as texts from another. */
export const isSame = (one: unknown, other: unknown) => String(one) === String(other)

const path = 'sorvane/StoreClerk/getOrganization'

/** Null after a failure. The service's other success codes may bring a list, too, and an empty one comes as null. */
const listOf = (result: CallResult<OrganisationEntry[] | null>) => {
  const data = result.ok ? (result.data ?? []) : result.reply?.data
  return Array.isArray(data) ? data : null
}
const load = async (by: string, getData?: Record<string, string | number>) =>
  listOf(await storeApi.get<OrganisationEntry[]>(path + by, getData))

export const loadGroup = () => load('ByGroupId')
export const loadDepartment = async (deptId: number) =>
  (await load('ByDeptId', { deptId }))?.map((entry) => ({ ...entry, departmentId: deptId })) ?? null
export const searchOrganisation = (keyword: string) => load('ByKeyword', { keyword: encodeURIComponent(keyword) })

/** What stands below an entry in the tree. */
export async function loadChildren({ id, type }: OrganisationEntry): Promise<OrganisationEntry[] | null> {
  if (type === entryTypes.store) return load('ByStoreId', { storeId: id })
  if (type === entryTypes.department) return loadDepartment(id)
  return []
}
