import type { Page } from '../common/page'
import { resets } from '../stages/menu'

export const selectionMenu: Page[] = [
  {
    directory: '流程',
    name: '选片',
    url: '/choosePhotosList',
    sort: 30,
    roles: ['前台', '门市', '选片师'],
    isShortcut: true,
    buttons: {
      select_pic: '开始选片',
      // whoever has it can't select on a computer without a cache folder
      cacheBeforeSelect: { name: '选片前缓存', roles: ['选片师'], only: true },
      folderTemplate_edit: { name: '编辑文件夹模板', roles: ['选片师'] },
      print: '打印',
      xdwk: '先睹为快',
      rephotograph: '重拍',
      saveOrderArrange: '安排工作',
      ...resets,
    },
  },
]

export const selectionPage = '/choosePhotosList'
