import { openPlatform } from '@/common/apis'
import { codeTable } from '@/core/blocks'

export const courseNatures = codeTable({
  large: { code: 1, text: '大课程' },
  small: { code: 2, text: '小课程' },
  byWeChat: { code: 3, text: '微信线上课' },
  ofMembers: { code: 4, text: '会员课程' },
  memberActivity: { code: 5, text: '会员活动' },
})

interface CourseChoice {
  id: number
  courseName: string
  courseProperties: number
}
export const loadCourseChoices = () => openPlatform.get<CourseChoice[]>('/studio/course/simpleList')
