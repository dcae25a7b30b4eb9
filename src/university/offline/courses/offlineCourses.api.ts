import { codeTable, withoutPageSize, type Page, type PageRequest } from '@/core/blocks'
import { callApi, get, post, openPlatform, withLists } from '@/core/request'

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

export interface OfflineCourse extends CourseForm {
  id: number
  studyNum: number
  headmasterName: string | null
  lecturerNames: string | null
  browseRecord: number
}

const call = <T = unknown>(request: Parameters<typeof callApi>[1]) => callApi<T>(openPlatform, request)

export const loadCourses = (query: { courseName: string } & PageRequest) =>
  call<Page<OfflineCourse>>(post('/studio/course/list', withoutPageSize(query)))
export async function loadCourse(id: number) {
  const request = get(`/studio/course/findById/${id}`)
  const result = await callApi<CourseForm>(openPlatform, request, { asTexts: ['status'] })
  return withLists(result, 'lecturerArr', 'videos', 'audio')
}
export const saveCourse = (form: CourseForm) => call(post('/studio/course/save', form))
export const deleteCourse = (id: number) => call(post(`/studio/course/del/${id}`))

interface Person {
  id: number
  name: string
}
export const loadLecturers = () => call<Person[]>(get('/studio/course/lecturer?status=1'))
export const loadHeadTeachers = () => call<Person[]>(get('/studio/course/headMaster?status=1'))
export const loadCourseTypes = () => call<{ id: number; typeName: string }[]>(get('/studio/course/type/list?status=1'))
export const loadCategories = () =>
  call<{ id: number; className: string }[]>(get('/studio/course/classify/list?status=0'))
