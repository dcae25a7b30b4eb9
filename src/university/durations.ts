/** 1时2分5秒. */
export const durationText = (seconds: number) =>
  `${Math.floor(seconds / 3600)}时${Math.floor((seconds % 3600) / 60)}分${seconds % 60}秒`

/** 2小时15分, from minutes. */
export const hoursAndMinutes = (minutes: number) => `${Math.floor(minutes / 60)}小时${minutes % 60}分`

/** How long somebody has studied: 45秒, 1分, 2分0秒, 60分0秒, 1小时1分1秒. */
export function studiedTime(seconds: number) {
  if (seconds < 60) return `${seconds}秒`
  if (seconds === 60) return '1分'
  const minutes = Math.floor(seconds / 60)
  const hours = minutes > 60 ? Math.floor(minutes / 60) : 0
  return `${hours ? `${hours}小时` : ''}${minutes - hours * 60}分${seconds % 60}秒`
}
