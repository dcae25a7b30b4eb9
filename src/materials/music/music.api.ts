import type { ShareResult, StoreKind } from '@/common/sharing'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import type { DictionaryEntry } from '@/core/fields'
import { mapData, openPlatform, type ApiReply } from '@/core/request'
import { settings } from '@/core/settings'
import { uploadTo } from '@/core/uploads'

export const musicSources = codeTable([
  { code: 0, text: '门店上传' },
  { code: 1, text: '音乐库添加' },
])

export interface MusicForm {
  id: number | ''
  /** The id of a category. */
  type: number | ''
  bgmName: string
  bgmUrl: string
  /** 1 shown, 0 hidden. */
  status: number
}

export interface Music extends MusicForm {
  id: number
  /** The category's name. */
  dictValue: string
  isLibrary: number
  originStoreName: string
  createTime: string
  storeId: number
  /** In the library: 0 while the store hasn't taken it. */
  isUse?: number
}

export interface MusicQuery {
  bgmName: string
  type: number | ''
  /** Not of the library's music. */
  isLibrary: number | ''
}

const path = 'renren-fast/bgm'
const marketing = { okCode: 0 }

/** The rows stand beside the reply's code. */
interface MusicList {
  bgmList: { list: Music[] | null; totalCount: number }
}
const loadList = async (query: object) =>
  mapData(
    await openPlatform.post<MusicList>(`${path}/bgmList`, query, { ...marketing, whole: true }),
    ({ bgmList: { list, totalCount } }): Page<Music> => ({ content: list ?? [], totalElements: totalCount }),
  )
export const loadMusic = (query: MusicQuery & PageRequest) => loadList(query)
export const loadLibrary = (query: Omit<MusicQuery, 'isLibrary'> & PageRequest) => loadList({ ...query, isKu: 1 })

const libraryStore = 222
const categoryQueries = { all: undefined, offered: { status: 1 }, library: { storeId: libraryStore } }
export const loadCategories = (which: keyof typeof categoryQueries) =>
  openPlatform.get<DictionaryEntry[]>(`${path}/getData`, categoryQueries[which])
export const addCategory = (value: string) => openPlatform.post(`${path}/addDict`, { value }, marketing)
export const deleteCategory = (id: number | string) => openPlatform.get(`${path}/deleteData`, { id })

export const saveMusic = (form: MusicForm) => openPlatform.post(`${path}/createBgm/`, form, marketing)
/** The service gives it the other state than it has. */
export const turnMusic = (id: number) => openPlatform.get(`${path}/updateBgmStatus`, { id }, marketing)
export const deleteMusic = (id: number) => openPlatform.get(`${path}/delete/${id}`, undefined, marketing)
export const takeMusic = ({ bgmName, bgmUrl, createTime, id, isLibrary, status, storeId, type }: Music) =>
  openPlatform.post(
    `${path}/createBgmBySample`,
    { bgmName, bgmUrl, createTime, id, isLibrary, status, storeId, type },
    marketing,
  )
export const shareMusic = (ids: number[], storeTypes: StoreKind[]) =>
  openPlatform.post<ShareResult>(`${path}/shareBgm`, { ids, storeTypes }, marketing)

/** The reply names the address where others have their words. */
function envelope(body: unknown): ApiReply {
  const { msg } = body as ApiReply
  const isAddress = /^(https?:\/)?\//.test(msg)
  return { code: isAddress ? 1 : 0, msg, data: msg }
}
export const uploadMusic = uploadTo('renren-fast/generator/store/upload', {
  baseUrl: () => settings.marketUploadBaseUrl,
  formField: 'file',
  envelope,
})
