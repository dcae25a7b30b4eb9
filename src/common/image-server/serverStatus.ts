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
