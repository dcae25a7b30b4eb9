import { storeReportPages } from '../../common/callers'
import {
  allStores,
  holdersOf,
  inGroup,
  outOfReach,
  reach,
  storesOf,
  type Caller,
} from '../../common/organisation/access'
import { worksIn } from '../../common/organisation/departments'
import { posts } from '../../common/organisation/posts'
import { staffAtWork } from '../../common/organisation/presence'
import type { Clerk, Department, Store } from '../../common/organisation/records'
import { ok, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions } from '../../kernel/lists'
import { byOrder, clerkRow, staffOf } from './rows'

const unitTypes = { store: 0, department: 1, clerk: 2 }

const storeEntry = ({ id, name }: Store) => ({ id, name, type: unitTypes.store, storeId: id })
const departmentEntry = ({ id, departmentName, storeId }: Department) => ({
  id,
  name: departmentName,
  type: unitTypes.department,
  storeId,
})
/** Phones are for the colleagues in the store, and for those who lead it. */
const clerkEntry = (call: Caller, { id, name, account, storeId }: Readonly<Clerk>) => ({
  id,
  name,
  type: unitTypes.clerk,
  phone: reach(call, storeId) ? account : '',
  storeId,
})

/** The departments and people directly in a department, or with 0 in the store itself. */
const entriesIn = (call: Caller, storeId: number, departmentId: number) => [
  ...call.collection('departments').where({ storeId, parentId: departmentId }).toSorted(byOrder).map(departmentEntry),
  ...staffAtWork(call, { storeId, departmentId }).map((clerk) => clerkEntry(call, clerk)),
]

/** All departments of a store, each with those who are directly in it. */
function departmentsOf(call: Call, storeId: number) {
  const departments = call.collection('departments').where({ storeId })
  return departments.map(({ id, departmentName }) => ({
    id,
    name: departmentName,
    subList: peopleIn(call, storeId, id),
  }))
}

const peopleIn = (call: Call, storeId: number, departmentId: number) =>
  staffAtWork(call, { storeId, departmentId }).map((clerk) => ({
    id: clerk.id,
    name: clerk.name,
    account: clerkEntry(call, clerk).phone,
  }))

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
  route('get', 'sorvane/StoreClerk/getOrganizationByGroupId', 'everybody', (call) =>
    ok(allStores(call, { storeGroupId: call.store.storeGroupId }).map(storeEntry)),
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
  route('get', 'sorvane/StoreClerk/getOrganizationByKeyword', 'everybody', (call) => {
    const { keyword = '' } = call.query
    const people = allStores(call, { storeGroupId: call.store.storeGroupId }).flatMap(({ id: storeId }) =>
      staffAtWork(call, { storeId }),
    )
    const entries = people.map((clerk) => clerkEntry(call, clerk))
    return ok(entries.filter(({ name, phone }) => mentions(keyword, name, phone)))
  }),
  route('get', 'sorvane/StoreClerk/getOrganization', 'everybody', (call) => ok(departmentsOf(call, call.store.id))),
  // to choose people from: some are in no department
  route('get', 'sorvane/StoreClerk/getOrganization/:storeId', 'everybody', (call) => {
    const store = inGroup(call, call.params.storeId)
    if (!store) return outOfReach()
    const others = peopleIn(call, store.id, 0)
    const rest = others.length ? [{ id: 0, name: '未分部门', subList: others }] : []
    return ok([...departmentsOf(call, store.id), ...rest])
  }),
  route('post', 'sorvane/StoreClerk/getAllUser', 'everybody', (call) =>
    ok(staffOf(call, call.store.id).map(({ id, name }) => ({ id, name }))),
  ),
  route('get', 'sorvane/StoreClerk/selectAll', ['/usergroup', ...storeReportPages], (call) => {
    const { query, store } = call
    const staff = staffAtWork(call, { storeId: store.id })
    return ok(
      filterRows(staff, query, { departmentId: (clerk, id) => worksIn(call, clerk, id) }).map((clerk) =>
        clerkRow(call, clerk),
      ),
    )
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
