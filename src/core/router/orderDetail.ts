import type { Router, RouteRecordRaw } from 'vue-router'
import { sessionStore } from '../storage'

type Screen = NonNullable<RouteRecordRaw['component']>

/** Order details open as tabs of their own, with routes made when they are needed. */
export function addOrderDetailRoute(router: Router, arrangeNum: string, screen: Screen) {
  const name = `detail-${arrangeNum}`
  const route = { name, path: `/${name}`, meta: { title: `${arrangeNum}详细` } }
  if (!router.hasRoute(name)) {
    add(router, route, screen)
    sessionStore.set('localRouter', route)
  }
  return name
}

/** Makes the route of the detail that was opened last again, after a reload. */
export function restoreOrderDetailRoute(router: Router, screen: Screen) {
  const route = sessionStore.get('localRouter')
  if (route) add(router, route, screen)
}

function add(
  router: Router,
  { name, path, meta }: { name: string; path: string; meta: { title: string } },
  screen: Screen,
) {
  router.addRoute('main', {
    name,
    path,
    component: screen,
    meta: { isTab: true, title: meta.title, keepAlive: true, scrollPosition: { x: 0, y: 0 } },
  })
}
