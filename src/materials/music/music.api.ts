import { marketing } from '@/common/apis'
import type { ShareResult, StoreKind } from '@/common/sharing'
import { uploadTo } from '@/common/uploads'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import type { DictionaryEntry } from '@/core/fields'
import { mapData, type ApiReply } from '@/core/request'
import { settings } from '@/core/settings'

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

/** The rows stand beside the reply's code. */
interface MusicList {
  bgmList: { list: Music[] | null; totalCount: number }
}
const loadList = async (query: object) =>
  mapData(
    await marketing.post<MusicList>(`${path}/bgmList`, query, { whole: true }),
    ({ bgmList: { list, totalCount } }): Page<Music> => ({ content: list ?? [], totalElements: totalCount }),
  )
export const loadMusic = (query: MusicQuery & PageRequest) => loadList(query)
export const loadLibrary = (query: Omit<MusicQuery, 'isLibrary'> & PageRequest) => loadList({ ...query, isKu: 1 })

const libraryStore = 222
const categoryQueries = { all: undefined, offered: { status: 1 }, library: { storeId: libraryStore } }
export const loadCategories = (which: keyof typeof categoryQueries) =>
  marketing.get<DictionaryEntry[]>(`${path}/getData`, categoryQueries[which], { okCode: 1 })
export const addCategory = (value: string) => marketing.post(`${path}/addDict`, { value })
export const deleteCategory = (id: number | string) => marketing.get(`${path}/deleteData`, { id }, { okCode: 1 })

export const saveMusic = (form: MusicForm) => marketing.post(`${path}/createBgm/`, form)
/** The service gives it the other state than it has. */
export const turnMusic = (id: number) => marketing.get(`${path}/updateBgmStatus`, { id })
export const deleteMusic = (id: number) => marketing.get(`${path}/delete/${id}`)
export const takeMusic = ({ bgmName, bgmUrl, createTime, id, isLibrary, status, storeId, type }: Music) =>
  marketing.post(`${path}/createBgmBySample`, { bgmName, bgmUrl, createTime, id, isLibrary, status, storeId, type })
export const shareMusic = (ids: number[], storeTypes: StoreKind[]) =>
  marketing.post<ShareResult>(`${path}/shareBgm`, { ids, storeTypes })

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
