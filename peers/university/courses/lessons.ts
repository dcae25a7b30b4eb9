import { contentAudits } from '../../../facts/content'
import { isOperator } from '../../common/organisation/access'
import { downloadOf } from '../../files/storedFile'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, idsOf, mentions, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { keepAwards } from '../learning/awards'
import { isVisibleTo, sideOf } from '../sides'
import { changeableCourse } from './courses'
import { auditPage, commentPage, coursePage } from './menu'
import { blankLesson, type Lesson } from './records'

const gone = refuse('该课程视频不存在或已删除')

const filesOf = ({ collection }: Studio, { mediaIds }: Readonly<Lesson>) =>
  mediaIds.flatMap((id) => collection('media').find(id) ?? [])

function changeableLesson(call: Call, id: unknown) {
  const lesson = call.collection('lessons').find(id)
  return lesson && changeableCourse(call, lesson.categoryId3) ? lesson : undefined
}

/** The media that a request names, as far as they are stored. */
const storedIds = ({ collection }: Studio, sent: unknown) =>
  idsOf(sent).flatMap((id) => collection('media').find(id)?.id ?? [])

function readLesson(sent: object) {
  const { credit, sort, recommendNum, ...form } = saveForm(sent, blankLesson)
  return { ...form, credit: Number(credit), sort: Number(sort), recommendNum: Number(recommendNum) }
}

const mostCredits = 20
function faultOf({ courseName, picUrl, credit }: ReturnType<typeof readLesson>) {
  if (!courseName || !picUrl) return '请填写课程名称和封面图'
  return credit >= 0 && credit <= mostCredits ? undefined : `课程学分应为0到${mostCredits}`
}

function addLesson(call: Call) {
  const { collection, clerk } = call
  const sent = Object.fromEntries(call.form)
  const course = changeableCourse(call, sent.categoryId3)
  const mediaIds = storedIds(call, sent.courseDetailIdList)
  const form = readLesson(sent)
  if (!course) return refuse('该课程不存在或已删除')
  if (!mediaIds.length) return refuse('请先上传课程视频')
  const fault = faultOf(form)
  if (fault) return refuse(fault)
  const lesson = {
    ...form,
    categoryId3: course.id,
    courseDetail: String(sent.courseDetail ?? ''),
    totalPeriod: Number(sent.totalPeriod) || 0,
    mediaIds,
    // the operator's own need no audit
    verifyStatus: isOperator(call) ? contentAudits.passed : contentAudits.waiting,
    clerkId: clerk.id,
    createTime: momentText(),
  }
  keepAwards(call, () => collection('lessons').insert(lesson))
  return ok(null, '创建成功')
}

function saveLesson(call: Call) {
  const lesson = changeableLesson(call, call.body.courseId)
  if (!lesson) return gone
  const form = readLesson(call.body)
  const fault = faultOf(form)
  if (fault) return refuse(fault)
  const mediaIds = [...new Set([...lesson.mediaIds, ...storedIds(call, call.body.courseDetailIdList)])]
  call.collection('lessons').patch(lesson.id, { ...form, mediaIds })
  return ok(null, '保存成功')
}

function deleteLesson(call: Call) {
  const lesson = changeableLesson(call, call.params.id)
  if (!lesson) return gone
  call.collection('courseComments').removeWhere({ courseId: lesson.id })
  keepAwards(call, () => call.collection('lessons').remove(lesson.id))
  return ok(null, '删除成功')
}

const decisions: number[] = [contentAudits.passed, contentAudits.refused]

