/** 1时2分5秒. */
export const durationText = (seconds: number) =>
  `${Math.floor(seconds / 3600)}时${Math.floor((seconds % 3600) / 60)}分${seconds % 60}秒`

/** 2小时15分, from minutes. */
export const hoursAndMinutes = (minutes: number) => `${Math.floor(minutes / 60)}小时${minutes % 60}分`
