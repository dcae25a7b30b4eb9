import { open } from 'node:fs/promises'

export const isFilm = (name: string) => /\.(mp4|avi|mov)$/i.test(name)
export const largestFilm = 800 * 1024 ** 2

/** So many bytes of a file from a place on, or as many as there are. */
export async function partOf(path: string, position: number, length: number) {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read({ buffer: Buffer.alloc(length), position })
    return buffer.subarray(0, bytesRead)
  } finally {
    await file.close()
  }
}

/** Each part of a film begins with its length: whoever follows them reaches the file's end, unless it is torn. */
export async function isWholeFilm(path: string) {
  const file = await open(path)
  const head = Buffer.alloc(16)
  try {
    const { size } = await file.stat()
    await file.read(head, 0, 12, 0)
    // AVI names its whole length at the start
    if (head.toString('latin1', 0, 4) === 'RIFF') return head.readUInt32LE(4) + 8 <= size
    const parts = new Set<string>()
    for (let place = 0; place < size;) {
      const { bytesRead } = await file.read(head, 0, 16, place)
      if (bytesRead < 8) break
      const short = head.readUInt32BE(0)
      // 0: up to the end; 1: the length needs more room
      const length = short === 1 ? Number(head.readBigUInt64BE(8)) : short || size - place
      if (length < 8 || place + length > size) return false
      parts.add(head.toString('latin1', 4, 8))
      place += length
    }
    return parts.has('moov') && parts.has('mdat')
  } finally {
    await file.close()
  }
}
