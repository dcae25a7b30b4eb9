import { erpApi, openPlatform } from '@/common/apis'
import type { ShareResult, StoreKind } from '@/common/sharing'
import { editorReply, uploadTo, type PictureLists } from '@/common/uploads'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import { settings } from '@/core/settings'

/** A share in the order of its type and style; one that isn't stored yet has no id. */
export interface ShareTitleEntry {
  id?: number
  sampleTitle: string
}

/** Photos of a customer that the store shows to others. Its files are lists as JSON texts. */
export interface SampleShare extends PictureLists {
  id?: number
  storeId?: number
  type: number
  style: number | ''
  sampleTitle: string
  /** 1 shown, 0 hidden. */
  status: number
  coverUrl: string
  buyLinks: string
  lampUrls: string
  videoUrls: string
  createTime?: string
}

interface SentRow {
  id: number
  cover_url: string
  /** The names of type and style. */
  value: string
  styles: string
  sample_title: string
  status: number
  create_time: string
  originStoreName?: string
}
const rowOf = ({ cover_url, sample_title, create_time, ...row }: SentRow) => ({
  ...row,
  coverUrl: cover_url,
  sampleTitle: sample_title,
  createTime: create_time,
})
export type ShareRow = ReturnType<typeof rowOf>

export interface ShareQuery {
  type: number | ''
  sampleTitle: string
}

export const loadShares = async (query: ShareQuery & PageRequest) =>
  mapData(
    await erpApi.post<{ content: SentRow[] | null; total: number } | null>('/sampleShare/list', query),
    (page): Page<ShareRow> => ({ content: (page?.content ?? []).map(rowOf), totalElements: page?.total ?? 0 }),
  )
export const loadShare = (id: number) => erpApi.get<SampleShare>(`/sampleShare/findSampleShareById/${id}`)
export const saveShare = (share: SampleShare & { orderParamsList: ShareTitleEntry[] }) =>
  erpApi.post('/sampleShare/create', share)
export const showShare = (id: number, status: number) => erpApi.put(`/sampleShare/updateStatusById/${id}/${status}`)
export const deleteShare = (id: number) => erpApi.del(`/sampleShare/delete/${id}`)
export const offerShares = (ids: number[], storeTypes: StoreKind[]) =>
  erpApi.post<ShareResult>('/sampleShare/share', { ids, storeTypes })

/** In their order, those of a type and, where one is chosen, of a style. */
export const loadTitles = (type: number, style: number | '') =>
  openPlatform.put<ShareTitleEntry[]>('/product/dict/title', { type, style })

export const uploadPicture = uploadTo('sorvane/file/uploadImgs/1', {
  baseUrl: () => settings.openPlatformBaseUrl,
  formField: 'upfiles',
  envelope: editorReply,
})
