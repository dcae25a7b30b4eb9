import { computed, reactive, ref, shallowReactive, shallowRef } from 'vue'
import { signedInUser } from '@/common/session'
import { useLatest, usePolling } from '@/core/blocks'
import { mapData } from '@/core/request'
import { counterShowcase } from '../counterAndSite'
import { loadEntries, moduleEntry, pageOf, type Entry, type Trail } from '../pageContents'
import { blankHome, loadCase, loadCounterModules, loadHome, type ShowcaseCase } from '../showcase.api'

/** So often the home page looks for changes while nobody is there. */
const idleTime = 60_000
/** Customers needn't know that a service is away. */
const quiet = { quiet: true }

const keyOf = (trail: Trail) => trail.at(-1)?.moduleId ?? 0
/** A case without a cover of its own shows its first picture. */
const withCover = (entry: Entry): Entry => ({ ...entry, cover: entry.cover || entry.case?.pictureUrls[0] || '' })

/**
 * A customer's way through the showcase. A page that was seen once shows at once and is loaded again behind; if that fails, it
 * stays. On the home page all of them are brought up to date, so that the next customer finds none that was hidden meanwhile.
 */
export function useVisit() {
  const { storeId } = signedInUser()
  const home = shallowRef(blankHome())
  const trail = shallowRef<Trail>([])
  const openCase = shallowRef<ShowcaseCase>()
  /** By the module whose page it is; 0 is the home page. */
  const pages = shallowReactive(new Map<number, { trail: Trail; entries: Entry[] }>())
  const hasFailed = ref(false)

  const loadMenu = async () =>
    mapData(await loadCounterModules(storeId, quiet), (modules) =>
      (modules ?? []).toSorted((one, other) => one.sort - other.sort).map(moduleEntry),
    )
  async function load(of: Trail) {
    const result = await (of.length ? loadEntries(counterShowcase, of, quiet) : loadMenu())
    if (result.ok) pages.set(keyOf(of), { trail: of, entries: result.data.map(withCover) })
    if (keyOf(of) === keyOf(trail.value)) hasFailed.value = !result.ok
    return result.ok
  }

  const isOffered = (way: Trail) =>
    way.every(({ moduleId }, depth) => pages.get(keyOf(way.slice(0, depth)))?.entries.some(({ id }) => id === moduleId))
  let newestRound = 0
  async function refreshSeen() {
    const round = ++newestRound
    for (const { trail: way } of [...pages.values()]) {
      if (!way.length || !isOffered(way)) continue
      if (!(await load(way)) || round !== newestRound) return
    }
  }
  async function refresh() {
    const [settings, isLoaded] = await Promise.all([loadHome(quiet), load([])])
    if (settings.ok) home.value = settings.data
    if (isLoaded) void refreshSeen()
  }
  // at once with every return, too
  usePolling(refresh, idleTime, () => !trail.value.length)

  function show(next: Trail) {
    trail.value = next
    hasFailed.value = false
    if (next.length) void load(next)
  }

  const latest = useLatest()
  /** At once, with what is known of it; its pictures may come with the case alone. */
  async function showCase(record: ShowcaseCase) {
    openCase.value = record
    if (record.pictureUrls.length || record.videoUrls.length) return
    const whole = await latest(loadCase(record.id, quiet))
    if (whole?.ok && openCase.value?.id === record.id) openCase.value = whole.data
  }

  return reactive({
    home,
    trail,
    page: computed(() => pageOf(counterShowcase, trail.value)),
    module: computed(() => trail.value.at(-1)),
    /** Undefined until the page has come for the first time. */
    entries: computed(() => pages.get(keyOf(trail.value))?.entries),
    hasFailed,
    openCase,

    open({ module, case: record }: Entry) {
      if (module) show([...trail.value, module])
      else if (record) void showCase(record)
    },
    up: () => trail.value.length && show(trail.value.slice(0, -1)),
    goHome: () => show([]),
    retry() {
      hasFailed.value = false
      return trail.value.length ? load(trail.value) : refresh()
    },
  })
}
