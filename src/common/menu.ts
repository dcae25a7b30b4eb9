/** The side menu as the store service sends it. */
export interface MenuGroup {
  menuId: number
  name: string
  /** Address of a picture. */
  icon1: string | null
  list: MenuItem[]
}

export interface MenuItem {
  menuId: number
  name: string
  /** Route path of the screen. */
  url: string
  /** Address of the picture shown while the item isn't marked. */
  icon1: string | null
  /** Address of the picture shown while it is. */
  icon2: string | null
}