export const lessonEndpoints = [
  route('get', 'university/course/findCourseInfo/:id', coursePage, (call) => {
    const { collection, params } = call
    const course = collection('courses').find(params.id)
    if (!course || !isVisibleTo(call, course)) return refuse('该课程不存在或已删除')
    const lessons = collection('lessons').where({ categoryId3: course.id })
    return ok(
      lessons
        .toSorted((one, other) => one.sort - other.sort)
        .map((lesson) => ({
          courseId: lesson.id,
          courseName: lesson.courseName,
          type: course.courseType - 1,
          sort: lesson.sort,
          verifyStatus: lesson.verifyStatus,
          credit: lesson.credit,
          duration: lesson.totalPeriod,
          courseDetailList: filesOf(call, lesson),
        })),
    )
  }),
  route('post', 'university/course/addcourseinfo', coursePage, addLesson),
  route('get', 'university/course/findByCourseId/:id', coursePage, (call) => {
    const lesson = changeableLesson(call, call.params.id)
    return lesson ? ok({ ...lesson, courseDetailList: filesOf(call, lesson) }) : gone
  }),
  route('post', 'university/course/editCourseInfo', coursePage, saveLesson),
  route('delete', 'university/course/delCourseInfo/:id', coursePage, deleteLesson),
  // a navigation carries no session; only media are served, and nothing else by its address
  route('get', 'university/media/upload/download', 'open', ({ query, collection, services }) => {
    const [media] = collection('media').where({ url: query.url })
    return media ? downloadOf(services, media.url, `${media.name}${/\.\w+(?=\?|$)/.exec(media.url)?.[0] ?? ''}`) : gone
  }),

  route('post', 'university/course/listByStore', auditPage, (call) => {
    const { collection, body } = call
    const rows = collection('lessons')
      .all()
      .toReversed()
      .flatMap((lesson) => {
        const course = collection('courses').find(lesson.categoryId3)
        if (!course || sideOf(course) === 'A') return []
        const { id, courseName, picUrl, verifyStatus, clerkId } = lesson
        return {
          id,
          courseName,
          picUrl,
          verifyStatus,
          courseUrl: filesOf(call, lesson)[0]?.url ?? '',
          createUserName: collection('clerks').find(clerkId)?.name ?? '',
          storeName: collection('stores').find(course.storeId)?.name ?? '',
        }
      })
    const found = filterRows(rows, body, {
      keyword: ({ courseName, storeName }, text: string) => mentions(text, courseName, storeName),
      verifyStatus: true,
    })
    return ok(pageOf(found, body, 'list'))
  }),
  route('post', 'university/course/updateCourseinfo', auditPage, (call) => {
    const { form, collection } = call
    const lesson = collection('lessons').find(form.get('courseId'))
    const verifyStatus = Number(form.get('varifyStatus'))
    if (!lesson) return gone
    if (!decisions.includes(verifyStatus)) return refuse('审核状态不正确')
    if (lesson.verifyStatus === contentAudits.passed) return refuse('该课程已审核通过')
    keepAwards(call, () => collection('lessons').patch(lesson.id, { verifyStatus }))
    return ok(null, '操作成功')
  }),
  route('delete', 'university/course/delByCourseId/:id', auditPage, deleteLesson),

  route('post', 'university/course/find/auditComment', commentPage, ({ collection, body }) => {
    const comments = filterRows(collection('courseComments').all().toReversed(), body, { verifyStatus: true })
    const rows = comments.map(({ courseId, userId, ...comment }) => ({
      ...comment,
      courseName: collection('lessons').find(courseId)?.courseName ?? '',
      userName: collection('clerks').find(userId)?.name ?? '',
    }))
    return ok(pageOf(rows, body, 'list'))
  }),
  route('post', 'university/course/updateCourseComment', commentPage, ({ form, collection }) => {
    const comment = collection('courseComments').find(form.get('id'))
    const verifyStatus = Number(form.get('varifyStatus'))
    if (!comment) return refuse('该评论不存在或已删除')
    if (!decisions.includes(verifyStatus)) return refuse('审核状态不正确')
    if (comment.verifyStatus !== contentAudits.waiting) return refuse('该评论已审核')
    collection('courseComments').patch(comment.id, { verifyStatus })
    return ok(null, '操作成功')
  }),
]
