import { erpApi } from '@/common/apis'
import type { PackageKind } from '@/common/packageKinds'
import type { StoreShare } from '@/common/sharing'
import type { Page } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'
import { onShelf } from '@facts/codes'
import type { PackageRow } from '../package'

export const offShelf = 0

export interface ListedPackage extends PackageRow {
  createTime: string
  /** Name of its kind. */
  seryLabel: string
  sourceStoreName: string
  serviceTypeName: string
  /** Counts as the service words them: a package has one per round. */
  originalPhotoNumStr: string
  refinedNumStr: string
  bottomEntryNumStr: string
  entryNumStr: string
  pNumberStr: string
  sort: number
  status: typeof onShelf | typeof offShelf
  /** Whether the store front shows it. */
  isOnlineBook: 0 | 1
}

/** What to list; the paging fields join it on its way. */
export interface PackageQuery {
  /** "0" lists packages off the shelf too, "1" leaves them out. */
  status: '0' | '1'
  /** A package type, then a package of it. */
  seryIds: number[]
  seryName: string
  minprice: string
  maxprice: string
  storeId: number | string
  seryLabelId: PackageKind | ''
  parentTypeCodes: string[]
  /** Only while stores are ticked in the header. */
  sourceStoreIds?: number[]
}

interface PackageReply {
  /** How many packages of each kind the search finds. */
  seryCount: number[] | null
  pages: Page<ListedPackage>
}

export const loadPackages = async (search: PackageQuery) =>
  mapData(
    await erpApi.post<PackageReply | null>('product/sery/list', search, { fields: { isOnlineBook: 'number' } }),
    (reply) => reply && { ...reply.pages, seryCount: reply.seryCount },
  )

type States = Pick<ListedPackage, 'id' | 'status' | 'isOnlineBook'>
/** Saves one of the two states; the other goes with it as it is. */
export const saveStates = (changed: 'shelf' | 'storeFront', { id, status, isOnlineBook }: States) =>
  erpApi.post('product/sery/updateSeryStatus', { type: changed === 'shelf' ? 0 : 1, id, status, isOnlineBook })

export const deletePackage = (seryId: number) => erpApi.post('product/sery/deleteSeryById', { id: seryId })

export const movePackage = (seryId: number, to: 'down' | 'up') =>
  erpApi.post('product/sery/sort', { seryId, sort: to === 'up' ? 1 : 0 })

export const sharePackages = (
  seryIds: number[],
  syncStoreIds: number[],
  status: '0' | '1',
): Promise<CallResult<StoreShare[] | null>> => erpApi.post('product/sery/syncSerys', { seryIds, syncStoreIds, status })
