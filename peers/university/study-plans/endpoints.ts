import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { idsOf, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { progressOf, type Progress } from '../courses/studies'
import { nameParticipants, paperSums, removeExam } from '../exams/attempts'
import { blankExam } from '../exams/records'
import { askedLearners, learnersNamed, studyPlanPage } from '../learners'
import { keepAwards } from '../learning/awards'
import { isChangeableBy, isVisibleTo, ownStoreId } from '../sides'
import { lastDayOf, lessonsOf, planProgress, planState, together } from './progress'
import { blankStudyPlan, type StudyPlan } from './records'

const gone = refuse('该学习计划不存在或已删除')

function changeablePlan(call: Call, id: unknown) {
  const plan = call.collection('studyPlans').find(id)
  return plan && isChangeableBy(call, plan) ? plan : undefined
}

const stateOf = (progress: Progress, plan: Readonly<StudyPlan>) => ({
  progress: progress.percent,
  status: planState(progress, plan),
})

const planRow = (studio: Studio, plan: Readonly<StudyPlan>) => ({
  id: plan.id,
  title: plan.title,
  createTime: plan.createTime,
  endTime: lastDayOf(plan),
  status: planState(together(plan.userIds.map((userId) => planProgress(studio, plan, userId))), plan),
  credits: plan.credits,
  NAME: studio.collection('clerks').find(plan.clerkId)?.name ?? '',
  number: plan.userIds.length,
})

const mostCredits = 20

/** The exam with which a plan ends, as it was sent, or why it can't be held. */
function readExam(call: Call, courseId: number) {
  const { body } = call
  const { duration, passScore, passCredit } = saveForm(body, { duration: 0, passScore: 0, passCredit: 0 })
  if (!paperSums(call, { courseId }).questionNum) return '该课程没有考题，不能选择考试'
  if (!(Number(duration) >= 1)) return '请填写单次限时'
  if (!(Number(body.passScore) >= 0)) return '请填写通过分数'
  if (!(Number(passCredit) >= 0)) return '请填写通过学分奖励'
  return { courseId, duration: Number(duration), passScore: Number(passScore), passCredit: Number(passCredit) }
}

/** A plan may end with an exam, which is then one like any other. */
function addPlan(call: Call) {
  const { collection, body, clerk } = call
  const form = saveForm(body, blankStudyPlan)
  const courseIds = idsOf(form.courseIds).flatMap((id) => {
    const course = collection('courses').find(id)
    return course && isVisibleTo(call, course) ? course.id : []
  })
  const userIds = askedLearners(call, form.userIds)
  const isExam = Number(form.isExam)
  if (!form.title) return refuse('请填写学习计划名称')
  if (!Number(form.endTimestamp)) return refuse('请选择完成时间')
  if (!(Number(form.credits) >= 0 && Number(form.credits) <= mostCredits)) return refuse('学分应为0到20')
  if (!courseIds.length) return refuse('请选择课程')
  if (!userIds.length) return refuse('请选择学习人员')
  const exam = isExam ? readExam(call, courseIds[0]!) : undefined
  if (typeof exam === 'string') return refuse(exam)

  const made = { storeId: ownStoreId(call), clerkId: clerk.id, createTime: momentText() }
  const plan = collection('studyPlans').insert({ ...form, ...made, courseIds, userIds, isExam, extendedTo: '' })
  if (!exam) return ok(null, '操作成功')
  const { id: examId } = collection('exams').insert({
    ...blankExam,
    ...made,
    ...exam,
    planId: plan.id,
    examName: `${plan.title}考试`,
    validStartTime: plan.createTime,
    validEndTime: `${lastDayOf(plan)} 23:59:59`,
  })
  nameParticipants(call, examId, userIds)
  return ok(null, '操作成功')
}

/** The plan's exam goes along unless somebody has begun it. */
function removePlan(call: Call) {
  const { collection } = call
  const plan = changeablePlan(call, call.params.id)
  if (!plan) return gone
  for (const { id: examId } of collection('exams').where({ planId: plan.id })) {
    const isBegun = collection('examUsers')
      .where({ examId })
      .some(({ userStartTime }) => userStartTime)
    if (!isBegun) removeExam(call, examId)
  }
  keepAwards(call, () => collection('studyPlans').remove(plan.id))
  return ok()
}

export const studyPlanEndpoints = [
  route('get', 'university/studyplan/list/:page', studyPlanPage, (call) => {
    const plans = call
      .collection('studyPlans')
      .all()
      .filter((plan) => isChangeableBy(call, plan))
      .toReversed()
    const page = pageOf(plans, { ...call.query, pageNum: call.params.page }, 'list')
    return ok({ ...page, list: page.list.map((plan) => planRow(call, plan)) })
  }),
  route('post', 'university/studyplan/addPlanCourse', studyPlanPage, addPlan),
  route('delete', 'university/studyplan/del/:id', studyPlanPage, removePlan),
  route('get', 'university/course/findQuestion/:id', studyPlanPage, ({ params, ...call }) => {
    const course = call.collection('courses').find(params.id)
    if (!course || !isVisibleTo(call, course)) return refuse('该课程不存在或已删除')
    return ok(call.collection('questions').where({ courseId: course.id }))
  }),

  route('post', 'university/studyplan/studyPlanInfo/list/:page', studyPlanPage, (call) => {
    const plan = changeablePlan(call, call.form.get('planId'))
    if (!plan) return gone
    const people = learnersNamed(call, plan.userIds).map(({ userId, userName }) => ({
      userId,
      userName,
      ...stateOf(planProgress(call, plan, userId), plan),
    }))
    return ok(pageOf(people, { pageNum: call.params.page, pageSize: call.form.get('pageSize') }, 'list'))
  }),
  route('post', 'university/studyplan/studyPlanUserInfo/list', studyPlanPage, (call) => {
    const plan = changeablePlan(call, call.form.get('planId'))
    const userId = Number(call.form.get('userId'))
    if (!plan?.userIds.includes(userId)) return gone
    return ok(
      lessonsOf(call, plan).map((lesson) => {
        const progress = progressOf(call, userId, lesson)
        return {
          courseId: lesson.id,
          courseName: lesson.courseName,
          ...stateOf(progress, plan),
          totalPeriod: progress.seconds,
        }
      }),
    )
  }),
]
