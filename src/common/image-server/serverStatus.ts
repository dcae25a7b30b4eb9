import { tell } from '@/core/feedback'
import { clockTimes } from '@/core/helpers/dates'
import type { ServerStatus } from './imageServer.api'

const least = { threadNum: 8, totalMemory: 16, totalSpace: 2000, freeMemory: 8, freeSpace: 100 }

export const fallsShort = (status: ServerStatus, figure: keyof ServerStatus) =>
  figure in least && Number(status[figure]) < least[figure as keyof typeof least]

/** What is wrong with the server's computer, if anything. */
export function verdictOn(status: ServerStatus) {
  const lacks = (...figures: (keyof typeof least)[]) => figures.some((figure) => fallsShort(status, figure))
  if (lacks('threadNum', 'totalSpace', 'totalMemory')) return '服务器配置不达标，请升级服务器配置，系统运行更顺畅！'
  return lacks('freeMemory', 'freeSpace') ? '服务器配置达标，但由于其他办公操作，剩余空间不足哦！' : ''
}

export const isUpgradeForced = ({ needUpgrade, isForce }: ServerStatus) => needUpgrade !== 0 && isForce === 1

export const needsAttention = (status: ServerStatus) => verdictOn(status) !== '' || status.needUpgrade === 1

/** Otherwise customer service installs the new program. */
export const mayUpgradeItself = ({ needUpgrade, upgradeStatus }: ServerStatus) =>
  needUpgrade === 1 && upgradeStatus === 1

/** The half hours from `now` until 22:00, at which an upgrade can be planned. */
export const upgradeTimes = (now: Date) =>
  clockTimes(Math.ceil((now.getHours() * 60 + now.getMinutes()) / 30) * 30, 22 * 60, 30)

/**
 * False, and the user is told, where the browser lacks what work on the image server needs: databases and locks, which
 * pages from unsafe addresses don't get. Whether it reaches the server, the server's check tells.
 */
export function browserFits() {
  const fits = 'locks' in navigator && 'indexedDB' in globalThis
  if (!fits) void tell('您的浏览器不兼容，请联系客服', { title: '警告', type: 'warning' })
  return fits
}
