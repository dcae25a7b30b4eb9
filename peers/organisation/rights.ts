import type { Clerk, Role } from './records'
import type { Studio } from '../kernel/records'

export interface MenuItem {
  menuId: number
  name: string
  /** Route path of the screen. */
  url: string
  /** What the screen's permission flags begin with. */
  key?: string
  /** What a role may be allowed or denied there; with the key they make flags such as `productList_delete`. */
  actions?: string[]
  icon1?: string | null
  icon2?: string | null
}

export interface MenuGroup {
  menuId: number
  name: string
  icon1: string | null
  list: MenuItem[]
}

/** The side menu in its order. Every area brings the items of the screens that it has. */
export const menu: MenuGroup[] = [
  {
    menuId: 300,
    name: '产品套系',
    icon1: null,
    list: [
      { menuId: 301, name: '产品管理', url: '/productList', key: 'productList', actions: ['add', 'edit', 'delete'] },
      { menuId: 302, name: '套系管理', url: '/priceManage', key: 'priceManage', actions: ['add', 'edit', 'delete'] },
      { menuId: 303, name: '服务类型', url: '/serviceType', key: 'serviceType', actions: ['add', 'edit', 'delete'] },
    ],
  },
  {
    menuId: 900,
    name: '系统',
    icon1: null,
    list: [
      { menuId: 901, name: '版本更新', url: '/editionManage' },
      { menuId: 902, name: '营销账号', url: '/bindMarket' },
      { menuId: 903, name: '常用功能', url: '/oftenFunction' },
    ],
  },
]

const shortcutUrls = [
  '/clientResourceManage',
  '/billing',
  '/orderManage',
  '/takenControl',
  '/choosePhotosList',
  '/prizeFeedback',
]

/** The screens that the header offers beside the side menu. */
export const shortcuts = () => menu.flatMap(({ list }) => list).filter(({ url }) => shortcutUrls.includes(url))

const matches = (flag: string, pattern: string) => {
  const [start, end] = pattern.split('*')
  return end === undefined ? flag === pattern : flag.startsWith(start!) && flag.endsWith(end)
}

/** Every permission flag with 1 or 0 for this staff member. */
export function flagsOf({ collection }: Studio, clerk: Readonly<Clerk>): Record<string, number> {
  const { denied } = collection('roles').find(clerk.roleId) as Role
  const flags = menu
    .flatMap(({ list }) => list)
    .flatMap(({ key, actions = [] }) => actions.map((action) => `${key}_${action}`))
  // the account menu has one flag of its own
  return Object.fromEntries(
    [...flags, 'administratorlist_customSetting'].map((flag) => [
      flag,
      denied.some((pattern) => matches(flag, pattern)) ? 0 : 1,
    ]),
  )
}
