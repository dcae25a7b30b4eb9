import { ok, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import { inGroup, outOfReach, reach } from '../access'
import { clerkRow, staffOf, worksIn } from './rows'

function staffPage(call: Call) {
  const { collection, body } = call
  const store = inGroup(call, body.storeId)
  if (!store) return outOfReach()
  const found = filterRows(staffOf(call, store.id), body, {
    searchParam: ({ name, account }, text: string) => name.includes(text) || account.includes(text),
    departmentId: (clerk, id) => worksIn(call, clerk, id),
    roleId: ({ roleIds }, id) => roleIds.includes(Number(id)),
    groupId: (clerk, id) => !!collection('userGroups').find(id)?.clerkIds.includes(clerk.id),
    status: true,
  })
  const page = pageOf(found, body)
  // the staff choices of lists ask for all stores of the group, whoever uses them
  const content = reach(call, store.id)
    ? page.content.map((clerk) => clerkRow(call, clerk))
    : page.content.map(({ id, name, status, storeId }) => ({ id, name, status, storeId }))
  return ok({ ...page, content })
}

export const staffListEndpoints = [route('post', 'sorvane/StoreClerk/list', staffPage)]
