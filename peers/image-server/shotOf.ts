import { blankShot, type Shot } from '../common/stages/records'

/** How much of a file is read for it: cameras write it before the picture. */
export const shotLength = 256 * 1024

/** The tags that tell one shot from another; those of the camera stand in the first list, the others in the one it points to. */
const tags: Record<number, keyof Shot> = { 0x0110: 'camera', 0x9003: 'taken', 0x9291: 'fraction', 0xa431: 'serial' }
const furtherList = 0x8769
const textType = 2
const entryLength = 12

/** Where lists of tags may begin: at the start of most raw files, inside JPEG, PNG and the others. */
function* beginnings(bytes: Buffer) {
  for (const mark of [Buffer.from('II*\0', 'latin1'), Buffer.from('MM\0*', 'latin1')])
    for (let place = bytes.indexOf(mark); place >= 0; place = bytes.indexOf(mark, place + 1)) yield place
}

function readList(bytes: Buffer, place: number, shot: Shot) {
  const isLittle = bytes[0] === 0x49
  const short = (at: number) => (isLittle ? bytes.readUInt16LE(at) : bytes.readUInt16BE(at))
  const long = (at: number) => (isLittle ? bytes.readUInt32LE(at) : bytes.readUInt32BE(at))
  const count = short(place)
  for (let index = 0; index < count; index++) {
    const entry = place + 2 + index * entryLength
    const tag = short(entry)
    const type = short(entry + 2)
    const length = long(entry + 4)
    if (tag === furtherList) readList(bytes, long(entry + 8), shot)
    const field = tags[tag]
    if (!field || type !== textType || shot[field]) continue
    const start = length > 4 ? long(entry + 8) : entry + 8
    shot[field] = bytes
      .toString('latin1', start, start + length)
      .replace(/\0.*$/s, '')
      .trim()
  }
}

/** What the camera has written into a file, of which these are the first bytes. */
export function shotOf(head: Buffer): Shot {
  const shot = { ...blankShot }
  for (const start of beginnings(head)) {
    const bytes = head.subarray(start)
    try {
      readList(bytes, bytes[0] === 0x49 ? bytes.readUInt32LE(4) : bytes.readUInt32BE(4), shot)
    } catch {
      // it only looked like a list, or goes on behind the bytes that were read
    }
  }
  // a clock that was never set tells nothing
  return /^\d{4}:[01]\d:[0-3]\d /.test(shot.taken) ? shot : { ...blankShot }
}
