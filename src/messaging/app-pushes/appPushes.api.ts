import { contentPlatform } from '@/common/apis'
import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'

export const contentKinds = codeTable([
  { code: '5', text: '工作台文章' },
  { code: '6', text: '工作台视频' },
  { code: '7', text: '工作台海报' },
  { code: '8', text: '工作台图文' },
  { code: '9', text: '发现文章' },
  { code: '10', text: '线上课程' },
  { code: '11', text: '线下课程' },
])
type ContentKind = CodeOf<typeof contentKinds>

export const pushStates = codeTable({
  planned: { code: '0', text: '计划中', color: 'danger' },
  sent: { code: '1', text: '已推送', color: 'success' },
})

/** In the place of a role. */
export const everybody = -1

export interface PushForm {
  pushTitle: string
  pushContent: string
  pushType: ContentKind | ''
  contentId: number | ''
  contentName: string
  /** A role, or everybody. */
  roleId: number | ''
  roleName: string
  pushTime: string
}
export interface AppPush extends Omit<PushForm, 'contentId' | 'roleId'> {
  pushId: number
  pushStatus: CodeOf<typeof pushStates>
}

export interface PushQuery {
  keyWords: string
  pushStatus: CodeOf<typeof pushStates> | ''
}

export const loadPushes = (query: PushQuery & PageRequest) =>
  contentPlatform.post<Page<AppPush>>('studio/app/push/list', query)
export const savePush = ({ pushTime, ...form }: PushForm) =>
  contentPlatform.post('/studio/app/push/save', {
    ...form,
    roleId: form.roleId === everybody ? String(everybody) : form.roleId,
    pushTime: new Date(pushTime.replace(' ', 'T')).toISOString(),
  })
export const pushNow = (id: number) => contentPlatform.get(`/studio/app/push/trigger/${id}`)
export const deletePush = (id: number) => contentPlatform.get(`studio/app/push/delete/${id}`)

interface Content {
  value: number
  label: string
}
type Row = { id: number } & Record<string, unknown>

const firstMatches = { pageNumber: 1, pageSize: 100 }
const search = (path: string, field: string, name: string) => async (keyword: string) =>
  optionsOf(await contentPlatform.post<Page<Row>>(path, { ...firstMatches, [field]: keyword }), name)
const optionsOf = (found: CallResult<Page<Row> | null>, name: string) =>
  mapData(found, (page) => page!.content.map((row): Content => ({ value: row.id, label: String(row[name]) })))

/** What a push may point at, by its kind. */
export const contentSearches: Record<ContentKind, (keyword: string) => Promise<CallResult<Content[]>>> = {
  '5': search('/studio/article/list', 'articleTitle', 'title'),
  '6': search('/studio/video/list', 'videoName', 'videoName'),
  '7': search('/studio/poster/findByParams', 'posterName', 'posterName'),
  '8': search('/studio/news/findList', 'content', 'content'),
  '9': async (keyword) =>
    optionsOf(
      await contentPlatform.get('/studio/discover/list', {
        ...firstMatches,
        articleTitle: encodeURIComponent(keyword),
      }),
      'articleTitle',
    ),
  '10': async (keyword) =>
    mapData(
      await contentPlatform.post<Page<Row, 'list'>>('/university/course/findCourseHeadline', {
        pageNum: 1,
        pageSize: 100,
        belongType: 'A',
        keyword,
      }),
      (page) => page!.list.map((row): Content => ({ value: row.id, label: String(row.courseName) })),
    ),
  '11': search('/studio/course/list', 'courseName', 'courseName'),
}
