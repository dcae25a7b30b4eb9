import type { Router } from 'vue-router'
import { localText } from '../storage'

export const lastBuildStamp = localText('sorvaneRidoZidVersion')

/** Runs before every navigation, its own replacements included. */
export function installRouteGuard(router: Router) {
  router.beforeEach((to) => {
    loadBuildStamp()
    const isKnown = to.name !== undefined && to.name !== null && router.hasRoute(to.name)
    return to.meta.replacedBy?.(to) ?? (isKnown ? true : '/')
  })
}

/** Whether this release has the screen behind a path of the menu: an unknown one leads home without a word. */
export const hasScreen = (router: Router, path: string) => router.getRoutes().some((route) => route.path === path)

declare global {
  interface Window {
    getSorvaneRidoZidVersion: (stamp: string) => void
    sorvaneRidoZidVersion?: string
  }
}

/** The build stamp, a small script beside the page, calls this with the time of the deployed build. */
window.getSorvaneRidoZidVersion = (stamp) => {
  const seen = [lastBuildStamp.get(), window.sorvaneRidoZidVersion]
  if (seen.some((version) => version && version !== stamp)) location.reload()
  lastBuildStamp.set(stamp)
  window.sorvaneRidoZidVersion = stamp
}

function loadBuildStamp() {
  const script = document.createElement('script')
  script.src = new URL(`version.js?v=${Date.now()}`, document.baseURI).href
  script.onload = script.onerror = () => script.remove()
  const first = document.querySelector('script')
  if (first) first.before(script)
  else document.head.append(script)
}
