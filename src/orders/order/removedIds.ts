import type { RemovedIds } from './document'
import { linesOf, type LineKind, type Order } from './order'

/** The stored lines that the order has lost since it was loaded. One that was moved has lost its id on the way. */
export function removedIds(loaded: Order | undefined, now: Order): RemovedIds {
  const idsIn = (order: Order | undefined, kind: LineKind) =>
    order ? linesOf(order, kind).flatMap(({ id }) => id ?? []) : []
  function lost(kind: LineKind) {
    const kept = new Set(idsIn(now, kind))
    return idsIn(loaded, kind).filter((id) => !kept.has(id))
  }
  return { delScenicIds: lost('spots'), delDetailIds: lost('products'), delServiceIds: lost('services') }
}
