import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { endDemoImports } from '../../peers/imageServer/idleImports'
import type { Records } from '../../peers/kernel/records'
import { addDemoOrder } from '../../peers/orders/demoOrder'
import { stageStates } from '../../peers/orders/records'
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
  const serviceTypes = records.collection('serviceTypes')
  const { id: _, ...serviceType } = serviceTypes.all()[0]!
  if (!serviceTypes.where({ storeId: storeOf[way] }).length)
    serviceTypes.insert({ ...serviceType, storeId: storeOf[way] })
  return Array.from({ length: count }, (_, turn) => {
    const order = addDemoOrder(records, { storeId: storeOf[way], sery: '百天小月亮', rounds: [[2, 0]] })
    const [, ...otherSpots] = records.collection('arrangements').where({ orderId: order.id })
    records.collection('arrangements').remove(...otherSpots.map(({ id }) => id))
    const name = `待导入${String(turn + 1).padStart(2, '0')}`
    records.collection('customers').patch(order.customerId, { name })
    return { name, orderId: order.id }
  })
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
  const inCloud = (address: string) => cloudObjects.find(({ key }) => decodeURIComponent(address).endsWith(`/${key}`))!
  return standingOf(servers, shooting)
    .photos.map(({ imgName, file, cloudUrl }) => {
      const place = file ? ['photos', file] : ['files', basename(inCloud(cloudUrl).file)]
      return `${imgName} ${digestOf(join(servers.studio, ...place))}`
    })
    .toSorted()
}
