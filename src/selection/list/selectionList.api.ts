import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'

export interface SoundRecord {
  customerName?: string
  clerkName?: string
  fileName: string
  fileUrl: string
  /** In seconds. */
  timeLength: number
  /** In bytes. */
  fileSize: number
  createTime?: string
}

export const loadSoundRecords = (query: { queryParams: string } & PageRequest) =>
  erpApi.post<Page<SoundRecord>>('/sorvane/selectedFilm/getSelectSoundRecords', query)

export const saveProductPhotos = (
  entries: { growNum: number; orderId: number; productId: number; imgIds: number[] }[],
) => erpApi.post('/sorvane/selectedFilm/insertProductImg', entries)
