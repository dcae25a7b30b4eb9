import { ok, route } from '../kernel/endpoint'
import { filterRows, nest, pageOf } from '../kernel/lists'
import type { Studio } from '../kernel/records'
import type { Clerk, Department, Store } from './records'

const entryTypes = { store: 0, department: 1, clerk: 2 }

const storeEntry = ({ id, name }: Store) => ({ id, name, type: entryTypes.store, storeId: id })
const departmentEntry = ({ id, departmentName, storeId }: Department) => ({
  id,
  name: departmentName,
  type: entryTypes.department,
  storeId,
})
const clerkEntry = ({ id, name, account, storeId }: Clerk) => ({
  id,
  name,
  type: entryTypes.clerk,
  phone: account,
  storeId,
})

const atWork = ({ status }: Clerk) => status === 1

/** The staff of a department, its sub-departments included. */
function staffOfDepartment(studio: Studio, departmentId: number): Readonly<Clerk>[] {
  const below = studio.collection('departments').where({ parentId: departmentId })
  return [
    ...studio.collection('clerks').where({ departmentId }),
    ...below.flatMap(({ id }) => staffOfDepartment(studio, id)),
  ]
}

/** A staff member as lists show them. */
function clerkRow({ collection }: Studio, clerk: Readonly<Clerk>) {
  const { passwordHash: _, ...row } = clerk
  const role = collection('roles').find(clerk.roleId)
  return {
    ...row,
    departmentName: collection('departments').find(clerk.departmentId)?.departmentName ?? '',
    rolesData: role ? [{ roleId: role.id, roleName: role.name }] : [],
  }
}

const departmentTree = (studio: Studio, storeId: string) =>
  nest(
    studio
      .collection('departments')
      .where({ storeId: Number(storeId) })
      .map((department) => ({ ...department, count: staffOfDepartment(studio, department.id).length })),
    'departmentList',
  )

/** Whom the stages can be arranged to, by the role's name. */
const arrangedRoles = {
  photographerUsers: '摄影师',
  dresserUsers: '化妆师',
  guidanceUsers: '引导师',
  beginnerUsers: '初修师',
  selecterUsers: '选片师',
  refinerUsers: '精修师',
  designerUsers: '设计师',
  receiverUsers: '门市',
}

/** Who works where: read by the staff choices of every area. */
export const staffEndpoints = [
  route('get', 'sorvane/StoreClerk/getOrganizationByGroupId', ({ collection, store }) =>
    ok(collection('stores').where({ storeGroupId: store.storeGroupId }).map(storeEntry)),
  ),
  route('get', 'sorvane/StoreClerk/getOrganizationByStoreId', ({ collection, query }) => {
    const storeId = Number(query.storeId)
    return ok([
      ...collection('departments').where({ storeId, parentId: 0 }).map(departmentEntry),
      ...collection('clerks').where({ storeId, departmentId: 0 }).filter(atWork).map(clerkEntry),
    ])
  }),
  route('get', 'sorvane/StoreClerk/getOrganizationByDeptId', ({ collection, query }) => {
    const departmentId = Number(query.deptId)
    return ok([
      ...collection('departments').where({ parentId: departmentId }).map(departmentEntry),
      ...collection('clerks').where({ departmentId }).filter(atWork).map(clerkEntry),
    ])
  }),
  route('get', 'sorvane/StoreClerk/getOrganizationByKeyword', ({ collection, query, store }) => {
    const { keyword = '' } = query
    const stores = collection('stores').where({ storeGroupId: store.storeGroupId })
    return ok(
      collection('clerks')
        .all()
        .filter((clerk) => atWork(clerk) && stores.some(({ id }) => id === clerk.storeId))
        .filter(({ name, account }) => name.includes(keyword) || account.includes(keyword))
        .map(clerkEntry),
    )
  }),
  route('get', 'sorvane/StoreClerk/getOrganization', ({ collection, store }) =>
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
  route('post', 'sorvane/StoreClerk/list', (call) => {
    const { collection, body, store } = call
    const staff = collection('clerks').where({ storeId: Number(body.storeId ?? store.id) })
    const found = filterRows(staff, body, {
      searchParam: ({ name, account }, text: string) => name.includes(text) || account.includes(text),
      departmentId: (clerk, id: number) => staffOfDepartment(call, Number(id)).includes(clerk),
      roleId: true,
      status: true,
    })
    return ok(
      pageOf(
        found.map((clerk) => clerkRow(call, clerk)),
        body,
      ),
    )
  }),
  route('post', 'sorvane/StoreClerk/getAllUser', ({ collection, store }) =>
    ok(
      collection('clerks')
        .where({ storeId: store.id })
        .map(({ id, name }) => ({ id, name })),
    ),
  ),
  route('get', 'sorvane/StoreClerk/selectAll', (call) => {
    const { collection, query, store } = call
    const staff = collection('clerks').where({ storeId: store.id, status: 1 })
    return ok(filterRows(staff, query, { departmentId: true }).map((clerk) => clerkRow(call, clerk)))
  }),
  route('get', 'sorvane/StoreClerk/getArrangeUsers', ({ collection, store }) => {
    const staff = collection('clerks').where({ storeId: store.id, status: 1 })
    const lists = Object.entries(arrangedRoles).map(([list, roleName]) => [
      list,
      staff
        .filter(({ roleId }) => collection('roles').find(roleId)?.name === roleName)
        .map(({ id, name }) => ({ clerkId: id, name })),
    ])
    return ok(Object.fromEntries(lists))
  }),
  route('get', 'sorvane/department/findDepartmentList/:storeId', (call) =>
    ok(departmentTree(call, call.params.storeId!)),
  ),
  route('get', 'sorvane/department/findDepartmentTree/:storeId', (call) =>
    ok(departmentTree(call, call.params.storeId!)),
  ),
  route('get', 'sorvane/store/getDravelStoreList/:storeGroupId', ({ collection, params }) =>
    ok(
      collection('stores')
        .where({ storeGroupId: Number(params.storeGroupId) })
        .map((store) => ({ ...store, storeName: store.name })),
    ),
  ),
]
