import type { Page, PageRequest } from '@/core/blocks'
import { callApi, get, post, openPlatform } from '@/core/request'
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
  category1: number | ''
  category2: number | ''
  keyword: string
}

export const loadCategories = (belongType: Side) =>
  callApi<CourseCategory[]>(openPlatform, get('universityApi/course/category', { belongType }))
export const loadCourses = (belongType: Side, query: CourseQuery & PageRequest<'list'>) =>
  callApi<Page<OfferedCourse, 'list'>>(openPlatform, post('universityApi/course/list', { ...query, belongType }))

/** Where a whole course is watched, from its first lesson. */
export const courseLink = (id: number) => ({ name: 'filmVideoPlan', query: { id, smallId: '1' } })
