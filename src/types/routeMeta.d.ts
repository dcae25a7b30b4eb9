import 'vue-router'

declare module 'vue-router' {
  interface RouteMeta {
    /** Text of the tab. */
    title?: string
    /** Shown as a tab of the main frame. */
    isTab?: boolean
    /** The screen stays alive while it is hidden. */
    keepAlive?: boolean
    scrollPosition?: { x: number; y: number }
    /** Price list: show it as it was left. */
    isKeep?: boolean
  }
}
