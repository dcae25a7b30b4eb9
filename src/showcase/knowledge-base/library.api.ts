import { storeApi } from '@/common/apis'
import { uploadTo } from '@/common/uploads'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData, type ApiReply } from '@/core/request'
import { settings } from '@/core/settings'

/** A plan as the content team writes it. */
export interface CaseForm {
  id: number | ''
  title: string
  thumbnailUrl: string
  /** One of `caseClasses`. */
  caseType: number
  /** ",3,7," */
  labelIds: string
  isHot: number
  /** What the counts begin with. */
  falseBrowserNum: number | ''
  falseDownNum: number | ''
  zipUrl: string
  zipName: string
  /** Megabytes. */
  zipLength: number
  content: string
  isShow: number
}

export interface LibraryCase extends CaseForm {
  id: number
  realBrowserNum: number
  realDownNum: number
  totalBrowserNum: number
  totalDownNum: number
  updateTime: string
}

/** As the stores find it. */
export type WallCase = Pick<
  LibraryCase,
  'id' | 'thumbnailUrl' | 'title' | 'totalBrowserNum' | 'totalDownNum' | 'updateTime' | 'zipUrl'
>
/** As the content team lists it. */
export type CaseRow = Omit<LibraryCase, 'zipUrl' | 'zipName' | 'content'>

/** What the stores find. */
export interface WallQuery {
  title: string
  caseType: number | ''
  labelId: number | ''
  startTime: string
  endTime: string
  sortType: number | ''
  sort: '1' | '0' | ''
}
export const loadWall = async (query: WallQuery) =>
  mapData(
    await storeApi.post<Page<WallCase> | null>('/sorvane/caseLibrary/getListB', query, {
      fields: { isShow: 'number' },
    }),
    (page) => page?.content ?? [],
  )

export interface EditorQuery {
  title: string
  labelId: number | ''
  caseType: string
  isShow: string
  isHot: string
}
export const loadCases = (query: EditorQuery & PageRequest) =>
  storeApi.post<Page<CaseRow>>('/sorvane/caseLibrary/getListA', query, { fields: { isShow: 'number' } })
export const loadCase = (id: number | string) =>
  storeApi.post<LibraryCase>(
    '/sorvane/caseLibrary/getLibraryInfo',
    { id: Number(id) },
    { fields: { isShow: 'number' } },
  )
export const saveCase = (form: CaseForm) =>
  storeApi.post(`/sorvane/caseLibrary/${form.id === '' ? 'add' : 'update'}CaseLibrary`, form)
export const showCase = (id: number, isShow: number) =>
  storeApi.post('/sorvane/caseLibrary/updateShow', { id, isShow }, { okText: '修改成功' })
export const deleteCase = (id: number) => storeApi.post('/sorvane/caseLibrary/deleteCaseLibrary', { id })

export const uploadArchive = uploadTo('sorvane/file/img/9', {
  baseUrl: () => settings.openPlatformBaseUrl,
  envelope: (body) => ({ ...(body as ApiReply), msg: '上传压缩包失败！' }),
})
