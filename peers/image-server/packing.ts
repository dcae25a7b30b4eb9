import { basename, extname } from 'node:path'
import { cloudAddress } from '../cloud/policy'
import type { Call } from '../kernel/endpoint'
import type { PackedFile } from '../printing/archives/addArchive'
import { nameOf, type Item } from './whatItIs'

/** A text as the name of one file or folder, on any system. */
export const fileNameOf = (text: string) => text.replace(/[\\/:*?"<>|\p{Cc}]|^\.+$/gu, '_')

async function sourceOf({ collection, services }: Call<unknown>, { file, cloudUrl }: Item) {
  const path = await services.disk.pathOf(file)
  if (path) return { path }
  const key = decodeURIComponent(cloudUrl.split('?')[0]!.split(`${cloudAddress}/`)[1] ?? '')
  const [object] = collection('cloudObjects').where({ key })
  const reply = object && services.files.serve(basename(object.file))
  return reply?.ok ? { bytes: Buffer.from(await reply.arrayBuffer()) } : undefined
}

/** The files of an archive. Equal names are numbered, and a note in it names those that weren't found. */
export async function contentOf(
  call: Call<unknown>,
  items: Item[],
  pathOf = (item: Item) => fileNameOf(nameOf(item)),
): Promise<PackedFile[]> {
  const taken = new Set<string>()
  const content: PackedFile[] = []
  const missing: string[] = []
  for (const item of items) {
    const wanted = pathOf(item)
    const extension = extname(wanted)
    const stem = wanted.slice(0, wanted.length - extension.length)
    let name = wanted
    for (let number = 2; taken.has(name.toLowerCase()); number++) name = `${stem} (${number})${extension}`
    taken.add(name.toLowerCase())
    const source = await sourceOf(call, item)
    if (source) content.push({ name, ...source })
    else missing.push(name)
  }
  if (missing.length) content.push({ name: '未找到的文件.txt', bytes: Buffer.from(missing.join('\r\n')) })
  return content
}
