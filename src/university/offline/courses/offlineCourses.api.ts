import { openPlatform } from '@/common/apis'
import { codeTable, withoutPageSize, type Page, type PageRequest } from '@/core/blocks'
import { withLists } from '@/core/request'

type Id = number | ''

export const layouts = codeTable([
  { code: 0, text: '左图右文' },
  { code: 1, text: 'banner' },
])

export interface CourseForm {
  id: Id
  courseName: string
  referencePrice: number | ''
  courseType: Id
  courseClassify: Id
  score: number | ''
  /** Learners that are shown beside the real ones. */
  virtualNum: number | ''
  lecturerArr: number[]
  headmaster: Id
  picUrl: string
  /** Background of the poster that shares the course. */
  shareUrl: string
  courseProperties: Id
  categoryTypes: Id
  courseDetail: string
  /** The videos only travel with the record, as the audio does. */
  videos: unknown[]
  audio: unknown[]
  status: string
}

export interface OfflineCourse extends Pick<
  CourseForm,
  'courseName' | 'referencePrice' | 'score' | 'virtualNum' | 'picUrl' | 'shareUrl' | 'courseProperties'
> {
  id: number
  studyNum: number
  headmasterName: string | null
  lecturerNames: string | null
  browseRecord: number
}

export const loadCourses = (query: { courseName: string } & PageRequest) =>
  openPlatform.post<Page<OfflineCourse>>('/studio/course/list', withoutPageSize(query), { fields: { status: 'text' } })
export async function loadCourse(id: number) {
  const result = await openPlatform.get<CourseForm>(`/studio/course/findById/${id}`, undefined, {
    fields: { status: 'text' },
  })
  return withLists(result, 'lecturerArr', 'videos', 'audio')
}
export const saveCourse = (form: CourseForm) => openPlatform.post('/studio/course/save', form)
export const deleteCourse = (id: number) => openPlatform.post(`/studio/course/del/${id}`)

interface Person {
  id: number
  name: string
}
export const loadLecturers = () => openPlatform.get<Person[]>('/studio/course/lecturer?status=1')
export const loadHeadTeachers = () => openPlatform.get<Person[]>('/studio/course/headMaster?status=1')
export const loadCourseTypes = () =>
  openPlatform.get<{ id: number; typeName: string }[]>('/studio/course/type/list?status=1')
export const loadCategories = () =>
  openPlatform.get<{ id: number; className: string }[]>('/studio/course/classify/list?status=0')
