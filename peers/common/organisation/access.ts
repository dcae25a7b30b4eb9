import { refuse, type Call } from '../../kernel/endpoint'
import type { Admit } from '../../kernel/family'
import type { RecordKinds, Studio } from '../../kernel/records'
import { isAtWork, staffAtWork } from './presence'
import { levels, type Clerk, type Store } from './records'
import { counts, heldBy, isVisitor, levelOf, entryNames } from './rights'

declare module '../../kernel/endpoint' {
  interface Caller {
    clerk: Readonly<Clerk>
    /** In which they work at the moment. */
    store: Readonly<Store>
  }
}

/** Who is calling, and from which store. */
export type Caller = Pick<Call, 'collection' | 'clerk' | 'store'>

export const notAllowed = () => refuse('您没有权限进行此操作，请联系店长')
export const outOfReach = () => refuse('您没有访问该门店的权限，或者它已被删除')

export const isOperator = (call: Caller) => levelOf(call, call.clerk) <= levels.platformStaff
/** Heads a store or reads its money; the operator counts too. */
export const isLeader = (studio: Studio, clerk: Readonly<Clerk>) => levelOf(studio, clerk) <= levels.leader

const entriesNamed = (studio: Studio, names: string[]) =>
  studio
    .collection('menuEntries')
    .all()
    .filter((entry) => entryNames(studio, entry).some((name) => names.includes(name)))

/** Whether the user holds one of these: a flag (`productList_delete`), a page by its path, or a right by its `perms`. */
export function allowed(call: Caller, ...rights: string[]): boolean {
  // visitors look around in a store that isn't theirs
  if (isVisitor(call.clerk)) return false
  const held = heldBy(call, call.clerk, call.store.id)
  return entriesNamed(call, rights).some((entry) => counts(held, entry))
}

const sessionGone = refuse('登录已失效，请重新登录', { code: -3 })

/** Whether an endpoint answers whoever calls with this token. */
export const admit: Admit = ({ collection }, token, callers) => {
  const session = collection('sessions').where({ token })[0]
  const clerk = session && collection('clerks').find(session.clerkId)
  const store = session && collection('stores').find(session.storeId)
  const admitted = { caller: { clerk: clerk!, store: store! }, callerId: clerk?.id }
  if (callers === 'open') return admitted
  if (!clerk || !isAtWork(clerk) || !store) return { ...admitted, refusal: sessionGone }
  const mayCall = callers === 'everybody' || allowed({ collection, clerk, store }, ...[callers].flat())
  return mayCall ? admitted : { ...admitted, refusal: notAllowed() }
}

/** Who is at work in a store and holds a right: `holdersOf(studio, 1, posts.photographer)`. */
export function holdersOf(studio: Studio, storeId: number, right: string): Readonly<Clerk>[] {
  const entries = entriesNamed(studio, [right])
  return staffAtWork(studio, { storeId }).filter((clerk) => {
    const held = heldBy(studio, clerk)
    return entries.some((entry) => counts(held, entry))
  })
}

/** The stores that there are, in one group or in all. Deleted ones are only found by their ids, for their names. */
export const allStores = ({ collection }: Studio, group: Partial<Pick<Store, 'storeGroupId'>> = {}) =>
  collection('stores')
    .where(group)
    .filter(({ isDel }) => !isDel)

/** The stores that someone may enter: leaders those of their group, others their own. */
export function storesOf(studio: Studio, clerk: Readonly<Clerk>): Readonly<Store>[] {
  const own = studio.collection('stores').find(clerk.storeId)
  if (!own) return []
  const group = allStores(studio, { storeGroupId: own.storeGroupId })
  return isLeader(studio, clerk) ? group : group.filter((store) => store === own)
}

/**
 * The store that a request names, if it is one of the user's group: for choices that everybody has. The operator finds
 * any. A request that names none means the current store.
 */
export function inGroup(call: Caller, storeId?: unknown): Readonly<Store> | undefined {
  const store = storeId ? call.collection('stores').find(storeId) : call.store
  if (store?.isDel) return undefined
  return store?.storeGroupId === call.store.storeGroupId || isOperator(call) ? store : undefined
}

/** As `inGroup`, for a store's own records: only leaders get beyond the current store, and visitors have none. */
export function reach(call: Caller, storeId?: unknown): Readonly<Store> | undefined {
  if (isVisitor(call.clerk)) return undefined
  const store = inGroup(call, storeId)
  return store?.id === call.store.id || isLeader(call, call.clerk) ? store : undefined
}

/** The kinds of records of which every store has its own. */
type StoreRecords = {
  [K in keyof RecordKinds]: RecordKinds[K] extends { storeId: number } ? K : never
}[keyof RecordKinds]

/** The record with this id, if it is one of the store that the user works in. */
export function own<K extends StoreRecords>(
  { collection, store }: Pick<Call, 'collection' | 'store'>,
  kind: K,
  id: unknown,
): Readonly<RecordKinds[K]> | undefined {
  const record = collection(kind).find(id)
  return record?.storeId === store.id ? record : undefined
}
