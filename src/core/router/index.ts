import type { Component } from 'vue'
import { createRouter, createWebHashHistory, type Router, type RouteRecordRaw } from 'vue-router'
import { closeQuestions } from '../feedback'
import { guardRoutes, mayLeaveWork, reloadAsAgreed } from '../unsavedWork'
import { backClosesDialog } from './backClosesDialog'
import { installChunkErrorRecovery } from './chunkErrors'
import { installRouteGuard } from './guard'

export { lastRecovery } from './chunkErrors'
export { hasScreen } from './guard'

export interface Routes {
  /** Screens of the main frame. */
  screens: RouteRecordRaw[]
  /** Pages that fill a window. */
  pages: RouteRecordRaw[]
  frame: RouteRecordRaw['component']
  /** What the frame keeps beside every screen, loaded once the window has nothing else to do. */
  companions?: Component[]
  /** Asked before the frame's code is loaded. */
  beforeFrame?: RouteRecordRaw['beforeEnter']
  /** Where the frame opens, and where an unknown address leads. */
  home: string
  /** Adds again the routes that were made while the page ran, before it was reloaded. */
  restore?: (router: Router) => void
}

export function createAppRouter({ screens, pages, frame, companions, beforeFrame, home, restore }: Routes): Router {
  const notePlace = backClosesDialog()
  const router = createRouter({
    history: createWebHashHistory(),
    routes: [
      {
        name: 'main',
        path: '/',
        component: frame!,
        beforeEnter: beforeFrame,
        redirect: home,
        children: screens,
        meta: { companions },
      },
      ...pages,
    ],
    scrollBehavior: (to) => {
      const { x, y } = to.meta.scrollPosition ?? { x: 0, y: 0 }
      return { left: x, top: y }
    },
  })
  restore?.(router)

  // A refused or failed navigation is no error of the screen that asked for it; the error handlers below see it.
  const push = router.push
  router.push = (to) => push(to).catch((failure) => failure)

  installRouteGuard(router)
  guardRoutes(router)
  installChunkErrorRecovery(router)
  router.afterEach(notePlace)
  router.afterEach((to, from, failure) => {
    if (!failure && to.path !== from.path) closeQuestions()
  })
  window.addEventListener('keydown', (event) => {
    if (event.key !== 'F5') return
    event.preventDefault()
    void mayLeaveWork().then((may) => may && reloadAsAgreed())
  })
  return router
}
