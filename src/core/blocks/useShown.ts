import { onActivated, onBeforeUnmount, onDeactivated, onMounted, ref, shallowRef } from 'vue'
import { useRoute, type RouteMeta } from 'vue-router'
import { can } from '../session'
import { localStore } from '../storage'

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
export function keepAliveScrollMixin() {
  const route = useRoute()
  const scroll = ref(0)
  const meta = shallowRef<RouteMeta>({})

  function menu() {
    scroll.value = document.documentElement.scrollTop || document.body.scrollTop
  }

  whileShown(() => {
    meta.value = route.meta
    window.addEventListener('scroll', menu)
    return () => {
      if (meta.value.scrollPosition) meta.value.scrollPosition.y = scroll.value
      window.removeEventListener('scroll', menu)
    }
  })
  return { scroll, meta, menu }
}

/**
 * For the screens of the main frame's tabs: runs `reload` at every showing, the first included, reads the user's rights
 * again and goes back to where the window was scrolled.
 */
export function useShown(reload?: () => unknown) {
  keepAliveScrollMixin()
  const rights = shallowRef(localStore.get('authPer'))
  whileShown(() => {
    rights.value = localStore.get('authPer')
    void reload?.()
    return () => {}
  })
  return { can: (flag: string) => can(flag, rights.value) }
}
