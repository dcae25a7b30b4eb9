import { computed, shallowRef, watch } from 'vue'
import { isEqual } from '@/core/helpers/isEqual'
import { decimal, isAbove, sum, type Amount } from '../money'
import type { ServiceLine } from './paidLines.api'

export const isOpen = ({ arrears }: ServiceLine) => isAbove(arrears, 0)
export const arrearsOf = (lines: ServiceLine[]) => sum(...lines.map(({ arrears }) => arrears))
export const priceOf = ({ productPrice, productNum }: Pick<ServiceLine, 'productPrice' | 'productNum'>) =>
  decimal(productPrice).times(decimal(productNum)).toFixed()

/** What each line gets of an amount, which fills them from the first. A single line gets whatever is typed. */
export function partsOf(amount: Amount, lines: ServiceLine[]) {
  let rest = decimal(amount)
  return lines.map(({ arrears }) => {
    const part = rest.clampedTo(0, decimal(arrears))
    rest = rest.minus(part)
    return lines.length > 1 ? part.toFixed() : undefined
  })
}

/** Several lines at once are paid in full, which is the first kind. */
export const kindsFor = <Kind extends object>(kinds: Kind[], areSeveral: boolean) =>
  kinds.map((kind, place) => ({ ...kind, disabled: areSeveral && place > 0 }))

/**
 * The lines that are ticked. `changed` hears of another choice, not of the same lines loaded anew; with `isFirst` one is ticked
 * where none was, and what was typed before is meant for it.
 */
export function useTickedLines<Line extends ServiceLine>(
  lines: () => Line[],
  { isLocked, changed }: { isLocked: () => boolean; changed: (isFirst: boolean) => void },
) {
  const ids = shallowRef<number[]>([])
  const among = (wanted: number[]) => lines().filter(({ id }) => wanted.includes(id))

  const ticked = computed({
    get: () => among(ids.value),
    set(wanted) {
      const wantedIds = among(wanted.map(({ id }) => id)).map(({ id }) => id)
      if (isLocked() || isEqual(wantedIds, ids.value)) return
      const isFirst = !ids.value.length && wantedIds.length === 1
      ids.value = wantedIds
      changed(isFirst)
    },
  })
  // somebody else has deleted one of them
  watch(
    () => ticked.value.length < ids.value.length && !isLocked(),
    (hasLostOne) => {
      if (hasLostOne) ticked.value = [...ticked.value]
    },
  )

  return { ticked, untick: () => void (ids.value = []) }
}
