import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf, saveForm } from '../../kernel/lists'
import { rolesOfStore } from '../../organisation/roles/offered'
import { isChangeableBy, isVisibleTo, ownStoreId, sideOf } from '../sides'
import { categoryPage, coursePage, grantPage } from './menu'

const gone = refuse('该目录不存在或已删除')

const changeable = (call: Call, id: unknown) => {
  const category = call.collection('courseCategories').find(id)
  return category && isChangeableBy(call, category) ? category : undefined
}

function saveCategory(call: Call) {
  const { collection, body } = call
  const categories = collection('courseCategories')
  const existing = body.id ? changeable(call, body.id) : undefined
  if (body.id && !existing) return gone
  const form = saveForm(body, { categoryName: '', parentId: 0, sort: 0 })
  const parentId = Number(form.parentId)
  const storeId = existing?.storeId ?? ownStoreId(call)
  if (!form.categoryName) return refuse('菜单名称不能为空')
  const parent = parentId ? categories.find(parentId) : undefined
  if (parentId && (parent?.parentId !== 0 || parent.storeId !== storeId || parentId === existing?.id))
    return refuse('上级菜单不存在或已删除')
  if (parentId && existing && categories.where({ parentId: existing.id }).length)
    return refuse('请先移走该目录下的二级目录')
  if (!parentId && existing && collection('courses').where({ categoryId2: existing.id }).length)
    return refuse('该目录下还有课程，不能改为一级目录')
  const fields = { ...form, parentId, sort: Number(form.sort) || 0, level: parentId ? 1 : 0 }
  if (existing) categories.patch(existing.id, fields)
  else categories.insert({ ...fields, storeId })
  return ok(null, '操作成功')
}

function deleteCategory(call: Call) {
  const { collection, params } = call
  const category = changeable(call, params.id)
  if (!category) return gone
  const { id } = category
  if (collection('courseCategories').where({ parentId: id }).length) return refuse('请先删除该目录下的二级目录')
  if (collection('courses').where({ categoryId2: id }).length) return refuse('该目录下还有课程，不能删除')
  collection('courseCategories').remove(id)
  return ok(null, '删除成功')
}

const categoriesOf = (call: Call, side: unknown) =>
  call
    .collection('courseCategories')
    .all()
    .filter((category) => sideOf(category) === side && isVisibleTo(call, category))

const roleOf = (call: Call, id: unknown) => rolesOfStore(call, call.store.id).find((role) => role.id === Number(id))
const roleGone = refuse('该角色不存在或已删除')

/** How courses are filed, and who may study what. */
export const categoryEndpoints = [
  route('get', 'university/course/category/list', [categoryPage, coursePage, grantPage], (call) => {
    const side = call.query.belongType
    return ok(
      side ? categoriesOf(call, side) : call.collection('courseCategories').where({ storeId: ownStoreId(call) }),
    )
  }),
  route('get', 'university/course/category/findById/:id', categoryPage, (call) => {
    const category = changeable(call, call.params.id)
    if (!category) return gone
    const parentName = call.collection('courseCategories').find(category.parentId)?.categoryName ?? ''
    return ok({ ...category, parentName })
  }),
  route('post', 'university/course/category/update', categoryPage, saveCategory),
  route('delete', 'university/course/category/del/:id', categoryPage, deleteCategory),

  route('get', 'university/course/role/list', grantPage, (call) => {
    const { roleName, page, size } = call.query
    const roles = filterRows(
      rolesOfStore(call, call.store.id),
      { roleName },
      {
        roleName: ({ name }, text: string) => mentions(text, name),
      },
    )
    const rows = roles.map(({ id, name, remark }) => ({ id, name, remark }))
    return ok(pageOf(rows, { page, pageSize: size }, 'list'))
  }),
  route('get', 'university/course/role/findById', grantPage, (call) => {
    const role = roleOf(call, call.query.id)
    if (!role) return roleGone
    const { belongType } = call.query
    const [grant] = call.collection('categoryGrants').where({ roleId: role.id, storeId: call.store.id, belongType })
    // a role that nobody has limited studies all of them
    const categoryIds = grant?.categoryIds ?? categoriesOf(call, belongType).map(({ id }) => id)
    return ok({ name: role.name, categoryIds })
  }),
  route('post', 'university/course/role/edit', grantPage, (call) => {
    const role = roleOf(call, call.body.id)
    if (!role) return roleGone
    const belongType = String(call.body.belongType)
    const sent = ((call.body.categoryIds ?? []) as unknown[]).map(Number)
    const categoryIds = categoriesOf(call, belongType).flatMap(({ id }) => (sent.includes(id) ? id : []))
    call.collection('categoryGrants').upsert({ roleId: role.id, storeId: call.store.id, belongType }, { categoryIds })
    return ok(null, '操作成功')
  }),
]
