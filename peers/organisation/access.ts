import { refuse, type Call, type Callers } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { levels, type Clerk, type Store } from './records'
import { counts, heldBy, isVisitor, levelOf, namesOf } from './rights'

/** Who is calling, and from which store. */
export type Caller = Pick<Call, 'collection' | 'clerk' | 'store'>

export const notAllowed = () => refuse('您没有权限进行此操作，请联系店长')
export const outOfReach = () => refuse('您没有访问该门店的权限')

export const isOperator = (call: Caller) => levelOf(call, call.clerk) <= levels.platformStaff
/** Heads a store or reads its money; the operator counts too. */
export const isLeader = (studio: Studio, clerk: Readonly<Clerk>) => levelOf(studio, clerk) <= levels.leader

const entriesNamed = (studio: Studio, names: string[]) =>
  studio
    .collection('menuEntries')
    .all()
    .filter((entry) => namesOf(studio, entry).some((name) => names.includes(name)))

/** Whether the user holds one of these: a flag (`productList_delete`), a page by its path, or a right by its `perms`. */
export function allowed(call: Caller, ...rights: string[]): boolean {
  // visitors look around in a store that isn't theirs
  if (isVisitor(call.clerk)) return false
  const held = heldBy(call, call.clerk, call.store.id)
  return entriesNamed(call, rights).some((entry) => counts(held, entry))
}

/** Whether an endpoint answers this user. */
export const mayCall = (call: Caller, callers: Callers): boolean =>
  callers === 'everybody' || callers === 'open' || allowed(call, ...[callers].flat())

/** Who is at work in a store and holds a right: `holdersOf(studio, 1, posts.photographer)`. */
export function holdersOf(studio: Studio, storeId: number, right: string): Readonly<Clerk>[] {
  const entries = entriesNamed(studio, [right])
  return studio
    .collection('clerks')
    .where({ storeId, status: 1 })
    .filter((clerk) => {
      const held = heldBy(studio, clerk)
      return entries.some((entry) => counts(held, entry))
    })
}

/** The stores that someone may enter: leaders those of their group, others their own. */
export function storesOf(studio: Studio, clerk: Readonly<Clerk>): Readonly<Store>[] {
  const stores = studio.collection('stores')
  const own = stores.find(clerk.storeId)
  if (!own) return []
  return isLeader(studio, clerk) ? stores.where({ storeGroupId: own.storeGroupId }) : [own]
}

/**
 * The store that a request names, if it is one of the user's group: for choices that everybody has. The operator finds
 * any. A request that names none means the current store.
 */
export function inGroup(call: Caller, storeId?: unknown): Readonly<Store> | undefined {
  const store = storeId ? call.collection('stores').find(storeId) : call.store
  return store?.storeGroupId === call.store.storeGroupId || isOperator(call) ? store : undefined
}

/** As `inGroup`, for a store's own records: only leaders get beyond the current store, and visitors have none. */
export function reach(call: Caller, storeId?: unknown): Readonly<Store> | undefined {
  if (isVisitor(call.clerk)) return undefined
  const store = inGroup(call, storeId)
  return store?.id === call.store.id || isLeader(call, call.clerk) ? store : undefined
}
