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

/**
 * A product that was taken out of a round and put in again, as by another package and back, is the stored one: the photos
 * that the customer has chosen for it hang on it.
 */
export function recogniseProducts(order: Order, loaded: Order) {
  const gone = new Set(removedIds(loaded, order).delDetailIds)
  for (const { spots, products } of order.rounds) {
    const isSpotHere = ({ id }: { id?: number }) => id !== undefined && spots.some((spot) => spot.id === id)
    const stored = loaded.rounds.find((round) => round.spots.some(isSpotHere))?.products ?? []
    for (const line of products.filter(({ id }) => !id)) {
      const same = stored.find(
        ({ id, productId, source }) => gone.has(id!) && productId === line.productId && source === line.source,
      )
      if (same && gone.delete(same.id!)) Object.assign(line, { id: same.id, kept: same.kept })
    }
  }
}
