import type { MenuGroup, MenuItem } from '../../../src/common/menu'
import type { Studio } from '../../kernel/records'
import { entryTypes, levels, operatorStoreId, type Clerk, type MenuEntry } from './records'

type Person = Readonly<Clerk>
type Entry = Readonly<MenuEntry>

/** Someone who signed in with a new number and has no enterprise yet. */
export const isVisitor = ({ storeId }: Person) => storeId === 0

/** The furthest-reaching role comes first. */
export const rolesOf = ({ collection }: Studio, { roleIds }: Pick<Clerk, 'roleIds'>) =>
  roleIds.flatMap((id) => collection('roles').find(id) ?? []).toSorted((a, b) => a.roleLevel - b.roleLevel)

const isOperators = ({ storeId }: Person) => storeId === operatorStoreId

/** The operator's own people reach all stores, whatever their role is. */
export const levelOf = (studio: Studio, clerk: Person) =>
  Math.min(
    isOperators(clerk) ? levels.platformStaff : levels.staff,
    ...rolesOf(studio, clerk).map(({ roleLevel }) => roleLevel),
  )

/** The ids of the entries that these roles grant in a store. */
export function grantsOf(studio: Studio, roleIds: number[], storeId: number): Set<number> {
  const grant = (roleId: number, owner: number) => studio.collection('roleGrants').where({ roleId, storeId: owner })[0]
  return new Set(
    rolesOf(studio, { roleIds }).flatMap(
      (role) => (grant(role.id, storeId) ?? grant(role.id, role.storeId))?.permissionIds ?? [],
    ),
  )
}

const entriesOfOperator = ({ collection }: Studio) => collection('menuEntries').where({ isOperators: true })

/** The ids of the entries that someone holds in a store: those of the roles, with the person's exceptions. */
export function heldBy(studio: Studio, clerk: Person, storeId = clerk.storeId): Set<number> {
  const held = grantsOf(studio, clerk.roleIds, storeId)
  for (const id of clerk.withheld) held.delete(id)
  for (const id of clerk.granted) held.add(id)
  // every store finds the roles that the operator has made for its own people
  if (!isOperators(clerk)) for (const { id } of entriesOfOperator(studio)) held.delete(id)
  return held
}

const bySort = (entries: Entry[]) => entries.toSorted((one, other) => one.sort - other.sort)
export const childrenOf = ({ collection }: Studio, parentId: number) =>
  bySort(collection('menuEntries').where({ parentId }))

/** An entry and all below it, in the order of the tree. */
export const branchOf = (studio: Studio, entry: Entry): Entry[] => [
  entry,
  ...childrenOf(studio, entry.id).flatMap((child) => branchOf(studio, child)),
]

const keyOf = ({ collection }: Studio, button: Entry) =>
  collection('menuEntries').find(button.parentId)?.className ?? ''

/** By what the servers ask for an entry: a button's flag, a page's path, its `perms`. */
export function namesOf(studio: Studio, entry: Entry): string[] {
  const { type, idName, url, perms } = entry
  const flag = type === entryTypes.button && idName ? `${keyOf(studio, entry)}_${idName}` : ''
  return [flag, type === entryTypes.page ? url : '', ...perms.split(',').map((name) => name.trim())].filter(Boolean)
}

/** A button counts only with its page. */
export const counts = (held: Set<number>, { id, type, parentId }: Entry) =>
  held.has(id) && (type !== entryTypes.button || !parentId || held.has(parentId))

const buttonsOf = ({ collection }: Studio) =>
  collection('menuEntries')
    .where({ type: entryTypes.button })
    .filter(({ idName }) => idName)

/** Every permission flag with 1 or 0 for this staff member. */
export function flagsOf(studio: Studio, clerk: Person, storeId = clerk.storeId): Record<string, number> {
  const held = heldBy(studio, clerk, storeId)
  const flags: Record<string, number> = {}
  for (const button of buttonsOf(studio)) flags[namesOf(studio, button)[0]!] ||= Number(counts(held, button))
  return flags
}

/** The stylesheet that hides the buttons whose flags are 0: by their class, or by their id inside their page. */
export function hidingRules(studio: Studio, flags: Record<string, number>): string {
  const rules = buttonsOf(studio).flatMap((button) => {
    const key = keyOf(studio, button)
    const flag = `${key}_${button.idName}`
    // the names are typed by people, and end up in a stylesheet
    if (flags[flag] || !/^[\w:-]+$/.test(flag)) return []
    const byId = key && `,[class~="${key}"] [id="${button.idName}"],[id="${flag}"]`
    return `[class~="${flag}"]${byId}{display:none!important}`
  })
  return [...new Set(rules)].join('')
}

/** Visitors are shown all that a store can have. */
function shownTo(studio: Studio, clerk: Person, storeId: number): (entry: Entry) => boolean {
  const held = heldBy(studio, clerk, storeId)
  return (entry) => (isVisitor(clerk) ? !entry.isOperators : held.has(entry.id))
}

const menuItem = ({ id, name, url, icon }: Entry): MenuItem => ({
  menuId: id,
  name,
  url,
  icon1: icon || null,
  icon2: icon || null,
})

/** Someone's side menu: each top entry with the pages in it that the person holds. */
export function menuOf(studio: Studio, clerk: Person, storeId: number): MenuGroup[] {
  const isShown = shownTo(studio, clerk, storeId)
  return childrenOf(studio, 0)
    .map((top) => ({
      menuId: top.id,
      name: top.name,
      icon1: top.icon || null,
      list: branchOf(studio, top)
        .filter((entry) => entry.type === entryTypes.page && entry.url && isShown(entry))
        .map(menuItem),
    }))
    .filter(({ list }) => list.length)
}

/** The screens that the header offers beside the side menu. */
export function shortcutsOf(studio: Studio, clerk: Person, storeId: number): MenuItem[] {
  const isShown = shownTo(studio, clerk, storeId)
  return childrenOf(studio, 0)
    .flatMap((top) => branchOf(studio, top))
    .filter((entry) => entry.type === entryTypes.shortcut && entry.url && isShown(entry))
    .map((shortcut) => {
      // below its own page it stands for that page, so that both are marked together
      const page = studio.collection('menuEntries').find(shortcut.parentId)
      return menuItem(page?.url === shortcut.url ? page : shortcut)
    })
}
