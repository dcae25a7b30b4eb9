import type { LocationQuery } from 'vue-router'
import { authorisation } from '../handOver'

const keys = [
  'orderId',
  'orderNum',
  'growNum',
  'arrangeNum',
  'customerId',
  'mobile',
  'orderTypes',
  'randomToken',
  'selectStatus',
  /** The source: 0 the photos as shot, 1 the first-retouched ones. */
  'selectImgStatus',
  'cacheBeforeSelect',
  'lookRefinerStoreId',
  'lookDesignerStoreId',
] as const

/** What the list says of the round in the window's address. */
export type WindowAddress = Record<(typeof keys)[number], string>

export function readAddress(query: LocationQuery) {
  const address = Object.fromEntries(keys.map((key) => [key, String(query[key] ?? '')])) as WindowAddress
  return { ...address, growNum: address.growNum || '1' }
}

/** Whether the list has opened this window and, for a finished selection, with a manager's consent. */
export function isHandedOver({ randomToken }: WindowAddress) {
  const handed = authorisation.get()
  if (!handed) return false
  return Number(handed.selectStatus) !== 1 || (randomToken !== '' && randomToken === handed.randomToken)
}
