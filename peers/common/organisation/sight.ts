import type { Call, Fields } from '../../kernel/endpoint'
import { idsOf } from '../../kernel/lists'
import type { Button } from '../page'
import { allowed } from './access'
import { worksIn } from './departments'

/** The rights of a page that say whose records its users see there: those of all, of their department, or their own. */
export const sightRights: Record<'seeWhole' | 'seeDepartment' | 'seePersonal', Button> = {
  seeWhole: { name: '查看全部', roles: ['财务'] },
  seeDepartment: { name: '查看本部门', roles: ['门市', '前台'] },
  seePersonal: '查看本人',
}

/**
 * Whether a query means somebody's records (`clerkIds`, `deptIds`), and the user may see them on the page with this key. Lists,
 * sums and exports all ask it, because a page that leaves its limits out gets no more. What is nobody's is for those who see
 * all.
 *
 *     const isAsked = askedStaff(call, 'performance')
 *     shareLines(call).filter(({ share }) => isAsked(share.clerkId))
 */
export function askedStaff(call: Pick<Call<object>, 'collection' | 'clerk' | 'store' | 'body'>, page: string) {
  const { clerk: user } = call
  const { clerkIds, deptIds } = call.body as Fields
  const wanted = idsOf(clerkIds)
  const departments = idsOf(deptIds)
  const seesAll = allowed(call, `${page}_seeWhole`)
  const seesDepartment = allowed(call, `${page}_seeDepartment`)

  function isAsked(clerkId: number) {
    const clerk = call.collection('clerks').find(clerkId)
    if (!clerk) return false
    const isSeen = seesAll || clerk.id === user.id || (seesDepartment && worksIn(call, clerk, user.departmentId))
    return (
      isSeen &&
      (!wanted.length || wanted.includes(String(clerk.id))) &&
      (!departments.length || departments.some((id) => worksIn(call, clerk, id)))
    )
  }
  const known = new Map<number, boolean>()
  return (clerkId?: number) => {
    if (clerkId === undefined) return seesAll && !wanted.length && !departments.length
    if (!known.has(clerkId)) known.set(clerkId, isAsked(clerkId))
    return known.get(clerkId)!
  }
}
