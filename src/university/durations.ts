/** 1时2分5秒. */
export const durationText = (seconds: number) =>
  `${Math.floor(seconds / 3600)}时${Math.floor((seconds % 3600) / 60)}分${seconds % 60}秒`
