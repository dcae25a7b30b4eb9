import Dexie from 'dexie'
import sharp from 'sharp'
import { onTestFinished } from 'vitest'
import { ZipFile } from 'yazl'
import { importDatabases } from '@/common/imports/importDatabases'
import { userKeyOf } from '@/common/imports/imports'
import { handOver } from '@/common/order-lists'
import { orderRow } from '../peers/common/orders/orderRow'
import { roundOf } from '../peers/common/orders/records'
import { mediaOf } from '../peers/common/stages/photoFigures'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { storedUser } from '../src/common/session'
import { dialog, settled } from './page'
import { openStudio, type StudioOptions } from './studio'

export { notices } from './page'
export const patiently = { timeout: 20_000 }

const picture = await sharp({ create: { width: 8, height: 8, channels: 3, background: '#888' } })
  .jpeg()
  .toBuffer()
const bytesOf = (content: string) => Buffer.concat([picture, Buffer.from(content)])

/** A real JPEG; equal `content` gives equal bytes. */
export const photo = (name: string, content = name) =>
  new File([bytesOf(content)], name, { type: 'image/jpeg', lastModified: 1 })

/** Names alone give each photo a content of its own. */
export async function archive(name: string, photos: (string | { path: string; bytes: Buffer })[]) {
  const zip = new ZipFile()
  for (const photo of photos) {
    const { path, bytes } = typeof photo === 'string' ? { path: photo, bytes: bytesOf(photo) } : photo
    zip.addBuffer(bytes, path)
  }
  zip.end()
  const pieces: Buffer[] = []
  for await (const piece of zip.outputStream) pieces.push(piece as Buffer)
  return new File([Buffer.concat(pieces)], name)
}

/** A studio whose stage lists show one new round of one spot alone, at that order status. Its imports are forgotten with the test. */
export function openImportStudio({
  status = 1,
  hasImageServer = true,
  ...options
}: { status?: number; hasImageServer?: boolean } & Pick<StudioOptions, 'keepsKeys' | 'beyond'> = {}) {
  const studio = openStudio(options)
  const { records } = studio
  records.collection('stores').patch(1, { hasImageServer })
  const user = studio.signIn()
  const order = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[status, -1]] })
  const round = () => roundOf(records, { orderId: order.id })!
  for (const { id } of records.collection('arrangements').where({ orderId: order.id }).slice(1))
    records.collection('arrangements').remove(id)
  handOver(order.orderNum)
  // takes the notices of its failures away: the next studio gives out the same numbers
  onTestFinished(() => storedUser.remove())
  onTestFinished(
    async () => void (await Promise.all(importDatabases.map((name) => Dexie.delete(name + userKeyOf(user))))),
  )
  return {
    ...studio,
    user,
    round,
    row: () => orderRow(records, round()),
    media: (stage: number) => mediaOf(records, round(), stage),
    names: (stage: number) =>
      mediaOf(records, round(), stage)
        .photos.map(({ folder, imgName }) => `${folder && `${folder}/`}${imgName}`)
        .sort(),
    logged: () =>
      records
        .collection('operationLog')
        .where({ orderId: order.id, moduleId: 8 })
        .map(({ content }) => content),
    tasks: () => records.collection('uploadRecords').where({ orderId: order.id, type: 0 }),
  }
}

export const inFolder = (folder: string, ...files: File[]) =>
  files.map((file) => Object.defineProperty(file, 'webkitRelativePath', { value: `${folder}/${file.name}` }))

/** Chooses files in the dialog that is open; with `folder`, as that folder's. */
export async function pick(files: File[], folder?: string) {
  const input = dialog()!.querySelector<HTMLInputElement>('input[type=file]')!
  if (folder) inFolder(folder, ...files)
  Object.defineProperty(input, 'files', { value: files, configurable: true })
  input.dispatchEvent(new Event('change'))
  await settled()
}
