import type { LocationQuery, Router, RouteRecordRaw } from 'vue-router'
import { sessionValue } from '@/core/storage'

type Screen = NonNullable<RouteRecordRaw['component']>

interface DetailRoute {
  name: string
  path: string
  meta: { title: string }
}

/** The order-detail tab opened last; its route is made again after a reload. */
export const lastDetailRoute = sessionValue<DetailRoute>('localRouter')

/** The order forms open at once; `value` is the part of the tab's name after its first "-". */
export const openOrderForms = sessionValue<{ key: string; value: string; query: LocationQuery }[]>('billArr')

/** Order details open as tabs of their own, with routes made when they are needed. Returns the route's name. */
export function addOrderDetailRoute(router: Router, arrangeNum: string, screen: Screen) {
  const name = `detail-${arrangeNum}`
  // a path is compared with the address, where a colon would begin a parameter and no letter beyond ASCII stands as it is
  const route = { name, path: `/detail-${encodeURIComponent(arrangeNum)}`, meta: { title: `${arrangeNum}详细` } }
  if (!router.hasRoute(name)) {
    add(router, route, screen)
    lastDetailRoute.set(route)
  }
  return name
}

/** Makes the route of the detail that was opened last again, after a reload. */
export function restoreOrderDetailRoute(router: Router, screen: Screen) {
  const route = lastDetailRoute.get()
  if (route) add(router, route, screen)
}

function add(router: Router, { name, path, meta: { title } }: DetailRoute, screen: Screen) {
  router.addRoute('main', {
    name,
    path,
    component: screen,
    meta: { isTab: true, title, keepAlive: true, onTabClose: () => forgetForm(name) },
  })
}

function forgetForm(tab: string) {
  const own = tab.slice(tab.indexOf('-') + 1)
  const others = openOrderForms.get()?.filter(({ value }) => value !== own)
  if (others) openOrderForms.set(others)
}
