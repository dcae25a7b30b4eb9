import { reactive, ref, watch, type ComputedRef, type Ref } from 'vue'
import { useShownAgain } from '@/core/blocks'
import { whenOutdated } from '@/core/request'
import type { Showcase } from '../counterAndSite'
import { isHomeModule, type PageShape, type Trail } from '../pageContents'
import type { ShowcaseModule } from '../showcase.api'
import { stillThere } from './saving'
import type { Home } from './useHome'
import type { useLeaving } from './useLeaving'
import type { Loaded } from './useModuleSaving'

interface Options extends Pick<Loaded, 'opened' | 'menu' | 'rows'> {
  home: Home
  /** The open page as it will be. */
  edited: { trail: ComputedRef<Trail>; open: ComputedRef<ShowcaseModule | undefined>; page: ComputedRef<PageShape> }
  /** Ends with its page. */
  isSorting: Ref<boolean>
  leaveFor: ReturnType<typeof useLeaving>
}

/** Where the user is in a showcase, and the ways to its other pages. */
export function useWalk(showcase: Showcase, { opened, menu, rows, home, edited, isSorting, leaveFor }: Options) {
  /** A fixed entry of the menu that stands in the place of a page. */
  const pane = ref('')

  const atHome = (): Trail => menu.rows.filter(isHomeModule)
  /** Without a trail the home page. */
  const show = leaveFor((next: Trail, nextPane?: string) => {
    opened.value = next.length || nextPane ? next : atHome()
    pane.value = nextPane ?? ''
    isSorting.value = false
    if (!next.length && !nextPane) void home.refresh()
  })

  /** Takes in what colleagues have changed; where they have deleted what is open, the page above it shows. */
  async function refresh() {
    await menu.refresh()
    if (!opened.value.length) return home.refresh()
    const before = opened.value
    const now = await stillThere(showcase, before)
    if (opened.value === before) opened.value = now
    await rows.refresh()
  }
  useShownAgain(refresh)
  whenOutdated(refresh)
  watch(
    () => menu.rows,
    (now) => {
      const [top, ...below] = opened.value
      const found = now.find(({ moduleId }) => moduleId === top?.moduleId)
      if (found) opened.value = [found, ...below]
      else if (!pane.value) opened.value = atHome()
    },
  )

  return reactive({
    trail: edited.trail,
    /** Whose page is open. */
    module: edited.open,
    page: edited.page,
    pane,
    show,
    up: () => show(opened.value.slice(0, -1)),
  })
}
export type Walk = ReturnType<typeof useWalk>
