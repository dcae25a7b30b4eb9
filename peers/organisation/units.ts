import { allowed, notAllowed, outOfReach, reach, type Caller } from '../common/organisation/access'
import { worksIn } from '../common/organisation/departments'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, nest } from '../kernel/lists'
import { byOrder, staffOf } from './staff/rows'

/** The staff pages add departments and groups too. */
const staffKeepers = ['administratorlist_save', 'groupStaffList_save']

/** The department or group with this id, if it is one of a store that the user reaches. */
function reached<Kind extends 'departments' | 'userGroups'>(call: Caller, kind: Kind, id: unknown) {
  const unit = call.collection(kind).find(id)
  return unit && reach(call, unit.storeId) ? unit : undefined
}

function departmentTree(call: Call) {
  const store = reach(call, call.params.storeId)
  if (!store) return outOfReach()
  const staff = staffOf(call, store.id)
  const departments = call
    .collection('departments')
    .where({ storeId: store.id })
    .toSorted(byOrder)
    .map((department) => ({
      ...department,
      departmentUpperId: department.parentId || null,
      count: staff.filter((clerk) => worksIn(call, clerk, department.id)).length,
    }))
  return ok(nest(departments, 'departmentList'))
}

interface DepartmentForm {
  id?: number
  storeId?: number
  departmentName?: string
  departmentUpperId?: number
  sort?: number
}

function saveDepartment(call: Call<DepartmentForm>) {
  const { id, storeId, departmentUpperId, sort = null } = call.body
  const departments = call.collection('departments')
  if (!(id ? allowed(call, 'dept_edit') : allowed(call, 'dept_save', ...staffKeepers))) return notAllowed()
  const stored = id ? reached(call, 'departments', id) : undefined
  if (id && !stored) return refuse('该部门不存在或已删除')
  const store = reach(call, stored?.storeId ?? storeId)
  if (!store) return outOfReach()
  // a department stays where it is
  const parentId = stored?.parentId ?? Math.max(0, Number(departmentUpperId) || 0)
  if (parentId && departments.find(parentId)?.storeId !== store.id) return refuse('父级部门不存在或已删除')
  const departmentName = call.body.departmentName?.trim()
  if (!departmentName) return refuse('请输入部门名称')
  const place = { storeId: store.id, parentId, departmentName }
  if (departments.where(place).some((other) => other !== stored)) return refuse(`部门“${departmentName}”已存在`)
  departments.save({ id: stored?.id, ...place, sort })
  return ok(null, '保存成功')
}

function saveGroup(call: Call<{ id?: number; storeId?: number; groupName?: string }>) {
  const { id, storeId } = call.body
  const groups = call.collection('userGroups')
  if (!(id ? allowed(call, 'usergroup_edit') : allowed(call, ...staffKeepers))) return notAllowed()
  const stored = id ? reached(call, 'userGroups', id) : undefined
  if (id && !stored) return noGroup()
  const store = reach(call, stored?.storeId ?? storeId)
  if (!store) return outOfReach()
  const groupName = call.body.groupName?.trim()
  if (!groupName) return refuse('请输入用户组名称')
  const named = { storeId: store.id, groupName }
  if (groups.where(named).some((other) => other !== stored)) return refuse(`用户组“${groupName}”已存在`)
  groups.save({ clerkIds: [], ...stored, ...named })
  return ok(null, '保存成功')
}

const noGroup = () => refuse('该用户组不存在或已删除')

/** Departments and user groups. */
export const unitEndpoints = [
  route('get', 'sorvane/department/findDepartmentList/:storeId', 'everybody', departmentTree),
  route('post', 'sorvane/department/save', ['dept_save', 'dept_edit', ...staffKeepers], saveDepartment),
  route('delete', 'sorvane/department/del/:id', 'dept_delete', (call) => {
    const { collection, params } = call
    const department = reached(call, 'departments', params.id)
    if (!department) return refuse('该部门不存在或已删除')
    if (collection('departments').where({ parentId: department.id }).length) return refuse('请先删除下级部门')
    if (collection('clerks').where({ departmentId: department.id, isDel: 0 }).length) {
      return refuse('该部门下还有员工，不能删除')
    }
    collection('departments').remove(department.id)
    return ok(null, '删除成功')
  }),

  route('post', 'sorvane/group/findList', 'everybody', (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    const groups = filterRows(call.collection('userGroups').where({ storeId: store.id }), call.body, {
      groupName: true,
    })
    return ok(groups.map(({ clerkIds, ...group }) => ({ ...group, count: clerkIds.length })))
  }),
  route('post', 'sorvane/group/save', ['usergroup_edit', ...staffKeepers], saveGroup),
  route('delete', 'sorvane/group/del/:id', 'usergroup_delete', (call) => {
    if (!reached(call, 'userGroups', call.params.id)) return noGroup()
    call.collection('userGroups').remove(call.params.id)
    return ok(null, '删除成功')
  }),
  route('get', 'sorvane/group/findClerk/:storeId/:id', '/usergroup', (call) => {
    const group = reached(call, 'userGroups', call.params.id)
    if (!group) return noGroup()
    return ok(group.clerkIds.map((clerkId) => ({ clerkId, name: call.collection('clerks').find(clerkId)?.name })))
  }),
  route<{ groupId?: number; clerkIdList?: number[] }>('post', 'sorvane/group/addClerk', 'usergroup_members', (call) => {
    const group = reached(call, 'userGroups', call.body.groupId)
    if (!group) return noGroup()
    const clerkIds = [...new Set(call.body.clerkIdList?.map(Number))]
    const staffIds = staffOf(call, group.storeId).map(({ id }) => id)
    if (!clerkIds.every((id) => staffIds.includes(id))) return refuse('只能选择本店的员工')
    call.collection('userGroups').patch(group.id, { clerkIds })
    return ok()
  }),
]
