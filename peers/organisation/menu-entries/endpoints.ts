import { entryTypes } from '../../../facts/organisation'
import type { MenuEntry } from '../../common/organisation/records'
import { branchOf, childrenOf } from '../../common/organisation/rights'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { grantToRoles, operatorRoles } from './addDeclared'
import { isOperators, offeredEntries } from './offered'

const blankForm = { type: 1, name: '', parentId: 0, url: '', perms: '', sort: 0, icon: '', idName: '', className: '' }
const menuPage = '/menuManage'
const gone = () => refuse('该菜单不存在')

const entryRow = ({ isOperators: _isOperators, declaredAs: _declaredAs, ...entry }: Readonly<MenuEntry>) => entry

/** What other entries can stand below: no buttons, shortcuts or single rights. */
const isParent = ({ type, perms }: Readonly<MenuEntry>) =>
  type <= entryTypes.page || (type === entryTypes.other && !perms)
const parentTree = (studio: Studio, parentId: number): object[] =>
  childrenOf(studio, parentId)
    .filter((entry) => isParent(entry) || childrenOf(studio, entry.id).length)
    .map(({ id, name }) => ({ menuId: id, name, list: parentTree(studio, id) }))

function saveEntry(call: Call, stored?: Readonly<MenuEntry>) {
  const entries = call.collection('menuEntries')
  const form = saveForm(call.body, blankForm)
  const fields = {
    ...form,
    name: form.name.trim(),
    type: Number(form.type),
    parentId: Number(form.parentId),
    sort: Number(form.sort),
  }
  const parent = entries.find(fields.parentId)
  if (!fields.name) return refuse('菜单名称不能为空')
  if (!Object.values<number>(entryTypes).includes(fields.type)) return refuse('请选择类型')
  if (fields.parentId && !parent) return refuse('上级菜单不存在')
  if (stored && parent && branchOf(call, stored).includes(parent)) return refuse('上级菜单不能是它自己或它的下级')
  if (stored) {
    entries.patch(stored.id, fields)
  } else {
    const { id } = entries.insert({ ...fields, isOperators: !!parent && isOperators(call, parent), declaredAs: '' })
    grantToRoles(call, operatorRoles, [id])
  }
  return ok()
}

export const menuEntryEndpoints = [
  route('get', 'sorvane/permission/list', ['role_save', 'role_edit', 'administratorlist_auth', menuPage], (call) =>
    ok(offeredEntries(call).map((entry) => ({ ...entryRow(entry), parent_id: entry.parentId }))),
  ),
  route('get', 'sorvane/permission/findMenuList', menuPage, (call) => ok(parentTree(call, 0))),
  route('get', 'sorvane/permission/edit/:id/:type', menuPage, ({ collection, params }) => {
    const entry = collection('menuEntries').find(params.id)
    return entry ? ok({ model: entryRow(entry) }) : gone()
  }),
  route('post', 'sorvane/permission', menuPage, (call) => saveEntry(call)),
  route('put', 'sorvane/permission/:id', menuPage, (call) => {
    const entry = call.collection('menuEntries').find(call.params.id)
    return entry ? saveEntry(call, entry) : gone()
  }),
]
