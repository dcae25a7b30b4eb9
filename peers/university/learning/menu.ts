import type { Page } from '../../common/page'

/** Whoever has it may call all that learners do, for themselves. */
export const learnerPage = '/ShadowHome'

const onlineCoursePage = '/onlineCourseList'
/** Who looks at courses. */
export const courseReaders = [learnerPage, onlineCoursePage]

export const learningMenu: Page[] = [
  { directory: '商学院', name: '在线学习', url: learnerPage, roles: 'everybody' },
  { directory: '商学院', name: '线上课程', url: onlineCoursePage, roles: 'everybody' },
]
