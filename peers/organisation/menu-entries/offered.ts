import { entryTypes } from '../../../facts/organisation'
import { isOperator, type Caller } from '../../common/organisation/access'
import type { MenuEntry } from '../../common/organisation/records'
import { childrenOf } from '../../common/organisation/rights'
import type { Studio } from '../../kernel/records'

/** A directory is the operator's when all in it is. */
export function isOperators(studio: Studio, entry: Readonly<MenuEntry>): boolean {
  if (entry.isOperators || entry.type !== entryTypes.directory) return entry.isOperators
  const children = childrenOf(studio, entry.id)
  return children.length > 0 && children.every((child) => isOperators(studio, child))
}

/** The entries that the user may see and grant, in the order of the tree. */
export function offeredEntries(call: Caller): Readonly<MenuEntry>[] {
  const seesAll = isOperator(call)
  const below = (parentId: number): Readonly<MenuEntry>[] =>
    childrenOf(call, parentId)
      .filter((entry) => seesAll || !isOperators(call, entry))
      .flatMap((entry) => [entry, ...below(entry.id)])
  return below(0)
}

/** The rights after a save: as sent for the entries that the user is offered, as before for all others. */
export function rightsAfter(call: Caller, before: Iterable<number>, sent: unknown[]): number[] {
  const offered = new Set(offeredEntries(call).map(({ id }) => id))
  const kept = [...before].filter((id) => !offered.has(id))
  return [...new Set([...sent.map(Number).filter((id) => offered.has(id)), ...kept])]
}
