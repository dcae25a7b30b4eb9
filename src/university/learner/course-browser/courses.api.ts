import { openPlatform } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import type { Side } from '../../sides'

export interface CourseCategory {
  value: number
  label: string
  courseTotal: number
  children: CourseCategory[]
}
export interface OfferedCourse {
  id: number
  picUrl: string
  courseName: string
}
/** Made by the last choice alone: a category of one of the two levels, or a keyword. */
export interface CourseQuery {
  category1: number | '' | null
  category2: number | '' | null
  keyword: string
}

/** One without any below it may come without the list of them. */
export const loadCategories = async (belongType: Side) =>
  mapData(
    await openPlatform.anyCode.get<
      (Omit<CourseCategory, 'children'> & { children?: CourseCategory[] | null })[] | null
    >('universityApi/course/category', { belongType }, { fields: { value: 'number' } }),
    (tops) => tops?.map((top): CourseCategory => ({ ...top, children: top.children ?? [] })),
  )
export const loadCourses = (belongType: Side, query: CourseQuery & PageRequest<'list'>) =>
  openPlatform.anyCode.post<Page<OfferedCourse, 'list'>>('universityApi/course/list', { ...query, belongType })

/** Where a whole course is watched, from its first lesson. */
export const courseLink = (id: number) => ({ name: 'filmVideoPlan', query: { id, smallId: '1' } })
