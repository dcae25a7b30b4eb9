import { storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { optionSource, useOptions } from '@/core/blocks'

export interface Department {
  id: number
  departmentName: string
  /** None at the top. */
  departmentUpperId?: number | null
  sort?: number | null
  /** Its staff, with those of the departments below. */
  count?: number
  departmentList?: Department[] | null
}

export type DepartmentChoice = { value: number; label: string; count?: number; children?: DepartmentChoice[] }

export const loadDepartments = (storeId: number) =>
  storeApi.get<Department[]>(`sorvane/department/findDepartmentList/${storeId}`)

/** Departments as trees and cascaders take them. */
export const departmentChoices = (departments: readonly Department[]): DepartmentChoice[] =>
  departments.map(({ id, departmentName, count, departmentList }) => ({
    value: id,
    label: departmentName,
    count,
    ...(departmentList?.length && { children: departmentChoices(departmentList) }),
  }))

const source = optionSource(loadDepartments)

/** The top departments of a store. Everybody shares them, and each newcomer has them fetched again. */
export function useDepartments(storeId = signedInUser().storeId) {
  const departments = useOptions(source, storeId)
  if (!departments.loading) void departments.reload()
  return departments
}
