import { entryTypes } from '../../../facts/organisation'
import type { Studio } from '../../kernel/records'
import { levels, operatorStoreId, type Clerk, type MenuEntry } from './records'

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

export const pageKeyOf = ({ collection }: Studio, button: Entry) =>
  collection('menuEntries').find(button.parentId)?.className ?? ''

/** By what the servers ask for an entry: a button's flag, a page's path, its `perms`. */
export function entryNames(studio: Studio, entry: Entry): string[] {
  const { type, idName, url, perms } = entry
  const flag = type === entryTypes.button && idName ? `${pageKeyOf(studio, entry)}_${idName}` : ''
  return [flag, type === entryTypes.page ? url : '', ...perms.split(',').map((name) => name.trim())].filter(Boolean)
}

/** A button counts only with its page. */
export const counts = (held: Set<number>, { id, type, parentId }: Entry) =>
  held.has(id) && (type !== entryTypes.button || !parentId || held.has(parentId))
