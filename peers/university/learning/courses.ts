import { contentAudits } from '../../../facts/content'
import type { CourseCategory } from '../../../src/university/learner/course-browser/courses.api'
import type { OfferedLesson, ShownComment } from '../../../src/university/learner/player/player.api'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { Course, Lesson } from '../courses/records'
import { noteOpened, noteVisit, noteWatched, passedLessons } from '../courses/studies'
import { sideOf } from '../sides'
import { courseReaders } from './menu'
import { offeredCourses, offeredLesson } from './offered'

const gone = refuse('该课程不存在或已下架')

const commentsOf = ({ collection }: Studio, { id: courseId }: Readonly<Lesson>) =>
  collection('courseComments').where({ courseId, verifyStatus: contentAudits.passed })
/** How many have studied a lesson, and how many say something of it. */
export const interestIn = (studio: Studio, lesson: Readonly<Lesson>) => ({
  studyNum: new Set(
    studio
      .collection('studies')
      .where({ courseId: lesson.id })
      .map(({ userId }) => userId),
  ).size,
  commentNum: commentsOf(studio, lesson).length,
})

function catalogueEntry(call: Call, lesson: Readonly<Lesson>): OfferedLesson {
  const scores = commentsOf(call, lesson).flatMap(({ score }) => score ?? [])
  return {
    courseId: lesson.id,
    courseName: lesson.courseName,
    courseUrl: call.collection('media').find(lesson.mediaIds[0])?.url ?? '',
    picUrl: lesson.picUrl,
    score: scores.length ? Math.round((sumOf(scores, (score) => score) * 10) / scores.length) / 10 : null,
    ...interestIn(call, lesson),
  }
}

function treeOf({ collection }: Call, courses: readonly Readonly<Course>[], side: string): CourseCategory[] {
  const categories = collection('courseCategories').all()
  const below = (parentId: number): CourseCategory[] =>
    categories
      .filter((category) => category.parentId === parentId && sideOf(category) === side)
      .toSorted((one, other) => one.sort - other.sort)
      .map(({ id, categoryName }) => {
        const children = parentId ? [] : below(id)
        const own = courses.filter(({ categoryId2 }) => categoryId2 === id).length
        return {
          value: id,
          label: categoryName,
          children,
          courseTotal: own + sumOf(children, (one) => one.courseTotal),
        }
      })
  return below(0)
}

const ofSide = (call: Call, side: unknown) => offeredCourses(call).filter((course) => sideOf(course) === side)

export const studyEndpoints = [
  route('get', 'universityApi/course/category', courseReaders, (call) => {
    const side = String(call.query.belongType)
    const tree = treeOf(call, ofSide(call, side), side)
    // other stores' categories are nobody else's business
    const own = new Set(
      call
        .collection('courseCategories')
        .all()
        .filter(({ storeId }) => side === 'A' || storeId === call.store.id)
        .map(({ id }) => id),
    )
    return ok(tree.filter(({ value }) => own.has(value)))
  }),
  route('post', 'universityApi/course/list', courseReaders, (call) => {
    const { collection, body } = call
    const found = filterRows(ofSide(call, body.belongType), body, {
      category1: ({ categoryId2 }, id: unknown) =>
        collection('courseCategories').find(categoryId2)?.parentId === Number(id),
      category2: 'categoryId2',
      keyword: ({ courseName, clerkId }, text: string) =>
        mentions(text, courseName, collection('clerks').find(clerkId)?.name),
    })
    return ok(
      pageOf(
        found.map(({ id, picUrl, courseName }) => ({ id, picUrl, courseName })),
        body,
        'list',
      ),
    )
  }),
  route('get', 'universityApi/course/find/findById', courseReaders, (call) => {
    const { courseId, isBigCourse } = call.query
    noteVisit(call, call.clerk.id)
    if (String(isBigCourse) === '1') {
      const course = offeredCourses(call).find(({ id }) => id === Number(courseId))
      return course ? ok(passedLessons(call, course.id).map((lesson) => catalogueEntry(call, lesson))) : gone
    }
    const lesson = offeredLesson(call, courseId)
    return lesson ? ok([catalogueEntry(call, lesson)]) : gone
  }),
  route('get', 'universityApi/course/find/comment', courseReaders, (call) => {
    const lesson = offeredLesson(call, call.query.courseId)
    if (!lesson) return gone
    // a player asks for them with each lesson that it opens
    noteOpened(call, call.clerk.id, lesson)
    const rows = commentsOf(call, lesson)
      .toReversed()
      .map(({ userId, createTime, comment }): ShownComment => {
        const writer = call.collection('clerks').find(userId)
        return { profilePicture: writer?.headUrl ?? '', userName: writer?.name ?? '', createTime, comment }
      })
    const { page, size } = call.query
    return ok(pageOf(rows, { page, pageSize: size }, 'list'))
  }),
  route('post', 'universityApi/course/add/comment', courseReaders, (call) => {
    const { body, clerk } = call
    const lesson = offeredLesson(call, body.courseId)
    const comment = String(body.comment ?? '').trim()
    if (!lesson) return gone
    if (!comment) return refuse('请输入评论内容~')
    if (comment.length > 255) return refuse('评论内容不能超过255字')
    const score = body.score ? Math.min(5, Math.max(1, Number(body.score))) : null
    const about = { courseId: lesson.id, userId: clerk.id }
    call
      .collection('courseComments')
      .insert({ ...about, score, comment, verifyStatus: contentAudits.waiting, createTime: momentText() })
    return ok(null, '评论成功')
  }),
  route('post', 'universityApi/course/learning', courseReaders, (call) => {
    const lesson = offeredLesson(call, call.body.courseId)
    const position = Number(call.body.lengthTime)
    if (!lesson || !(position >= 0)) return gone
    noteWatched(call, call.clerk.id, lesson, { position, isAtEnd: Number(call.body.status) === 1 })
    return ok()
  }),
]
