import { onActivated, onBeforeUnmount, onDeactivated, onMounted, shallowRef, watch } from 'vue'
import { useRoute, type LocationQuery } from 'vue-router'
import { can, storedRights } from '../session'

/**
 * Runs `start` whenever the screen comes into view, and what it returned when the screen goes: to the back of the tabs
 * or for good.
 */
export function whileShown(start: () => () => void) {
  let stop: (() => void) | undefined
  const show = () => {
    stop ??= start()
  }
  const hide = () => {
    stop?.()
    stop = undefined
  }
  onMounted(show)
  onActivated(show)
  onDeactivated(hide)
  onBeforeUnmount(hide)
}

/** Keeps how far the window was scrolled on a screen in its route, where the router finds it at the next visit. */
function keepScrollPosition() {
  const route = useRoute()
  let scrolled = 0
  const note = () => (scrolled = document.documentElement.scrollTop || document.body.scrollTop)
  whileShown(() => {
    const { scrollPosition } = route.meta
    window.addEventListener('scroll', note)
    return () => {
      if (scrollPosition) scrollPosition.y = scrolled
      window.removeEventListener('scroll', note)
    }
  })
}

/**
 * For the screens of the main frame's tabs: runs `reload` at every showing, the first included, reads the user's rights
 * again and goes back to where the window was scrolled.
 */
export function useShown(reload?: () => unknown) {
  keepScrollPosition()
  const rights = shallowRef(storedRights.get())
  whileShown(() => {
    rights.value = storedRights.get()
    void reload?.()
    return () => {}
  })
  return { can: (flag: string) => can(flag, rights.value) }
}

/** Runs `reload` at every showing but the first: for what loads by itself when it is made. */
export function useShownAgain(reload: () => unknown) {
  let wasAway = false
  whileShown(() => {
    if (wasAway) void reload()
    return () => (wasAway = true)
  })
}

/** Follows links to a kept screen: gives their query at every showing, and whenever it changes while the screen is shown. */
export function useLink(follow: (query: LocationQuery) => unknown) {
  const route = useRoute()
  const { path } = route
  const read = (query: LocationQuery) => {
    if (route.path === path) void follow(query) // else the user is on the way elsewhere
  }
  whileShown(() => watch(() => route.query, read, { immediate: true }))
}
