import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import type { Page } from 'playwright-core'
import { vi } from 'vitest'
import { stageStates } from '../../facts/orders'
import { endDemoImports } from '../../peers/image-server/idleImports'
import type { Records } from '../../peers/kernel/records'
import { addDemoOrder } from '../../peers/orders/demoOrder'
import type { Servers } from './programs'

/** The demo's stores by the way in which they import. */
export const storeOf = { direct: 1, window: 2, cloud: 3 } as const
export type Way = keyof typeof storeOf

export interface Shooting {
  name: string
  orderId: number
}

/** Shootings of today at one spot each, whose photos are still in the camera. Their store's image server is idle and well. */
export function addShootings(records: Records, way: Way, count: number): Shooting[] {
  endDemoImports(records)
  records.collection('imageServers').remove(storeOf[way])
  return Array.from({ length: count }, (_, turn) => {
    const order = addDemoOrder(records, { storeId: storeOf[way], sery: '百天小月亮', rounds: [[2, 0]] })
    const [, ...otherSpots] = records.collection('arrangements').where({ orderId: order.id })
    records.collection('arrangements').remove(...otherSpots.map(({ id }) => id))
    const name = `待导入${String(turn + 1).padStart(2, '0')}`
    records.collection('customers').patch(order.customerId, { name })
    return { name, orderId: order.id }
  })
}

/** Leaves a customer's row alone on the open list. */
export async function findRow(page: Page, name: string) {
  const search = page.getByLabel('关键字')
  await search.fill(name)
  await search.press('Enter')
  await page.getByRole('grid').evaluate((grid) => (grid.scrollLeft = 0)) // only the cells in sight are drawn
  const rows = page.locator('.grid-row')
  await vi.waitUntil(async () => (await rows.count()) === 1 && rows.filter({ hasText: name }).isVisible(), 20_000)
}

/** What the servers know of a shooting. */
export function standingOf(servers: Servers, { orderId }: Shooting) {
  const all = servers.read('photos', 'arrangements', 'operationLog', 'uploadRecords')
  const own = <Row extends { orderId: number }>(rows: Row[]) => rows.filter((row) => row.orderId === orderId)
  return {
    photos: own(all.photos),
    isShot: own(all.arrangements)[0]!.photographerStatus === stageStates.done,
    log: own(all.operationLog).map(({ content }) => content),
    tasks: own(all.uploadRecords),
  }
}

export const digestOf = (path: string) => createHash('sha256').update(readFileSync(path)).digest('hex')

/** Name and digest of each of a shooting's photos, taken from the bytes that the servers hold. */
export function storedPhotos(servers: Servers, shooting: Shooting) {
  const { cloudObjects } = servers.read('cloudObjects')
  const inCloud = (address: string) =>
    cloudObjects.find(({ key }) => decodeURIComponent(address.split('?')[0]!).endsWith(`/${key}`))!
  return standingOf(servers, shooting)
    .photos.map(({ imgName, file, cloudUrl }) => {
      const place = file ? ['photos', file] : ['files', basename(inCloud(cloudUrl).file)]
      return `${imgName} ${digestOf(join(servers.studio, ...place))}`
    })
    .toSorted()
}
