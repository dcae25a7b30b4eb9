import { flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { h, KeepAlive, type Component } from 'vue'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'

/** Screens under their paths, kept alive as in the main frame; the first one is shown. */
export async function showScreens(screens: Record<string, Component>) {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: Object.entries(screens).map(([path, component]) => ({
      path,
      component,
      meta: { scrollPosition: { x: 0, y: 0 } },
    })),
  })
  await router.push(Object.keys(screens)[0]!)
  const frame = () =>
    h(RouterView, null, { default: (view: { Component: Component }) => h(KeepAlive, () => h(view.Component)) })
  const page = mount(frame, { global: { plugins: [createPinia(), router] }, attachTo: document.body })
  await flushPromises()
  return {
    page,
    router,
    async go(path: string) {
      await router.push(path)
      await flushPromises()
    },
  }
}
