import type { RoleName } from './organisation/defaultRoles'

/** The directories of the side menu in their order. One without pages isn't shown. */
export const directories = [
  '客资',
  '订单',
  '摄控',
  '流程',
  '财务',
  '产品套系',
  '营销',
  '短信',
  '网店',
  '素材',
  '商学院',
  '薪资',
  '报表',
  '组织',
  '门店',
  '平台运营',
  '系统',
] as const

/** Which default roles have a right from the start, beside 店长 and the operator; `[]` leaves it to those. */
export type Holders = RoleName[] | 'everybody'

/** A button's name where all who have its page have it too, or more. */
export type Button =
  | string
  | {
      name: string
      roles: Holders
      /** Not even 店长 has it unless named: for a post, or a flag that takes something away. */
      only?: true
    }

/** How an area declares a screen; the entries of the permission tree are made from it. */
export interface Page {
  directory: (typeof directories)[number]
  name: string
  /** Route path. A screen without one has rights, but no item in the side menu. */
  url?: string
  /** The route's name, with which the screen's flags begin; by default the path without its slash. */
  key?: string
  /** Only where something counts on the number. */
  id?: number
  /** The page's place in the directory; by default behind those declared earlier. */
  sort?: number
  /** "operator": no store is offered it. */
  roles: Holders | 'operator'
  /** By action: `delete` on the page `productList` makes the flag `productList_delete`. */
  buttons?: Record<string, Button>
  /** Rights that are no flags but are asked for by their `perms`: posts, rights over customers. */
  rights?: Record<string, Button>
  /** The header offers it too. */
  isShortcut?: true
}
