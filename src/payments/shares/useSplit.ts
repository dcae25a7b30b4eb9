import type { RoundKey } from '@/common/rounds'
import { useLatest } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'
import { splitTypes } from '@facts/codes'
import { byPosts, inFull, rateOf, type Person } from './defaultEarners'
import type { Earner } from './share'
import type { ShareRules } from './shareRules'
import { isSplit, loadSplitByPosts, loadSplitRates, type SplitRates } from './shares.api'

/** The store that takes the money, if its setting holds and not that of the user's; and the order in which posts are held. */
type SplitQuery = Partial<RoundKey> & { storeId?: number }

/**
 * Who earns before anybody has chosen, as the row of `moneyKinds` says.
 *
 *     const split = useSplit(moneyKinds.early)
 *     const shares = useShares(split.rules)
 *     const result = await split.earners(orderClerks, { orderId, growNum, storeId })
 */
export function useSplit(kind: ShareRules) {
  const { split } = kind
  const latest = useLatest()
  let rates: SplitRates | undefined

  const isMain = (isFirst: boolean) => split?.by === 'mainRate' || isFirst
  /** By the rates that were loaded last. */
  const among = (people: Person[]): Earner[] =>
    inFull(people).map((earner) => ({ ...earner, percentage: rateOf(rates, isMain(Number(earner.isMaster) === 1)) }))

  /** Of a kind that is split by rates, where it isn't known yet who will earn. */
  async function loadRates(storeId?: number) {
    const loading = loadSplitRates(splitTypes[split!.setting], storeId)
    const newest = await latest(loading)
    if (newest?.ok) rates = newest.data
    return loading
  }

  async function earners(people: Person[], query: SplitQuery): Promise<CallResult<Earner[]>> {
    if (!split) return { ok: true, data: inFull(people), msg: '' }
    if (split.by !== 'posts') return mapData(await loadRates(query.storeId), () => among(people))
    const result = await loadSplitByPosts({ ...query, type: splitTypes[split.setting] })
    return mapData(result, (setting) => byPosts(setting, split) ?? inFull(people))
  }

  const added = (place: number) => ({
    percentage: rateOf(rates, isMain(!place)),
    isMaster: isSplit(rates) ? Number(split?.by === 'rates' && !place) : undefined,
  })
  return { rules: split && split.by !== 'posts' ? { added, ...kind } : kind, earners, loadRates, among }
}
