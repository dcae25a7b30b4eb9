import { postRights } from '../common/organisation/posts'
import type { Page } from '../common/page'

const upkeep = { save: '新增', edit: '修改', delete: '删除' }

export const organisationMenu: Page[] = [
  {
    directory: '组织',
    name: '员工管理',
    url: '/administratorlist',
    roles: [],
    buttons: { ...upkeep, save: '添加新成员', auth: '角色权限', customSetting: '门店自定义设置' },
  },
  { directory: '组织', name: '角色管理', url: '/role', roles: [], buttons: { ...upkeep, share: '角色共享' } },
  { directory: '组织', name: '部门管理', url: '/dept', roles: [], buttons: upkeep },
  {
    directory: '组织',
    name: '用户组',
    url: '/usergroup',
    roles: [],
    buttons: { edit: '修改', delete: '删除', members: '配置组内用户' },
  },
  { directory: '组织', name: '员工评价', url: '/storeStaff', roles: [], buttons: upkeep },
  { directory: '组织', name: '集团员工', url: '/groupStaffList', roles: [], buttons: upkeep },
  { directory: '组织', name: '岗位', roles: 'everybody', rights: postRights },

  {
    directory: '门店',
    name: '门店信息',
    url: '/ownStore',
    roles: [],
    buttons: { save: '添加门店', edit: '修改', devices: '门店设备信息' },
  },
  { directory: '门店', name: '门店简介', url: '/storeIntroduction', roles: [], buttons: { edit: '编辑' } },
  {
    directory: '门店',
    name: '集团门店',
    url: '/storeData',
    roles: ['财务'],
    buttons: { edit: { name: '修改', roles: [] } },
  },
  { directory: '门店', name: '业务共享', url: '/moduleShare', roles: [], buttons: { edit: '共享' } },

  { directory: '平台运营', name: '菜单管理', url: '/menuManage', roles: 'operator' },
]
