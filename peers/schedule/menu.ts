import { route } from '../kernel/endpoint'
import type { Page } from '../organisation/menu-entries/declaration'

export const scheduleMenu: Page[] = [
  { directory: '摄控', name: '摄控本', url: '/takenControl', roles: ['前台', '门市', '选片师'], isShortcut: true },
  { directory: '摄控', name: '摄控日表', url: '/dayTables', roles: ['前台', '门市', '选片师'] },
]

/** For endpoints that only the boards call. */
export const onBoards = scheduleMenu.map(({ url }) => url!)

/** For the photo control, which other lists offer too. */
export const arrangers = [
  ...onBoards,
  'processBoard_arrangeWork',
  'choosePhotosList_saveOrderArrange',
  'exquisiteRepair_arrangeWork',
  'design_arrangeWork',
  'digitalDesign_arrange_work',
]

export const boardRoute = <Body>(path: string, handler: Parameters<typeof route<Body>>[3]) =>
  route<Body>('post', `sorvane/photoControl/${path}`, onBoards, handler)
