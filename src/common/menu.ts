import { localValue } from '@/core/storage'
import { screenPath } from './links'

/** The side menu as the store service sends it. */
export interface MenuGroup {
  menuId: number
  name: string
  /** Address of a picture. */
  icon1?: string | null
  list: MenuItem[]
}

export interface MenuItem {
  menuId: number
  name: string
  /** Route path of the screen. */
  url: string
  /** Address of the picture shown while the item isn't marked. */
  icon1?: string | null
  /** Address of the picture shown while it is. */
  icon2?: string | null
}

/** The side menu as it came last. */
export const lastMenu = localValue<MenuGroup[]>('menuErpList')

/**
 * Whether the user's menu holds a page: a link from another area is offered only then. Nobody is kept from what a menu
 * that hasn't come yet may hold.
 */
export function isInMenu(path: string) {
  const groups = lastMenu.get()
  return !groups || groups.some(({ list }) => list.some(({ url }) => screenPath(url) === path))
}
