import { openPlatform } from '@/common/apis'
import { uploadTo } from '@/common/uploads'
import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import { mapData, post } from '@/core/request'
import type { courseAudiences } from '../codes'
import type { QuestionRecord } from '../questions/question'
import type { Side } from '../sides'

export const courseTypes = codeTable({
  film: { code: 1, text: '视频', color: 'primary' },
  sound: { code: 2, text: '音频', color: 'success' },
})
export const isFilmCourse = ({ courseType }: Pick<Course, 'courseType'>) => courseTypes.is(courseType, 'film')

export interface Course {
  id: number
  courseName: string
  courseType: CodeOf<typeof courseTypes>
  picUrl: string
  studyNum: number
}

export interface CourseForm {
  courseType: CodeOf<typeof courseTypes>
  courseName: string
  /** The ids of the first-level and the second-level category. */
  selectedCategory: number[]
  vipValue: CodeOf<typeof courseAudiences>
  labelIdList: number[]
  recommendNum: number
  sort: number
  picUrl: string
  postUrl: string
  courseDescription: string
  /** As the service sent them: fields of its own travel back. */
  questionList: QuestionRecord[]
}

interface StoredCourse extends Omit<CourseForm, 'selectedCategory' | 'vipValue' | 'labelIdList' | 'questionList'> {
  categoryId1: number
  categoryId2: number
  vip: CourseForm['vipValue']
  labelIdList: number[] | null
  questionList: QuestionRecord[] | null
}

export interface CourseQuery {
  keyword: string
  /** The ids of the chosen category and of the one above it. */
  categoryId: number[]
  belongType: Side
}

export const loadCourses = (query: CourseQuery & PageRequest<'list'>) =>
  openPlatform.post<Page<Course, 'list'>>('university/course/findCourseHeadline', query)
export const loadCourse = async (id: number) =>
  mapData(
    await openPlatform.anyCode.get<StoredCourse>(`university/course/findCourseHeadlineById/${id}`),
    (course): CourseForm => ({
      courseType: course.courseType,
      courseName: course.courseName,
      // its category may be gone: it needs another one then
      selectedCategory: course.categoryId1 && course.categoryId2 ? [course.categoryId1, course.categoryId2] : [],
      vipValue: course.vip,
      labelIdList: course.labelIdList ?? [],
      recommendNum: course.recommendNum,
      sort: course.sort,
      picUrl: course.picUrl,
      postUrl: course.postUrl ?? '',
      courseDescription: course.courseDescription ?? '',
      questionList: course.questionList ?? [],
    }),
  )
export const saveCourse = (form: CourseForm, courseId?: number) =>
  openPlatform.send(
    courseId
      ? post('university/course/editCourseHeadline', { ...form, courseId })
      : post('university/course/addCourseHeadline', form),
  )
export const deleteCourse = (id: number) => openPlatform.del(`university/course/delCourseHeadline/${id}`)

/** The questions of a spreadsheet; nothing is stored yet. */
export function readQuestionSheet(file: File) {
  const form = new FormData()
  form.append('file', file, file.name)
  return openPlatform.post<QuestionRecord[]>('university/course/readExcel', form)
}

export const uploadPicture = uploadTo('sorvane/file/img/13')
