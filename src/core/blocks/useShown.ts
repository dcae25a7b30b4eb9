import { onBeforeUnmount, onMounted, watch } from 'vue'
import { useRoute, useRouter, type LocationQuery } from 'vue-router'
import { isFollowed, noteFollowed } from '../router/followed'
import { can } from '../session'
import { useInView } from './opening'

/**
 * Runs `start` whenever the screen comes into view, and what it returned when the screen goes: to the back of the tabs
 * or for good. An awaited dialog comes and goes with the screen that opened it.
 */
export function whileShown(start: () => () => void) {
  const isInView = useInView()
  let stop: (() => void) | undefined
  function follow(isShown: boolean) {
    if (isShown) return void (stop ??= start())
    stop?.()
    stop = undefined
  }
  onMounted(() => watch(isInView, follow, { immediate: true, flush: 'sync' }))
  onBeforeUnmount(() => follow(false))
}

/** For the screens of the main frame's tabs: runs `reload` at every showing, the first included. */
export function useShown(reload?: () => unknown) {
  whileShown(() => {
    void reload?.()
    return () => {}
  })
  return { can }
}

const shown = new Set<() => unknown>()

/**
 * Runs `reload` at every showing but the first, and whenever something may have been saved without an answer: for what
 * loads by itself when it is made. Lists do so on their own.
 */
export function useShownAgain(reload: () => unknown) {
  let wasAway = false
  whileShown(() => {
    if (wasAway) void reload()
    shown.add(reload)
    return () => {
      wasAway = true
      shown.delete(reload)
    }
  })
}

/** A save got no answer: if it was done, it shows on the screen, whichever list that is. */
export function refreshShown() {
  for (const reload of [...shown]) void reload()
}

/**
 * Follows links to a kept screen: gives the query of each, once. Whoever comes back, by the tab say, finds the screen as
 * it was left, but for what `comeBack` does.
 */
export function useLink(follow: (query: LocationQuery) => unknown, comeBack?: () => unknown) {
  const router = useRouter()
  const route = useRoute()
  const { path } = route
  let isNew = true
  function read(query: LocationQuery) {
    if (route.path !== path) return // the user is on the way elsewhere
    if (!isNew && isFollowed(router)) return void comeBack?.()
    isNew = false
    noteFollowed(router)
    void follow(query)
  }
  whileShown(() => watch(() => route.query, read, { immediate: true }))
}
