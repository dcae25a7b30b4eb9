import type { Page } from '../../common/page'

export const boardMenu: Page = {
  directory: '流程',
  name: '流程管控',
  url: '/processBoard',
  sort: 70,
  roles: ['前台', '门市', '取件员'],
  buttons: {
    arrangeWork: { name: '安排工作', roles: ['前台', '门市'] },
    export: '导出列表',
    settings: { name: '流程设置', roles: [] },
  },
}

export const processBoardPage = '/processBoard'
export const processKeepers = 'processBoard_settings'
