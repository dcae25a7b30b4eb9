import type { Studio } from '../../kernel/records'
import type { Clerk } from './records'

/** The ids of the departments from the top down to this one. */
export function departmentPath(studio: Studio, departmentId: number | undefined): number[] {
  const department = studio.collection('departments').find(departmentId)
  return department ? [...departmentPath(studio, department.parentId), department.id] : []
}

/** Whether someone works in a department or in one below it. */
export const worksIn = (studio: Studio, clerk: Readonly<Clerk>, departmentId: unknown) =>
  departmentPath(studio, clerk.departmentId).includes(Number(departmentId))
