import { computed, watch } from 'vue'
import { isAudited } from '@/common/money'
import { anyTime, refreshAudits, startingAudits } from '@/common/reports'
import { signedInUser } from '@/common/session'
import { useGroupStores } from '@/common/stores'
import { knownSettings } from '@/common/stores/storeSettings'
import { exportList, useLink, usePagedList, useShown, type PageRequest } from '@/core/blocks'
import { useSight } from '../useSight'
import {
  blankQuery,
  bodyOf,
  exportPerformance,
  loadClerkTotals,
  loadPerformance,
  loadTotals,
  type PerformanceQuery,
} from './performance.api'

/** Every store has its own categories below this one: they can't be searched for in all stores. */
const ofOneStore = 805

/** What staff have earned from payments, with the sums of the same search. */
export function usePerformance() {
  const { isPersonal, limited } = useSight('performance')
  const stores = useGroupStores()
  const groupIds = computed(() =>
    stores.value.length ? stores.value.map(({ value }) => value) : [signedInUser().storeId],
  )
  const sent = (query: PerformanceQuery & Partial<PageRequest>) => limited(bodyOf(query, groupIds.value))

  /** The order that a link has led to. */
  let linked: unknown
  async function prepare() {
    const result = await refreshAudits()
    if (!linked) list.query.auditStatuss = startingAudits()
    return result
  }
  /** The service takes the same query for the rows, their sums and the file. */
  const page = (): PageRequest => ({ pageNumber: list.page, pageSize: list.size })
  const ofPage = (query: PerformanceQuery) => sent({ ...query, ...page() })
  const list = usePagedList({
    load: (query: PerformanceQuery & PageRequest) => loadPerformance(sent(query)),
    defaults: blankQuery,
    keptOnReset: ['achievementType'],
    ready: prepare,
    figures: {
      totals: (query) => loadTotals(ofPage(query)),
      clerks: (query) => loadClerkTotals(ofPage(query)),
    },
  })
  const { can } = useShown()

  // whenever it was paid, and whatever auditors say of that
  useLink(({ orderNum }) => {
    if (!orderNum) return
    linked = orderNum
    void list.resetTo({ queryText: String(orderNum), period: anyTime(), auditStatuss: [] })
  })

  /** Another computer may have set with which audits the page begins. */
  async function reset() {
    await refreshAudits()
    await list.reset()
  }

  const closedCategories = computed(() => {
    const { storeGroupIds } = list.query
    const hasAll = storeGroupIds.length > 1 && groupIds.value.every((id) => storeGroupIds.includes(id))
    return hasAll ? [ofOneStore] : []
  })
  watch(closedCategories, (closed) => {
    const { query } = list
    query.categories = query.categories.filter(([root]) => !closed.includes(root!))
  })

  return {
    list,
    reset,
    isPersonal,
    closedCategories,
    can,
    /** What an auditor has looked at stays, unless the store wants it otherwise. */
    mayEdit: (row: { auditStatus?: number | null }) => !isAudited(row) || knownSettings().allowEditAuditPass === 1,
    exportAll: () => exportList({ kind: 'address', list, send: (query) => exportPerformance(ofPage(query)) }),
  }
}
