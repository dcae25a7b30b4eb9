import { computed, defineComponent, reactive, watch, type Component } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { useTabStore } from '@/core/router/tabs'
import { isTabChanged } from '@/core/unsavedWork'
import { showScreen } from './showScreen'

const holderName = (routeName: string) => `screen-${routeName}`

/** For `<keep-alive>`, which knows what it keeps by the component's name only, while several tabs may share one. */
export function useKeptScreens() {
  const route = useRoute()
  const router = useRouter()
  const store = useTabStore()
  const holders = new Map<string, Component>()

  /** A component named after the route that shows the `screen` given to it. */
  function holderOf(name: string) {
    if (!holders.has(name)) {
      holders.set(name, defineComponent(showScreen, { name: holderName(name), props: ['screen'] }))
    }
    return holders.get(name)
  }

  /**
   * Most screens outlast their tab and come back as they were left. Not those that keep something only while it is open,
   * nor changes that the user has given up with it.
   */
  const endsWithTab = (name: string) =>
    isTabChanged(name) || router.getRoutes().some((record) => record.name === name && record.meta.onTabClose)

  const ended = reactive(new Set<string>())
  const open = computed(() => store.tabs.map(({ name }) => name))
  watch(open, (names, before) => {
    for (const name of names) ended.delete(name)
    for (const name of before) if (!names.includes(name) && endsWithTab(name)) ended.add(name)
  })
  const dropped = computed(() => [...ended].filter((name) => name !== route.name).map(holderName))

  return { holderOf, dropped }
}
