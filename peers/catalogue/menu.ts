import { orderPages } from '../common/callers'
import type { Page } from '../common/page'

const buttons: Page['buttons'] = {
  add: '添加',
  edit: '编辑',
  delete: { name: '删除', roles: ['财务'] },
}
const roles: Page['roles'] = ['前台', '门市', '选片师', '网销', '财务']

export const catalogueMenu: Page[] = [
  { directory: '产品套系', name: '产品管理', url: '/productList', roles, buttons },
  { directory: '产品套系', name: '套系管理', url: '/priceManage', roles, buttons },
  { directory: '产品套系', name: '服务类型', url: '/serviceType', roles, buttons },
]

/** Whoever sells, makes or hands over products chooses from the catalogue. */
export const catalogueReaders = [...catalogueMenu.map(({ url }) => url!), ...orderPages]

/** Whoever edits packages also keeps what their editor chooses from: spots and package types. */
export const packageWriters = ['priceManage_add', 'priceManage_edit']
export const catalogueWriters = ['productList_add', 'productList_edit', ...packageWriters]
