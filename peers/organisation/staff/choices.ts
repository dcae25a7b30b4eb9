import { ok, route } from '../../kernel/endpoint'
import { filterRows, mentions } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { holdersOf, inGroup, outOfReach, storesOf } from '../access'
import { posts } from '../posts'
import type { Clerk, Department, Store } from '../records'
import { byOrder, clerkRow, staffOf } from './rows'

const unitTypes = { store: 0, department: 1, clerk: 2 }

const storeEntry = ({ id, name }: Store) => ({ id, name, type: unitTypes.store, storeId: id })
const departmentEntry = ({ id, departmentName, storeId }: Department) => ({
  id,
  name: departmentName,
  type: unitTypes.department,
  storeId,
})
const clerkEntry = ({ id, name, account, storeId }: Clerk) => ({
  id,
  name,
  type: unitTypes.clerk,
  phone: account,
  storeId,
})

/** The departments and people directly in a department, or with 0 in the store itself. */
const entriesIn = ({ collection }: Studio, storeId: number, departmentId: number) => [
  ...collection('departments').where({ storeId, parentId: departmentId }).toSorted(byOrder).map(departmentEntry),
  ...collection('clerks').where({ storeId, departmentId, status: 1 }).map(clerkEntry),
]

/** Whom the stages can be arranged to. */
const arrangedPosts = {
  photographerUsers: posts.photographer,
  dresserUsers: posts.dresser,
  guidanceUsers: posts.guidance,
  beginnerUsers: posts.beginner,
  selecterUsers: posts.selecter,
  refinerUsers: posts.refiner,
  designerUsers: posts.designer,
  receiverUsers: posts.receiver,
}

/** Who works where: read by the staff choices of every area. */
export const staffChoiceEndpoints = [
  route('get', 'sorvane/StoreClerk/getOrganizationByGroupId', 'everybody', ({ collection, store }) =>
    ok(collection('stores').where({ storeGroupId: store.storeGroupId }).map(storeEntry)),
  ),
  route('get', 'sorvane/StoreClerk/getOrganizationByStoreId', 'everybody', (call) => {
    const store = inGroup(call, call.query.storeId)
    return store ? ok(entriesIn(call, store.id, 0)) : outOfReach()
  }),
  route('get', 'sorvane/StoreClerk/getOrganizationByDeptId', 'everybody', (call) => {
    const department = call.collection('departments').find(call.query.deptId)
    if (!department) return ok([])
    return inGroup(call, department.storeId) ? ok(entriesIn(call, department.storeId, department.id)) : outOfReach()
  }),
  route(
    'get',
    'sorvane/StoreClerk/getOrganizationByKeyword',
    'everybody',
    ({ collection, query: { keyword = '' }, store }) =>
      ok(
        collection('stores')
          .where({ storeGroupId: store.storeGroupId })
          .flatMap(({ id }) => collection('clerks').where({ storeId: id, status: 1 }))
          .filter(({ name, account }) => mentions(keyword, name, account))
          .map(clerkEntry),
      ),
  ),
  route('get', 'sorvane/StoreClerk/getOrganization', 'everybody', ({ collection, store }) =>
    ok(
      collection('departments')
        .where({ storeId: store.id })
        .map(({ id, departmentName }) => ({
          id,
          name: departmentName,
          subList: collection('clerks')
            .where({ departmentId: id, status: 1 })
            .map((clerk) => ({ id: clerk.id, name: clerk.name })),
        })),
    ),
  ),
  route('post', 'sorvane/StoreClerk/getAllUser', 'everybody', (call) =>
    ok(staffOf(call, call.store.id).map(({ id, name }) => ({ id, name }))),
  ),
  route('get', 'sorvane/StoreClerk/selectAll', '/usergroup', (call) => {
    const { collection, query, store } = call
    const staff = collection('clerks').where({ storeId: store.id, status: 1 })
    return ok(filterRows(staff, query, { departmentId: true }).map((clerk) => clerkRow(call, clerk)))
  }),
  route('get', 'sorvane/StoreClerk/getArrangeUsers', 'everybody', (call) => {
    const lists = Object.entries(arrangedPosts).map(([list, post]) => [
      list,
      holdersOf(call, call.store.id, post).map(({ id, name }) => ({ clerkId: id, name })),
    ])
    return ok(Object.fromEntries(lists))
  }),
  route('get', 'sorvane/StoreClerk/getArrangeUsersByPerms', 'everybody', (call) =>
    ok(
      holdersOf(call, call.store.id, call.query.perms ?? '').map(({ id, name, headUrl, onlineStatus }) => ({
        id,
        clerkId: id,
        name,
        headUrl,
        onlineStatus,
      })),
    ),
  ),
  route('get', 'sorvane/StoreClerk/findAllStoreByClerkId/:clerkId', 'everybody', (call) =>
    ok(storesOf(call, call.clerk).map(({ id, name }) => ({ id, storeId: id, storeName: name }))),
  ),
]
