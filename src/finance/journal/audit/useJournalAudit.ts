import { computed, ref, watch } from 'vue'
import { dayChips, refreshAudits } from '@/common/reports'
import { signedInUser } from '@/common/session'
import { loadGroupStores } from '@/common/stores'
import { knownSettings } from '@/common/stores/storeSettings'
import { useList, usePagedList, useShown, type PageRequest } from '@/core/blocks'
import { lastDays } from '@/core/helpers/dates'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import { alreadyDone, unlessRefused } from '@/core/request'
import { loadPayMethods } from '@/payments'
import { loadJournal } from '../journal.api'
import { blankQuery, bodyOf, loadMethods, loadTotals, type AuditQuery } from './audit.api'

/** Of these categories every store has its own: they can't be searched for in all stores. */
const ofOneStore = [805, 9000]

/** The journal with the conditions of the audit page. */
export function useJournalAudit() {
  const { storeId } = signedInUser()
  const groupIds = ref([storeId])
  const hasAudits = ref(false)

  async function readSettings() {
    const result = await refreshAudits()
    hasAudits.value = knownSettings().achievementAudit === 1
    return result
  }

  /** Whoever is refused the other stores audits the flows of the own one. */
  async function readStores() {
    const stores = await loadGroupStores()
    if (stores.ok && stores.data.length) groupIds.value = stores.data.map(({ id }) => id)
    return unlessRefused(stores)
  }

  async function prepare() {
    const results = await Promise.all([readSettings(), readStores()])
    const failure = results.find(({ ok }) => !ok)
    if (failure) return failure
    const { auditStatuss, storeIds } = list.defaults()
    Object.assign(list.query, { auditStatuss, storeIds })
    return alreadyDone
  }

  /** The service takes the same query for the rows and for their sums. */
  const page = (): PageRequest => ({ pageNumber: list.page, pageSize: list.size })
  const list = usePagedList({
    load: (query: AuditQuery) => loadJournal(bodyOf(query)),
    defaults: () => blankQuery(groupIds.value),
    size: 20,
    remembersSize: true,
    ready: prepare,
    figures: {
      totals: (query) => loadTotals({ ...query, ...page() }),
      methods: (query) => loadMethods({ ...query, ...page() }),
    },
  })

  /** Another computer may have set with which audits the page begins. */
  async function reset() {
    await readSettings()
    await list.reset()
  }

  const { can } = useShown(() => {
    if (isEqual(list.query.storeIds, groupIds.value)) return
    list.query.storeIds = groupIds.value
    return list.reload()
  })

  // whoever goes from one store to several, or to all, sees them at once
  const chosen = () => list.query.storeGroupIds
  const hasAllStores = computed(() => chosen().length > 1 && groupIds.value.every((id) => chosen().includes(id)))
  function scope() {
    if (hasAllStores.value) return 'all'
    return chosen().length > 1 ? 'several' : 'one'
  }
  const closedCategories = computed(() => (hasAllStores.value ? ofOneStore : []))
  watch(scope, () => {
    list.query.categories = list.query.categories.filter(([root]) => !closedCategories.value.includes(root!))
    return list.search()
  })

  const methods = useList(() => loadPayMethods(chosen()[0]!), { about: () => chosen()[0] })
  watch(
    () => methods.rows,
    (offered) => {
      const isOffered = (id: string) => !offered.length || offered.some((method) => method.id === id)
      list.query.payMethodIds = list.query.payMethodIds.filter(isOffered)
    },
  )

  /** Some may look at the last three days only. */
  const isLimited = computed(() => can('dailyfinance_nearlyThreeDate'))
  const chips = computed(() => (isLimited.value ? omit(dayChips, 'seven', 'month') : dayChips))
  const limits = computed(() =>
    isLimited.value
      ? {
          shortcuts: Object.values(chips.value),
          disabledDate: (day: Date) => day < lastDays(3)[0],
          clearable: false,
        }
      : {},
  )

  return { list, reset, can, hasAudits, closedCategories, methods, chips, limits }
}
