import { flushPromises, mount } from '@vue/test-utils'
import type { Component } from 'vue'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { guardRoutes } from '@/core/unsavedWork'

/** A package editor on one of its routes, with the list that it goes back to. */
export async function openPackageEditor(path: string, component: Component) {
  const children = [
    { path: 'productLine/addProduct', component },
    { path: 'productLine/modificationProduct/:id', component },
    { path: 'priceManage', component: { render: () => null } },
  ]
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ name: 'main', path: '/', component: RouterView, children }],
  })
  guardRoutes(router)
  await router.push(path)
  mount(RouterView, { global: { plugins: [router] } })
  return {
    at: () => router.currentRoute.value.path,
    async leave() {
      await router.push('/priceManage')
      await flushPromises()
    },
  }
}
