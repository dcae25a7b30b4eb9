const units = [
  { name: 'KB', decimals: 0 },
  { name: 'MB', decimals: 1 },
  { name: 'GB', decimals: 2 },
  { name: 'TB', decimals: 3 },
]

/** A file's size in the largest unit of which it has at least one. */
export function sizeText(bytes: number) {
  let size = bytes / 1024
  let place = 0
  for (; size >= 1024 && place < units.length - 1; place++) size /= 1024
  const { name, decimals } = units[place]!
  const scale = 10 ** decimals
  return `${(Math.round(size * scale) / scale).toFixed(decimals)}${name}`
}
