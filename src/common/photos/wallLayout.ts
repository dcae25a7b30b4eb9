/** In pixels from the top left corner of the first tile. */
export interface Box {
  left: number
  top: number
  right: number
  bottom: number
}

export const tileGap = 12
export const tilePadding = 4

/** Texts grow with the pictures: a customer reads them from beside the screen. */
export function textOf(pictureSize: number) {
  const size = Math.max(12, Math.round(pictureSize / 14))
  return { size, lineHeight: size + 8 }
}

/** Where every tile of a wall stands, from the number of lines below each: nothing is measured. */
export function layOut(lineCounts: readonly number[], width: number, pictureSize: number) {
  const tileWidth = pictureSize + 2 * tilePadding
  const columns = Math.max(1, Math.floor((width + tileGap) / (tileWidth + tileGap)))
  /** What is left over goes into the gaps. */
  const pitch = columns > 1 ? (width - tileWidth) / (columns - 1) : tileWidth
  const { lineHeight } = textOf(pictureSize)
  const heightOf = (lines: number) => tileWidth + lines * lineHeight

  /** Of each row, and of the place below the last. */
  const tops = [0]
  for (let first = 0; first < lineCounts.length; first += columns) {
    tops.push(tops.at(-1)! + heightOf(Math.max(...lineCounts.slice(first, first + columns))) + tileGap)
  }

  function boxOf(index: number): Box {
    const left = Math.round((index % columns) * pitch)
    const top = tops[Math.floor(index / columns)]!
    return { left, top, right: left + tileWidth, bottom: top + heightOf(lineCounts[index]!) }
  }

  function rowAt(y: number) {
    let [low, high] = [0, tops.length - 2]
    while (low < high) {
      const middle = Math.ceil((low + high) / 2)
      if (tops[middle]! <= y) low = middle
      else high = middle - 1
    }
    return low
  }

  /** The tiles of the rows between two heights: the first, and the one after the last. */
  const between = (top: number, bottom: number) =>
    [rowAt(top) * columns, Math.min(lineCounts.length, (rowAt(bottom) + 1) * columns)] as const

  /** The tiles that share area with a rectangle; touching it isn't enough. */
  function within(area: Box) {
    const [from, to] = between(area.top, area.bottom)
    return Array.from({ length: to - from }, (_, step) => from + step).filter((index) => {
      const { left, top, right, bottom } = boxOf(index)
      return left < area.right && area.left < right && top < area.bottom && area.top < bottom
    })
  }

  return { columns, height: tops.at(-1)!, boxOf, between, within }
}
