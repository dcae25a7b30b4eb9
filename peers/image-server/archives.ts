import { openPromise, type Entry, type ZipFile } from 'yauzl'
import type { Arrived, Disk } from './disk'

export const isArchive = ({ name }: Arrived) => /zip$/i.test(name)

/** Windows writes names in the local code page and doesn't say so. */
function nameOf({ fileNameRaw }: Entry) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(fileNameRaw)
  } catch {
    return new TextDecoder('gbk').decode(fileNameRaw)
  }
}

const isPhoto = (name: string) => /\.(jpe?g|png)$/i.test(name) && !/(^|\/)\._/.test(name)

/** The photos in an archive, as if each had arrived by itself; none when it can't be read to its end. */
export async function unpack(disk: Disk, archive: Arrived): Promise<Arrived[]> {
  const photos: Arrived[] = []
  let zip: ZipFile | undefined
  try {
    zip = await openPromise(archive.path, { autoClose: false, decodeStrings: false })
    for await (const entry of zip.eachEntry()) {
      const name = nameOf(entry).replaceAll('\\', '/')
      if (isPhoto(name)) photos.push(await disk.receive(name, await zip.openReadStreamPromise(entry)))
    }
    return photos
  } catch {
    photos.forEach(disk.drop)
    return []
  } finally {
    zip?.close()
  }
}

/** In a folder named after the archive: "内页.zip" gives "内页/01.jpg", whether it holds "01.jpg" or "内页/01.jpg". */
export function unpackedPath(archive: Arrived, { name }: Arrived) {
  const folder = archive.name.replace(/\.?zip$/i, '')
  const own = `${folder.split('/').at(-1)}/`
  return `${folder}/${name.startsWith(own) ? name.slice(own.length) : name}`
}
