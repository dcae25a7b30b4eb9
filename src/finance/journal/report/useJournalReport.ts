import { computed, ref, watch } from 'vue'
import { anyTime, sentDays } from '@/common/reports'
import { signedInUser } from '@/common/session'
import { isStoreOfKind, isWeddingStore, loadOwnStores, type OwnStore } from '@/common/stores'
import { usePagedList, type PageRequest } from '@/core/blocks'
import { unlessRefused } from '@/core/request'
import { collectionKinds, sentKind } from '../collectionKinds'
import { loadJournal } from '../journal.api'

const blankQuery = () => ({
  refeQuery: '',
  /** Empty for all. */
  storeId: '' as number | '',
  payMethod: '',
  kind: '',
  capitalType: '',
  clerk: [] as number[],
  payee: [] as number[],
  period: anyTime(),
})
type ReportQuery = ReturnType<typeof blankQuery>

const leader = 3
const isOfCards = (kind: string) => collectionKinds.is(kind, 'earlyRecharge', 'addOnRecharge', 'cardPayment')

/** The journal of the stores that the user leads, or of the own one. */
export function useJournalReport() {
  const { storeId: ownId, clerkId } = signedInUser()
  const stores = ref<OwnStore[]>([])

  async function prepare() {
    const result = unlessRefused(await loadOwnStores(clerkId))
    if (!result.ok) return result
    stores.value = (result.data ?? []).filter(({ roleLevel }) => Number(roleLevel) <= leader)
    const first = stores.value.find(({ storeId }) => storeId === ownId) ?? stores.value[0]
    const isOneOfSeveral = stores.value.length > 1 && first?.storeId !== ownId
    list.query.storeId = isOneOfSeveral ? '' : (first?.storeId ?? ownId)
    return result
  }

  function bodyOf({ storeId, period, kind, clerk, payee, ...fields }: ReportQuery & Partial<PageRequest>) {
    const all = stores.value.length ? stores.value.map((store) => store.storeId) : [ownId]
    return {
      ...fields,
      storeIds: storeId ? [storeId] : all,
      ...sentDays(period),
      time: period.start ? [period.start, period.end] : [],
      ...sentKind(kind),
      clerkId: clerk.at(-1) ?? '',
      payeeId: payee.at(-1) ?? '',
    }
  }

  const list = usePagedList({
    load: (query: ReportQuery) => loadJournal(bodyOf(query)),
    defaults: blankQuery,
    ready: prepare,
    remembersSize: false,
  })

  /** Stores for weddings have no member cards; among several, one of another kind brings them. */
  const isWedding = computed(() => {
    const { storeId } = list.query
    const meant = stores.value.filter((store) => !storeId || store.storeId === storeId)
    return meant.length ? meant.every(isWeddingStore) : isStoreOfKind('wedding')
  })
  const kinds = computed(() => collectionKinds.options.filter(({ value }) => !isWedding.value || !isOfCards(value)))
  // at once: the new store's flows are about to be asked for
  watch(
    kinds,
    (offered) => {
      if (!offered.some(({ value }) => value === list.query.kind)) list.query.kind = ''
    },
    { flush: 'sync' },
  )

  return { list, stores, isWedding, kinds, bodyOf }
}
