import { accountKeepers } from '../../common/callers'
import { allowed, inGroup, outOfReach, reach } from '../../common/organisation/access'
import { worksIn } from '../../common/organisation/departments'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { averageOf, ratingsOf } from './ratings'
import { clerkRow, reachedClerk, staffOf } from './rows'

/** The pages that keep staff. */
const staffPages = ['/administratorlist', '/storeStaff', '/groupStaffList', '/usergroup', accountKeepers]

function staffPage(call: Call) {
  const { collection, body } = call
  const store = inGroup(call, body.storeId)
  if (!store) return outOfReach()
  const isReached = Boolean(reach(call, store.id))
  const found = filterRows(staffOf(call, store.id), body, {
    searchParam: ({ name, account }, text: string) => mentions(text, name, isReached ? account : ''),
    departmentId: (clerk, id) => worksIn(call, clerk, id),
    roleId: ({ roleIds }, id) => roleIds.includes(Number(id)),
    groupId: (clerk, id) => !!collection('userGroups').find(id)?.clerkIds.includes(clerk.id),
    status: true,
  })
  const page = pageOf(found, body)
  const keepsStaff = isReached && allowed(call, ...staffPages)
  return ok({
    ...page,
    content: page.content.map((clerk) => {
      const row = clerkRow(call, clerk)
      if (keepsStaff) return { ...row, average: averageOf(call, clerk.id) }
      // everybody chooses staff: of other stores of the group by name, of their own also by phone and department
      const { id, name, status, storeId, account, departmentId, departmentName } = row
      const known = { id, name, status, storeId }
      return isReached ? { ...known, account, departmentId, departmentName } : known
    }),
  })
}

export const staffListEndpoints = [
  route('post', 'sorvane/StoreClerk/list', 'everybody', staffPage),
  route('post', 'sorvane/storeClerk', '/storeStaff', staffPage),
  route('post', 'sorvane/StoreClerk/findComment', ['/storeStaff', accountKeepers], (call) => {
    const clerk = reachedClerk(call, call.body.clerkId)
    return clerk ? ok(pageOf(ratingsOf(call, clerk.id), call.body)) : refuse('该员工不存在或已删除')
  }),
]
