import { useIntervalFn } from '@vueuse/core'
import { computed, ref, shallowRef } from 'vue'
import { fileKeyOf, type Photo } from '@/common/photos'
import type { RoundKey } from '@/common/rounds'
import { useLatest } from '@/core/blocks'
import { mapData } from '@/core/request'
import { loadSelectStatus, tellFailure } from './selection.api'
import { listView, orders, type View } from './views'

/** Is given every list before it is shown, and may put other addresses into its photos. */
export type Prepare = (photos: Photo[], view: View) => Photo[] | Promise<Photo[]>

const retryTime = 3000
const notBegun = '0'

/** The view, its order and its photos. They change together, when the list has come. */
export function useShownList(round: RoundKey, source: string, prepare: Prepare = (photos) => photos) {
  const view = shallowRef<View>({ kind: 'all' })
  /** The view that was asked for last. */
  const wanted = shallowRef(view.value)
  const shown = shallowRef<readonly Photo[]>([])
  /** Every photo and film, as last listed. */
  const all = shallowRef<readonly Photo[]>([])
  const sort = ref<number>(orders.opening)
  const wantedSort = ref(sort.value)
  const phase = ref<'starting' | 'failed' | 'ready'>('starting')
  const failure = ref('')
  /** A request got no answer: what is shown may not be what the service has. */
  const isUnsure = ref(false)
  /** How many lists have come. */
  const loads = ref(0)
  const isLoading = ref(false)

  const latest = useLatest()
  async function fetchList(asked: View, isAfresh: number) {
    const result = await listView(asked, { round, source, isAfresh, sort: wantedSort.value })
    return result.ok ? { ...result, data: await prepare(result.data, asked) } : result
  }

  /** A photo as it is by now, whatever the view narrows it to; undefined when it has gone. */
  async function find(photo: Photo) {
    const all = view.value.kind === 'deleted' ? view.value : ({ kind: 'all' } as const)
    const result = await listView(all, { round, source, isAfresh: 1, sort: sort.value })
    tellFailure(result)
    return mapData(result, (photos) => photos.find((one) => fileKeyOf(one) === fileKeyOf(photo)))
  }

  async function load(isAfresh = 1) {
    const asked = wanted.value
    // a list that was under way when a change got no answer says nothing about that change
    const endsDoubt = isUnsure.value
    const result = await latest(fetchList(asked, isAfresh))
    if (!result) return undefined
    isLoading.value = false
    if (!result.ok) {
      wanted.value = view.value
      wantedSort.value = sort.value
      return result
    }
    if (asked.kind === 'all' || asked.kind === 'videos') all.value = result.data
    shown.value = asked.kind === 'videos' ? result.data.filter(({ kind }) => kind === 'video') : result.data
    view.value = asked
    sort.value = wantedSort.value
    if (endsDoubt) isUnsure.value = false
    loads.value++
    return result
  }

  /** The first list is always that of all photos: it makes the service begin the selection. */
  async function start() {
    phase.value = 'starting'
    const status = await loadSelectStatus(round)
    const result = status.ok ? await load(String(status.data?.selectStatus) === notBegun ? 0 : 1) : status
    failure.value = result?.ok ? '' : (result?.msg ?? '')
    phase.value = result?.ok ? 'ready' : 'failed'
    return result?.ok === true
  }

  async function show(asked: View, order = wantedSort.value) {
    if (phase.value !== 'ready') return false
    wanted.value = asked
    wantedSort.value = order
    isLoading.value = true
    const result = await load()
    if (result) tellFailure(result)
    return result?.ok === true
  }

  /** In the background. Without an answer it tries again until one comes. */
  async function refresh() {
    if (phase.value !== 'ready') return
    const result = await load()
    if (result?.ok !== false) return
    if (result.why === 'failed') isUnsure.value = true
    else if (!isUnsure.value) tellFailure(result)
  }

  let retry: Promise<void> | undefined
  /** One try at a time. */
  const makeSure = () => (retry ??= refresh().finally(() => (retry = undefined)))
  useIntervalFn(() => isUnsure.value && !isLoading.value && void makeSure(), retryTime)

  return {
    view: computed(() => view.value),
    wanted: computed(() => wanted.value),
    sort: computed(() => sort.value),
    wantedSort: computed(() => wantedSort.value),
    shown,
    all,
    phase,
    failure,
    isUnsure,
    isLoading,
    loads,
    start,
    show,
    refresh,
    find,
    makeSure,
  }
}
