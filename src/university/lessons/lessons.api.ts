import { openPlatform } from '@/common/apis'
import { mediaDefinitions, type VideoEntry } from '@/common/uploads'
import type { CodeOf, Page, PageRequest } from '@/core/blocks'
import { omit } from '@/core/helpers/omit'
import { mapData, withLists } from '@/core/request'
import { settings } from '@/core/settings'
import type { LessonType } from '../codes'
import { formOf } from '../formOf'

export type Definition = CodeOf<typeof mediaDefinitions>

export interface StoredFile {
  id: number
  url: string
  definition: Definition
}

export interface Lesson {
  courseId: number
  courseName: string
  type: LessonType
  sort: number
  verifyStatus: number
  credit: number
  /** Seconds. */
  duration: number
  courseDetailList: StoredFile[] | null
}

/** A file that was added since the form was opened; it has its media once it is stored. */
export interface AddedFile extends VideoEntry {
  mediaId?: number
}

export interface LessonForm {
  courseName: string
  /** These two of new lessons only. */
  courseDetail: string
  totalPeriod: number
  credit: number
  sort: number
  recommendNum: number
  picUrl: string
  stored: StoredFile[]
  added: AddedFile[]
}

export const idsOf = (added: readonly AddedFile[]) => added.flatMap(({ mediaId }) => mediaId ?? [])

export const loadLessons = (courseId: number) =>
  openPlatform.get<Lesson[]>(`university/course/findCourseInfo/${courseId}`)
export const loadLesson = async (id: number) =>
  mapData(
    await openPlatform.anyCode.get<
      Omit<LessonForm, 'courseDetail' | 'totalPeriod' | 'stored' | 'added'> & { courseDetailList: StoredFile[] | null }
    >(`university/course/findByCourseId/${id}`),
    ({ courseName, sort, credit, recommendNum, picUrl, courseDetailList }): LessonForm => ({
      courseName,
      courseDetail: '',
      totalPeriod: 0,
      credit,
      sort,
      recommendNum,
      picUrl,
      stored: courseDetailList ?? [],
      added: [],
    }),
  )
export const addLesson = (categoryId3: number, form: LessonForm) =>
  openPlatform.post(
    'university/course/addcourseinfo',
    formOf({ ...omit(form, 'stored', 'added'), courseDetailIdList: idsOf(form.added).join(), categoryId3 }),
  )
export const saveLesson = (
  courseId: number,
  { courseName, sort, credit, recommendNum, picUrl, stored, added }: LessonForm,
) =>
  openPlatform.post('university/course/editCourseInfo', {
    courseId,
    courseName,
    sort,
    credit,
    recommendNum,
    picUrl,
    courseDetailList: stored,
    courseDetailIdList: idsOf(added),
  })
export const deleteLesson = (id: number) => openPlatform.del(`university/course/delCourseInfo/${id}`)

/** Where a stored file is fetched as a download. */
export const downloadAddress = ({ url }: StoredFile) =>
  `${settings.openPlatformBaseUrl}university/media/upload/download?url=${encodeURIComponent(url)}`

// What stores add is looked at by the operator's people.

export interface OfferedLesson {
  id: number
  courseName: string
  picUrl: string
  courseUrl: string
  createUserName: string
  storeName: string
  verifyStatus: number
  /** `verifyStatus` by the name under which lists of content know it. */
  auditStatus: number
}
export interface OfferedLessonQuery {
  keyword: string
  verifyStatus: number | ''
}

type SentLesson = Omit<OfferedLesson, 'auditStatus'>
const withAudit = (row: SentLesson): OfferedLesson => ({ ...row, auditStatus: row.verifyStatus })

export const loadOfferedLessons = async (query: OfferedLessonQuery & PageRequest<'list'>) =>
  mapData(
    withLists(await openPlatform.post<Page<SentLesson, 'list'>>('university/course/listByStore', query), 'list'),
    ({ list, total }) => ({
      total,
      list: list.map(withAudit),
    }),
  )
// the service takes the state by this name, and lists it by the right one
export const auditLesson = (courseId: number, varifyStatus: string) =>
  openPlatform.post('university/course/updateCourseinfo', formOf({ courseId, varifyStatus }))
export const deleteOfferedLesson = (id: number) => openPlatform.del(`university/course/delByCourseId/${id}`)

export interface LessonComment {
  id: number
  courseName: string
  userName: string
  score: number | null
  comment: string
  createTime: string
  verifyStatus: number
}
const notAudited = 0

export const loadNewComments = (query: PageRequest<'list'>) =>
  openPlatform.post<Page<LessonComment, 'list'>>('university/course/find/auditComment', {
    ...query,
    verifyStatus: notAudited,
  })
export const auditComment = (id: number, varifyStatus: string) =>
  openPlatform.post('university/course/updateCourseComment', formOf({ id, varifyStatus }))
