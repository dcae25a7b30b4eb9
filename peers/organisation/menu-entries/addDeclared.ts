import { entryTypes } from '../../../facts/organisation'
import { roleIds, type RoleName } from '../../common/organisation/defaultRoles'
import { operatorStoreId, type MenuEntry } from '../../common/organisation/records'
import { directories, type Button, type Page } from '../../common/page'
import type { Studio } from '../../kernel/records'

export const blankEntry = {
  parentId: 0,
  sort: 0,
  url: '',
  perms: '',
  icon: '',
  className: '',
  idName: '',
  isOperators: false,
  declaredAs: '',
}

/** Smaller numbers are left to the pages that name their own. */
const firstFreeId = 1000
const step = 10

export const operatorRoles: RoleName[] = ['平台运营', '超级管理员']

function holdersAmongRoles(roles: Page['roles'], only = false): RoleName[] {
  if (roles === 'operator') return operatorRoles
  if (roles === 'everybody') return Object.keys(roleIds) as RoleName[]
  return only ? roles : [...roles, '店长', ...operatorRoles]
}

/** Gives default roles these entries: the operator's grants, and those that stores have made their own. */
export function grantToRoles({ collection }: Studio, roles: RoleName[], entryIds: number[]) {
  const grants = collection('roleGrants')
  for (const roleId of roles.map((name) => roleIds[name])) {
    if (!grants.where({ roleId }).length) grants.insert({ roleId, storeId: operatorStoreId, permissionIds: [] })
    for (const { id, permissionIds } of grants.where({ roleId })) {
      grants.patch(id, { permissionIds: [...new Set([...permissionIds, ...entryIds])] })
    }
  }
}

/** Adds the entries of these pages that the tree lacks, and grants them. What the operator has changed stays. */
export function addDeclaredEntries(studio: Studio, pages: Page[]) {
  const entries = studio.collection('menuEntries')
  const grants = new Map<RoleName, number[]>()
  const declared = new Set<string>()

  type Fields = Partial<MenuEntry> & Pick<MenuEntry, 'type' | 'name' | 'declaredAs'>
  function add(fields: Fields, roles: RoleName[], above: Readonly<MenuEntry>[]) {
    const known = entries.where({ declaredAs: fields.declaredAs })[0]
    if (known) return known
    if (entries.find(fields.id)) throw new Error(`two entries of the menu have the id ${fields.id}`)
    const parentId = above.at(-1)?.id ?? 0
    const entry = entries.insert({
      ...blankEntry,
      ...fields,
      parentId,
      id: fields.id ?? Math.max(firstFreeId, entries.lastId + 1),
      sort: fields.sort ?? (entries.where({ parentId }).length + 1) * step,
    })
    // a right is of no use without the page and the directory that lead to it
    const ids = [...above, entry].map(({ id }) => id)
    for (const role of roles) grants.set(role, [...(grants.get(role) ?? []), ...ids])
    return entry
  }

  for (const { directory: heading, name, url = '', key, id, sort, roles, buttons, rights, isShortcut } of pages) {
    const declaredAs = url || `${heading}/${name}`
    if (declared.has(declaredAs)) throw new Error(`the page ${declaredAs} is declared twice`)
    declared.add(declaredAs)

    const isOperators = roles === 'operator'
    const holders = holdersAmongRoles(roles)
    const place = (directories.indexOf(heading) + 1) * step
    const directory = add({ type: entryTypes.directory, name: heading, sort: place, declaredAs: heading }, [], [])
    const type = url ? entryTypes.page : entryTypes.other
    const className = key ?? url.slice(1)
    const page = add({ id, type, name, url, sort, className, isOperators, declaredAs }, holders, [directory])

    const addBelow = (action: string, button: Button, fields: Pick<Fields, 'type' | 'idName' | 'perms' | 'url'>) => {
      const isPlain = typeof button === 'string'
      add(
        { ...fields, name: isPlain ? button : button.name, isOperators, declaredAs: `${declaredAs}#${action}` },
        isPlain || isOperators ? holders : holdersAmongRoles(button.roles, button.only),
        [directory, page],
      )
    }
    for (const [idName, button] of Object.entries(buttons ?? {})) {
      addBelow(idName, button, { type: entryTypes.button, idName })
    }
    for (const [perms, right] of Object.entries(rights ?? {})) addBelow(perms, right, { type: entryTypes.other, perms })
    if (isShortcut) addBelow('shortcut', '顶部快捷入口', { type: entryTypes.shortcut, url })
  }
  for (const [role, ids] of grants) grantToRoles(studio, [role], ids)
}
