import { crmApi, openPlatform } from '@/common/apis'
import type { ImportSummary } from '@/common/sheet-import'
import type { Page, PageRequest } from '@/core/blocks'
import type { CustomerRow } from '../../customer'

/** Sent only by those who may hand customers to other stores. */
interface Destination {
  storeId?: number
  /** "1": the customer becomes the other store's; "0": stays ours, in the care of its staff. */
  isCompletelyTransfer?: string
}

const send = (path: string, customerIdList: number[], more?: object) => crmApi.post(path, { customerIdList, ...more })

export const handOvers = {
  transfer: (ids: number[], clerkId: number, _stage: number, to: Destination) =>
    send('/customer/transfer', ids, { transferId: clerkId, ...to }),
  allot: (ids: number[], clerkId: number, stage: number, to: Destination) =>
    send('/customer/allot', ids, { ...to, allotType: String(stage), allotId: clerkId }),
  orderedTransfer: (ids: number[], clerkId: number, stage: number, to: Destination) =>
    send('customer/orderedTransfer', ids, { ...to, allotType: String(stage), allotId: clerkId }),
}
export type HandOver = keyof typeof handOvers

export const loadReachableStores = (clerkId: number) =>
  openPlatform.anyCode.get<{ storeId: number; storeName: string }[] | null>(
    `sorvane/StoreClerk/findAllStoreByClerkId/${clerkId}`,
  )

export const changeChannel = (ids: number[], channelId: number | string) =>
  send('/customer/batchUpdateChannel', ids, { channelId })
export const deleteCustomers = (ids: number[]) => send('/customer/delete', ids)

export const moveToHighSeas = (ids: number[]) => send('/customer/move/seas', ids)
export const claimCustomers = (ids: number[]) => send('/customer/fishBySeas', ids)
export const loadHighSeas = (page: PageRequest) =>
  crmApi.post<Page<CustomerRow & { customerName: string }>>('/customer/seas/list', page, {
    fields: { level: 'number' },
  })

export const templatePath = 'upload/excel-template/客资导入模板.xls'

export function importCustomers(file: File) {
  const form = new FormData()
  form.append('file', file)
  return crmApi.post<ImportSummary | null>('customer/import', form)
}
