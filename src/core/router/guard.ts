import type { RouteLocationNormalized, Router } from 'vue-router'
import { storeKinds, userInfo } from '../session'
import { localStore } from '../storage'

const packageEditors = new Set([
  'productLinemodificationProduct',
  'productLineaddProduct',
  'productLineaddProductWedding',
  'productLinemodificationProductWedding',
])

/** Runs before every navigation, its own replacements included. */
export function installRouteGuard(router: Router) {
  router.beforeEach((to, from) => {
    loadBuildStamp()
    // the price list keeps its state, unless the user comes from a package editor
    if (to.name === 'priceManage') to.meta.isKeep = !packageEditors.has(String(from.name))
    const isKnown = to.name !== undefined && to.name !== null && router.hasRoute(to.name)
    return replacementOf(to) ?? (isKnown ? true : '/home')
  })
}

/** Whether this release has the screen behind a path of the menu: an unknown one leads home without a word. */
export function hasScreen(router: Router, path: string) {
  const shown = replacementOf({ path, fullPath: path }) ?? path
  return router.getRoutes().some((route) => route.path === shown)
}

/** Wedding variants of some screens are served by the plain ones, depending on the kind of store. */
function replacementOf({ path, fullPath }: Pick<RouteLocationNormalized, 'path' | 'fullPath'>) {
  const storeType = userInfo()?.storeType
  if (storeType === storeKinds.wedding && path === '/billingWedding') return '/billing'
  if (storeType === storeKinds.wedding && path === '/orderDetailsWedding') {
    return fullPath.replace('orderDetailsWedding', 'orderDetails')
  }
  if (path === '/productLine/addProductWedding') return '/productLine/addProduct'
  const hasPlainEditor = storeType === storeKinds.child || storeType === storeKinds.wedding
  if (hasPlainEditor && path.includes('/productLine/modificationProductWedding/')) {
    return path.replace('modificationProductWedding', 'modificationProduct')
  }
  return undefined
}

declare global {
  interface Window {
    getSorvaneRidoZidVersion: (stamp: string) => void
    sorvaneRidoZidVersion?: string
  }
}

/** The build stamp, a small script beside the page, calls this with the time of the deployed build. */
window.getSorvaneRidoZidVersion = (stamp) => {
  const seen = [localStore.get('sorvaneRidoZidVersion'), window.sorvaneRidoZidVersion]
  if (seen.some((version) => version && version !== stamp)) location.reload()
  localStore.set('sorvaneRidoZidVersion', stamp)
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
