import { computed, ref, shallowRef, watch } from 'vue'
import { useLatest } from '@/core/blocks'
import { entryTypes, isSame, loadGroup, searchOrganisation, type OrganisationEntry } from './organisation.api'

/** The stores of the user's group, below which the tree begins, and what a search finds in all of them. */
export function useOrganisationEntries() {
  const stores = shallowRef<OrganisationEntry[]>([])
  const storesState = ref<'loading' | 'failed' | 'shown'>('loading')
  async function loadStores() {
    storesState.value = 'loading'
    const entries = await loadGroup()
    stores.value = entries ?? []
    storesState.value = entries ? 'shown' : 'failed'
  }
  void loadStores()
  const storeName = (storeId: number) => stores.value.find(({ id }) => isSame(id, storeId))?.name

  const keyword = ref('')
  /** Null where the search failed. */
  const found = shallowRef<OrganisationEntry[] | null>([])
  const searching = ref(false)
  const latest = useLatest()
  let search: ReturnType<typeof searchOrganisation>
  async function look() {
    searching.value = true
    search = searchOrganisation(keyword.value)
    const entries = await latest(search)
    if (entries === undefined) return
    found.value = entries
    searching.value = false
  }
  watch(keyword, (text, before) => {
    if (!before) found.value = []
    if (text) void look()
  })
  const clerksIn = (entries: OrganisationEntry[] | null) => entries?.filter(({ type }) => type === entryTypes.clerk)
  const clerks = computed(() => clerksIn(found.value))
  /** The staff whom the present keyword finds, also when another one is searched for by then. What failed is tried again. */
  async function whenFound() {
    if (keyword.value && !found.value && !searching.value) void look()
    return clerksIn(await search)
  }

  return { stores, storesState, loadStores, storeName, keyword, found, clerks, searching, look, whenFound }
}
