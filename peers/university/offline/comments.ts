import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows } from '../../kernel/lists'
import { servicePage } from './servicePage'

export const commentPage = '/studioCommentReview'
const mostPoints = 50

export const commentEndpoints = [
  route('post', 'studio/comment/list', commentPage, ({ collection, body }) => {
    const found = filterRows(collection('studioComments').all().toReversed(), body, { courseId: true })
    const rows = found.map(({ id, courseId, comment_info, comment_time, nick_name, status }) => {
      const course_name = collection('offlineCourses').find(courseId)?.courseName ?? ''
      return { id, course_name, comment_info, comment_time, nick_name, status }
    })
    return ok(servicePage(rows, body))
  }),
  route('post', 'studio/comment/update', commentPage, ({ collection, body }) => {
    const status = Number(body.status)
    const safflowerNum = Number(body.safflowerNum)
    if (![0, 1].includes(status)) return refuse('请选择是否展示')
    if (!Number.isInteger(safflowerNum) || safflowerNum < 0 || safflowerNum > mostPoints)
      return refuse(`奖励积分须在0-${mostPoints}之间`)
    const comment = collection('studioComments').patch(body.id, { status, safflowerNum })
    return comment ? ok() : refuse('该评论不存在或已删除')
  }),
]
