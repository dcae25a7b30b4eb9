import { mount, type VueWrapper } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { onTestFinished } from 'vitest'
import { defineComponent, shallowRef, type Component, type ComponentInstance } from 'vue'
import { createMemoryHistory, createRouter, RouterView, type RouteLocationRaw, type RouteRecordRaw } from 'vue-router'
import { signatureOf } from '@/core/request/body'
import { guardRoutes } from '@/core/unsavedWork'
import ContentView from '@/shell/frame/ContentView.vue'
import { settled } from './settled'
import { studioOfTest, type StudioOptions } from './studio'

export { openStudio, type Role, type Studio } from './studio'

interface ScreenOptions extends StudioOptions {
  /** The address at which it opens, with its query. */
  route?: string
  /** For a dialog or a field: its props and listeners. */
  props?: Record<string, unknown>
}

const Blank = { render: () => null }

/**
 * Shows a component, or the screen at `route` of an area's routes, as the main frame does, and waits for what it loads.
 * The screen works on the studio that the test has opened, or on a new one. Every other address shows an empty screen. All ends
 * with the test.
 */
export async function openScreen<Screen extends Component>(
  screen: Screen | RouteRecordRaw[],
  { route, props, ...options }: ScreenOptions = {},
) {
  const studio = studioOfTest(options)
  await signatureOf('') // the first signature takes a while that no request accounts for
  const given = shallowRef(props)
  const screens: RouteRecordRaw[] = Array.isArray(screen)
    ? screen
    : [
        {
          name: 'screen',
          path: route?.split('?')[0] ?? '/screen',
          component: screen,
          props: () => given.value ?? {},
          meta: { keepAlive: true },
        },
      ]
  const router = routerOf(screens)
  await router.push(route ?? screens[0]!.path)

  const frame = mount(RouterView, { global: { plugins: [createPinia(), router] }, attachTo: document.body })
  let isOpen = true
  function close() {
    if (isOpen) frame.unmount()
    isOpen = false
  }
  onTestFinished(close)
  await settled()

  return {
    ...studio,
    /** The component: `page.emitted('saved')`, `page.vm.open(row)`. Of routes, the frame around them. */
    page: (Array.isArray(screen) ? frame : frame.findComponent(screen as Component)) as unknown as VueWrapper<
      ComponentInstance<Screen>
    >,
    router,
    /** The address that is shown. */
    at: () => router.currentRoute.value.fullPath,
    /** To another tab, say, and back. */
    async go(to: RouteLocationRaw) {
      await router.push(to)
      await settled()
    },
    async setProps(changed: Record<string, unknown>) {
      given.value = { ...given.value, ...changed }
      await settled()
    },
    /** As when the window is closed. */
    close,
  }
}

/** A screen's state without its view: `const { state, sent } = await openState(useProductList)`. */
export async function openState<State>(use: () => State, options?: ScreenOptions) {
  let state!: State
  const Stateful = defineComponent(() => {
    state = use()
    return Blank.render
  })
  return { ...(await openScreen(Stateful, options)), state }
}

function routerOf(screens: RouteRecordRaw[]) {
  const children = [...screens, { path: '/:elsewhere(.*)', component: Blank }]
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ name: 'main', path: '/', component: ContentView, children }],
  })
  guardRoutes(router)
  // a screen of another area, asked for by its name
  const push = router.push
  router.push = (to) => {
    const name = typeof to === 'object' && 'name' in to ? to.name : undefined
    if (name && !router.hasRoute(name)) router.addRoute('main', { name, path: `/${String(name)}`, component: Blank })
    return push(to)
  }
  return router
}
