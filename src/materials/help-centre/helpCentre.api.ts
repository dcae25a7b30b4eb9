import { storeApi } from '@/common/apis'
import { filmEntries, filmsAsText } from '@/common/content'
import type { VideoEntry } from '@/common/uploads'
import { mapData } from '@/core/request'

/** A category with the entries that are filed right there. */
export interface HelpBranch {
  id: number
  categoryName: string
  centers: { id: number; title: string }[] | null
  children: HelpBranch[] | null
}

export interface HelpCategory {
  id: number
  categoryName: string
  children?: HelpCategory[] | null
}

/** Readers get the titles alone. */
export interface HelpRow {
  id: number
  title: string
  categoryName1?: string | null
  categoryName2?: string | null
  categoryName3?: string | null
  productType?: number | string | null
  isShow?: number
  updateTime?: string
}

export interface HelpEntry extends HelpRow {
  categoryId1: number | '' | null
  categoryId2: number | '' | null
  categoryId3: number | '' | null
  content: string | null
  /** As `filmsAsText` writes them. */
  videos?: string | null
  videoList: { videoId: number | string; name: string; url: string }[] | null
}

export interface HelpForm {
  id: number | ''
  /** The ids of the categories, from the top down. */
  path: number[]
  title: string
  productType: number | string
  isShow: number
  content: string
  films: VideoEntry[]
}

export interface HelpQuery {
  title: string
  categoryId: number | ''
  productType: number | string
  isShow: string
}

const path = '/sorvane/helpCenter'

/** Whoever keeps the entries has calls of their own, which tell more. */
export const loadTree = (keeps: boolean) =>
  storeApi.anyCode.post<HelpBranch[]>(`${path}/getAllCategoryList${keeps ? 'A' : 'B'}`)
export const loadEntries = async (keeps: boolean, query: HelpQuery) =>
  keeps
    ? storeApi.post<HelpRow[]>(`${path}/getListByCategoryIdA`, query, { fields: { isShow: 'number' } })
    : mapData(
        await storeApi.post<{ content: HelpRow[] | null }>(`${path}/getListByCategoryIdB`, query, {
          fields: { isShow: 'number' },
        }),
        ({ content }) => content,
      )
export const loadEntry = (id: number) =>
  storeApi.post<HelpEntry>(
    `${path}/getHelpCenterInfo`,
    { id },
    { fields: { isShow: 'number', productType: 'number', categoryId3: 'number' } },
  )

export const loadForm = async (id: number) =>
  mapData(await loadEntry(id), (entry): HelpForm => ({
    id: entry.id,
    path: [entry.categoryId1, entry.categoryId2, entry.categoryId3].filter((one): one is number => Boolean(one)),
    title: entry.title,
    productType: entry.productType ?? '',
    isShow: Number(entry.isShow),
    content: entry.content ?? '',
    films: filmEntries(entry.videoList, entry.videos),
  }))

export function saveEntry({ path: place, films, ...form }: HelpForm) {
  const [categoryId1 = '', categoryId2 = '', categoryId3 = ''] = place as (number | '')[]
  const entry = { ...form, categoryId1, categoryId2, categoryId3, videos: filmsAsText(films) }
  return storeApi.post(`${path}/${form.id ? 'updateHelpCenter' : 'addHelpCenter'}`, entry)
}

export const showEntry = (id: number, isShow: number) =>
  storeApi.post(`${path}/updateShow`, { id, isShow }, { okText: '修改成功' })
export const deleteEntry = (id: number) => storeApi.post(`${path}/deleteHelpCenter`, { id }, { okText: '删除成功' })

export const loadCategories = () => storeApi.anyCode.post<HelpCategory[]>(`${path}/getCategoryList`)
/** At the top without a `parentId`. */
export const addCategory = (parentId: number | '', categoryName: string) =>
  storeApi.post(`${path}/addCategory`, { parentId, categoryName })
export const renameCategory = (id: number, categoryName: string) =>
  storeApi.post(`${path}/updateCategory`, { id, categoryName })
export const deleteCategory = (id: number) => storeApi.post(`${path}/deleteCategory`, { id })
