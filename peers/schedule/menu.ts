import { boardCallers } from '../common/callers'
import type { Page } from '../common/page'
import { route } from '../kernel/endpoint'

export const scheduleMenu: Page[] = [
  { directory: '摄控', name: '摄控本', url: '/takenControl', roles: ['前台', '门市', '选片师'], isShortcut: true },
  { directory: '摄控', name: '摄控日表', url: '/dayTables', roles: ['前台', '门市', '选片师'] },
]

export const boardRoute = <Body>(path: string, handler: Parameters<typeof route<Body>>[3]) =>
  route<Body>('post', `sorvane/photoControl/${path}`, boardCallers(path), handler)
