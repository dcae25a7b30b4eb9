import { computed, defineComponent, reactive, watch, type Component } from 'vue'
import { useRoute } from 'vue-router'
import { useTabStore } from '@/core/router/tabs'
import { showScreen } from './showScreen'

const holderName = (routeName: string) => `screen-${routeName}`

/** For `<keep-alive>`, which knows what it keeps by the component's name only, while several tabs may share one. */
export function useKeptScreens() {
  const route = useRoute()
  const store = useTabStore()

  const holders = new Map<string, Component>()
  /** A component named after the route that shows the `screen` given to it. */
  function holderOf(name: string) {
    if (!holders.has(name)) {
      holders.set(name, defineComponent(showScreen, { name: holderName(name), props: ['screen'] }))
    }
    return holders.get(name)
  }

  const open = computed(() => store.tabs.map(({ name }) => name))
  const everOpen = reactive(new Set<string>())
  watch(open, (names) => names.forEach((name) => everOpen.add(name)), { immediate: true })
  const closed = computed(() =>
    [...everOpen].filter((name) => name !== route.name && !open.value.includes(name)).map(holderName),
  )

  return { holderOf, closed }
}
