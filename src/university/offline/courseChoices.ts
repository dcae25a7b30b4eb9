import { codeTable } from '@/core/blocks'
import { callApi, get, openPlatform } from '@/core/request'

export const byWeChat = 3
export const courseNatures = codeTable([
  { code: 1, text: '大课程' },
  { code: 2, text: '小课程' },
  { code: byWeChat, text: '微信线上课' },
  { code: 4, text: '会员课程' },
  { code: 5, text: '会员活动' },
])

export interface CourseChoice {
  id: number
  courseName: string
  courseProperties: number
}
export const loadCourseChoices = () => callApi<CourseChoice[]>(openPlatform, get('/studio/course/simpleList'))
