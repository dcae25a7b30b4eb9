import { signedInUser } from '@/common/session'
import { can } from '@/core/session'

interface StaffQuery {
  clerkIds?: number[]
}

/**
 * Whose records the user sees on the page with this key: those of the whole store, of their department, or their own.
 * Every request of the page goes through `limited`, so that no search, reset or export leaves it out.
 *
 *     const { isPersonal, limited } = useSight('performance')
 *     const list = usePagedList({ load: (query) => loadRows(limited(query)) })
 */
export function useSight(page: 'staffSystem' | 'performance') {
  const { clerkId, departmentId } = signedInUser()
  const seesAll = can(`${page}_seeWhole`)
  const seesDepartment = can(`${page}_seeDepartment`) && departmentId > 0
  /** Then there are no staff to choose. */
  const isPersonal = !seesAll && !seesDepartment
  return {
    isPersonal,
    limited: <Query extends StaffQuery>(query: Query) => ({
      ...query,
      deptIds: seesAll || isPersonal ? [] : [departmentId],
      clerkIds: isPersonal ? [clerkId] : (query.clerkIds ?? []),
    }),
  }
}
