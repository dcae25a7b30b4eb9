import type { Page } from '../../common/page'

export const categoryPage = '/tullabeeUniversity/category'
export const coursePage = '/tullabeeUniversity/course'
export const grantPage = '/roleCategory'
export const auditPage = '/tullabeeUniversity/courseAuditor'
export const commentPage = '/courseCommentAuditor'

export const coursesMenu: Page[] = [
  { directory: '商学院', name: '课程管理', key: 'courseManage', url: coursePage, roles: [] },
  { directory: '商学院', name: '课程目录', key: 'courseCategory', url: categoryPage, roles: [] },
  { directory: '商学院', name: '课程权限', url: grantPage, roles: [] },
  { directory: '商学院', name: '课程审核', key: 'courseAuditor', url: auditPage, roles: 'operator' },
  { directory: '商学院', name: '课程评论审核', url: commentPage, roles: 'operator' },
]
