import { watch } from 'vue'
import { useRoute, useRouter, type RouteLocationNormalizedLoaded } from 'vue-router'
import { forgetLeftOrder } from '@/common/order-lists/handedOrder'
import { wayBack } from '@/core/router/followed'
import { storedTabs, useTabStore, type TabRecord } from '@/core/router/tabs'
import { mayCloseTabs } from '@/core/unsavedWork'
import { goTo } from '../goTo'
import { markedMenuId } from '../menu/keptMenu'
import { homeId } from '../menu/useSideMenu'

const toTab = ({ name, query, params, path, meta }: RouteLocationNormalizedLoaded): TabRecord => ({
  name: String(name),
  query,
  params,
  path,
  isTab: meta.isTab!,
  title: meta.title ?? '',
})

/** The screens opened since the frame started: one tab each, with the query of the visit that added it. */
export function useTabs() {
  const route = useRoute()
  const router = useRouter()
  const store = useTabStore()

  const open = ({ name, query, params }: TabRecord) => goTo(router, wayBack(router, { name, query, params }))

  function keep(tabs: TabRecord[]) {
    store.tabs = tabs
    storedTabs.set(tabs)
  }

  function followRoute() {
    if (!route.meta.isTab) return
    const name = String(route.name)
    if (!store.tabs.some((tab) => tab.name === name)) keep([...store.tabs, toTab(route)])
    store.current = name
  }
  watch(() => route.name, followRoute, { immediate: true })

  async function select(name: string) {
    const marked = store.current
    store.current = name
    // the order that a stage list was left with is not for the screen that comes now
    forgetLeftOrder()
    const leaves = await open(store.tabs.find((tab) => tab.name === name)!)
    if (!leaves) store.current = marked
  }

  async function close(name: string) {
    if (!(await mayCloseTabs([name]))) return
    const others = () => store.tabs.filter((tab) => tab.name !== name)
    const last = others().at(-1)
    const leaves = last ? store.current !== name || (await open(last)) : await goHome()
    if (!leaves) return
    router
      .getRoutes()
      .find((record) => record.name === name)
      ?.meta.onTabClose?.()
    store.tabs = others()
  }

  const names = () => store.tabs.map(({ name }) => name)

  async function closeOthers() {
    if (await mayCloseTabs(names().filter((name) => name !== store.current))) {
      keep(store.tabs.filter(({ name }) => name === store.current))
    }
  }

  async function closeAll() {
    if ((await mayCloseTabs(names())) && (await goHome())) keep([])
  }

  async function goHome() {
    const leaves = await goTo(router, '/home')
    if (leaves) markedMenuId.set(homeId)
    return leaves
  }

  return { store, select, close, closeOthers, closeAll }
}
