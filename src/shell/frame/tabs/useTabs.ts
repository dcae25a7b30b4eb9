import { watch } from 'vue'
import { useRoute, useRouter, type RouteLocationNormalizedLoaded } from 'vue-router'
import { localStore, sessionStore } from '@/core/storage'
import { useAppStore, type TabRecord } from '@/core/store'
import { goTo } from '../goTo'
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
  const store = useAppStore()

  const open = ({ name, query, params }: TabRecord) => goTo(router, { name, query, params })

  function keep(tabs: TabRecord[]) {
    store.updateMainTabs(tabs)
    localStore.set('updateMainTabs', tabs)
  }

  function routeHandle() {
    if (!route.meta.isTab) return
    const name = String(route.name)
    if (!store.mainTabs.some((tab) => tab.name === name)) keep([...store.mainTabs, toTab(route)])
    store.updateTabsName(name)
  }
  watch(() => route.name, routeHandle, { immediate: true })

  async function selectedTabHandle(name: string) {
    const marked = store.elTabsName
    store.updateTabsName(name)
    // the order that a stage list was left with is not for the screen that comes now
    sessionStore.remove('activeOrderId', 'isServe', 'orderId')
    const leaves = await open(store.mainTabs.find((tab) => tab.name === name)!)
    if (!leaves) store.updateTabsName(marked)
  }

  async function removeTabHandle(name: string) {
    const others = () => store.mainTabs.filter((tab) => tab.name !== name)
    const last = others().at(-1)
    const leaves = last ? store.elTabsName !== name || (await open(last)) : await goHome()
    if (!leaves) return
    forgetTab(name)
    store.updateMainTabs(others())
  }

  function tabsCloseOtherHandle() {
    keep(store.mainTabs.filter(({ name }) => name === store.elTabsName))
  }

  async function tabsCloseAllHandle() {
    if (await goHome()) keep([])
  }

  async function goHome() {
    const leaves = await goTo(router, '/home')
    if (leaves) localStore.set('codeZ', homeId)
    return leaves
  }

  return { store, selectedTabHandle, removeTabHandle, tabsCloseOtherHandle, tabsCloseAllHandle }
}

/** What a screen keeps only while its tab is open. */
function forgetTab(name: string) {
  const orderForm = name.slice(name.indexOf('-') + 1)
  const orderForms = sessionStore.get('billArr')?.filter(({ value }) => value !== orderForm)
  if (orderForms) sessionStore.set('billArr', orderForms)
  if (name === 'takenControl') {
    localStore.remove('findDetailStatus', 'yearTimes', 'monthTimes', 'dayTimes', 'valueDate')
  }
}
