import { appPushPage } from '../../common/callers'
import { today } from '../../kernel/days'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { filterRows, idsOf, mentions, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { importReport } from '../../kernel/readSheet'
import type { Studio } from '../../kernel/records'
import { studyPlanPage } from '../learners'
import { keepAwards } from '../learning/awards'
import { blankQuestion } from '../questions/records'
import { readQuestions } from '../questions/sheet'
import { isChangeableBy, isVisibleTo, ownStoreId, sideOf } from '../sides'
import { lastDayOf } from '../study-plans/progress'
import { categoryPage, coursePage } from './menu'
import { blankCourse, type Course } from './records'

const gone = refuse('该课程不存在或已删除')

export function changeableCourse(call: Call, id: unknown) {
  const course = call.collection('courses').find(id)
  return course && isChangeableBy(call, course) ? course : undefined
}

/** How many people have watched something of a course. */
function viewersOf({ collection }: Studio, { id }: Readonly<Course>) {
  const lessons = collection('lessons').where({ categoryId3: id })
  return new Set(
    lessons.flatMap((lesson) =>
      collection('studies')
        .where({ courseId: lesson.id })
        .map((one) => one.userId),
    ),
  ).size
}

/** With the category above its own. */
const filed = ({ collection }: Studio, course: Readonly<Course>) => ({
  ...course,
  categoryId1: collection('courseCategories').find(course.categoryId2)?.parentId ?? 0,
})

/** Questions can only be struck out or replaced by a sheet: those that came from here stay as they are. */
function keepQuestions({ collection }: Studio, courseId: number, sent: Fields[]) {
  const questions = collection('questions')
  const stored = questions.where({ courseId })
  const kept = new Set(sent.map(({ id }) => Number(id)))
  questions.remove(...stored.flatMap(({ id }) => (kept.has(id) ? [] : id)))
  for (const question of sent) {
    if (question.id) continue
    const { type, ...fields } = saveForm(question, blankQuestion)
    const place = { bankId: 0, courseId, score: Number(question.score) || 0, createTime: momentText() }
    questions.insert({ ...fields, ...place, type: Number(type) })
  }
}

function saveCourse(call: Call) {
  const { collection, body } = call
  const existing = body.courseId ? changeableCourse(call, body.courseId) : undefined
  if (body.courseId && !existing) return gone
  const form = saveForm(body, blankCourse)
  const [categoryId1 = 0, categoryId2 = 0] = idsOf(body.selectedCategory).map(Number)
  const storeId = existing?.storeId ?? ownStoreId(call)
  const category = collection('courseCategories').find(categoryId2)
  if (!form.courseName) return refuse('请输入课程名称')
  if (!form.picUrl) return refuse('请上传课程封面图')
  if (category?.storeId !== storeId || category.parentId !== categoryId1) return refuse('请选择课程分类')
  const fields = { ...form, categoryId2, vip: Number(body.vipValue) || 1 }
  const course =
    (existing && collection('courses').patch(existing.id, fields)) ??
    collection('courses').insert({ ...fields, storeId, clerkId: call.clerk.id, createTime: momentText() })
  keepQuestions(call, course.id, (body.questionList ?? []) as Fields[])
  return ok(null, '成功')
}

export const courseEndpoints = [
  route(
    'post',
    'university/course/findCourseHeadline',
    [coursePage, categoryPage, appPushPage, studyPlanPage],
    (call) => {
      const courses = call
        .collection('courses')
        .all()
        .filter((course) => isVisibleTo(call, course))
        .map((course) => filed(call, course))
        .toReversed()
      const found = filterRows(courses, call.body, {
        keyword: ({ courseName }, text: string) => mentions(text, courseName),
        belongType: (course, side: string) => sideOf(course) === side,
        categoryId({ categoryId1, categoryId2 }, path: unknown[]) {
          const own = [categoryId1, categoryId2]
          return path.every((id, level) => Number(id) === own[level])
        },
      })
      const rows = found.map((course) => ({ ...course, studyNum: viewersOf(call, course) }))
      return ok(pageOf(rows, call.body, 'list'))
    },
  ),
  route('get', 'university/course/findCourseHeadlineById/:id', coursePage, (call) => {
    const course = call.collection('courses').find(call.params.id)
    if (!course || !isVisibleTo(call, course)) return gone
    return ok({ ...filed(call, course), questionList: call.collection('questions').where({ courseId: course.id }) })
  }),
  route('post', 'university/course/addCourseHeadline', coursePage, saveCourse),
  route('post', 'university/course/editCourseHeadline', coursePage, saveCourse),
  route('delete', 'university/course/delCourseHeadline/:id', coursePage, (call) => {
    const { collection } = call
    const course = changeableCourse(call, call.params.id)
    if (!course) return gone
    const exam = collection('exams')
      .where({ courseId: course.id })
      .find(({ validEndTime }) => validEndTime > momentText())
    if (exam) return refuse(`考试“${exam.examName}”正在使用该课程的题目，不能删除`)
    const plan = collection('studyPlans')
      .all()
      .find((one) => one.courseIds.includes(course.id) && lastDayOf(one) >= today())
    if (plan) return refuse(`学习计划“${plan.title}”还没有结束，不能删除该课程`)
    for (const { id } of collection('lessons').where({ categoryId3: course.id }))
      collection('courseComments').removeWhere({ courseId: id })
    keepAwards(call, () => collection('lessons').removeWhere({ categoryId3: course.id }))
    collection('questions').removeWhere({ courseId: course.id })
    collection('courses').remove(course.id)
    return ok(null, '删除成功')
  }),
  route('post', 'university/course/readExcel', coursePage, async ({ form }) => {
    const sheet = await readQuestions(form.get('file'))
    if (typeof sheet === 'string') return refuse(sheet)
    const { questions, badLines } = sheet
    const report = importReport(`成功导入${questions.length}道题`, badLines)
    return questions.length ? ok(questions, report) : refuse(report)
  }),
]
