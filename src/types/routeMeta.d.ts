import type { Component } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'

declare module 'vue-router' {
  interface RouteMeta {
    /** Of the main frame: what it keeps beside every screen. */
    companions?: Component[]
    /** Text of the tab. */
    title?: string
    /** Shown as a tab of the main frame. */
    isTab?: boolean
    /** The screen stays alive while it is hidden. */
    keepAlive?: boolean
    /** How far the window was scrolled when the screen was left. */
    scrollPosition?: { x: number; y: number }
    /** Set by a route's `beforeEnter`: at this visit a screen that is kept alive begins anew. */
    startsAfresh?: boolean
    /** A page to read and look around in, which a wide window doesn't stretch. */
    isNarrow?: boolean
    /** The frame lays the export records over this screen. */
    showsExports?: boolean
    /** The address of a screen that serves in this one's place, if any does: it may depend on the store. */
    replacedBy?: (to: Pick<RouteLocationNormalized, 'path' | 'fullPath'>) => string | undefined
    /** Removes what the screen keeps only while its tab is open; it then begins anew. */
    onTabClose?: () => void
  }
}
