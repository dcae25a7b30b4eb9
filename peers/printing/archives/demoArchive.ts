import { buffer } from 'node:stream/consumers'
import { ZipFile } from 'yazl'
import { drawPicture } from '../../demo-files/pictures'

export interface DemoContent {
  photos: number
  /** Of each photo, at least. */
  kilobytes: number
  /** Packed on a Chinese Windows. */
  hasGbkNames?: boolean
  /** One bit of a photo has turned. */
  isDamaged?: boolean
}

/** The packer writes UTF-8 only: letters hold the place of 照片 until its bytes in GBK take it. */
const placeholder = 'QZQZ'
const inGbk = Buffer.from([0xd5, 0xd5, 0xc6, 0xac])

const made = new Map<string, Promise<Buffer>>()

/** The same bytes whenever it is made, so that a download goes on after a restart. */
export function demoArchive(content: DemoContent) {
  const key = JSON.stringify(content)
  if (!made.has(key)) made.set(key, pack(content))
  return made.get(key)!
}

const motifs = ['child', 'family', 'scene'] as const

async function pack({ photos, kilobytes, hasGbkNames, isDamaged }: DemoContent) {
  const archive = new ZipFile()
  for (let number = 1; number <= photos; number++) {
    const photo = drawPicture(motifs[number % motifs.length]!, `第 ${number} 张`)!.padEnd(kilobytes * 1024)
    const name = `${hasGbkNames ? placeholder : '照片'}${String(number).padStart(3, '0')}.svg`
    archive.addBuffer(Buffer.from(photo), name, { compress: false, mtime: new Date(2024, 0, 1) })
  }
  archive.end()
  const bytes = await buffer(archive.outputStream)
  if (hasGbkNames) rewriteNames(bytes)
  if (isDamaged) bytes[bytes.indexOf('<svg') + 1]! ^= 1
  return bytes
}

/** Every name stands twice: 30 bytes into its entry, and 46 into its line of the directory. */
function rewriteNames(bytes: Buffer) {
  for (let at = bytes.indexOf(placeholder); at >= 0; at = bytes.indexOf(placeholder, at)) {
    const isInEntry = bytes.readUInt32LE(at - 30) === 0x04034b50
    const flags = isInEntry ? at - 30 + 6 : at - 46 + 8
    bytes.writeUInt16LE(bytes.readUInt16LE(flags) & ~0x800, flags)
    inGbk.copy(bytes, at)
  }
}
