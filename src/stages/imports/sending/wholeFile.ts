import { isPicture, isReadable } from '../choice/fileRules'

/** Where a marker of two bytes stands, from a place on. */
function find(bytes: Uint8Array, [first, second]: [number, number], from: number) {
  for (let place = bytes.indexOf(first, from); place >= 0; place = bytes.indexOf(first, place + 1))
    if (bytes[place + 1] === second) return place
  return -1
}

/** A small preview before the picture has an end of its own, so the blocks are walked up to the picture. */
function isWholeJpeg(bytes: Uint8Array) {
  if (bytes[0] !== 0xff || bytes[1] !== 0xd8) return false
  let place = 2
  while (bytes[place] === 0xff && bytes[place + 1] !== 0xda)
    // a marker may be preceded by any number of 0xff
    place += bytes[place + 1] === 0xff ? 1 : 2 + (bytes[place + 2]! << 8) + bytes[place + 3]!
  return bytes[place] === 0xff && find(bytes, [0xff, 0xd9], place) > 0
}

const pngHead = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]

function isWholePng(bytes: Uint8Array) {
  if (!pngHead.every((byte, place) => bytes[place] === byte)) return false
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const isEnd = (place: number) => view.getUint32(place + 4) === 0x49454e44
  let place = pngHead.length
  while (place + 12 <= bytes.length && !isEnd(place)) place += 12 + view.getUint32(place)
  return place + 12 <= bytes.length
}

/** Why a file can't be sent as a photo: it is gone, or empty, torn or none at all. It is read whole. */
export async function faultOf(file: File): Promise<'unreadable' | 'damaged' | undefined> {
  if (!isPicture(file)) {
    if (!(await isReadable(file))) return 'unreadable'
    return file.size ? undefined : 'damaged'
  }
  const bytes = await file.arrayBuffer().then(
    (buffer) => new Uint8Array(buffer),
    () => undefined,
  )
  if (!bytes) return 'unreadable'
  // a name may lie about the kind
  return isWholeJpeg(bytes) || isWholePng(bytes) ? undefined : 'damaged'
}
