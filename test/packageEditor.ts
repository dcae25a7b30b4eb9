import type { Component } from 'vue'
import { openScreen } from './screen'

/** A package editor on one of its routes. */
export async function openPackageEditor(route: string, component: Component) {
  const paths = ['/productLine/addProduct', '/productLine/modificationProduct/:id']
  const { at, go } = await openScreen(
    paths.map((path) => ({ path, component })),
    { route },
  )
  return { at, go, leave: () => go('/priceManage') }
}
