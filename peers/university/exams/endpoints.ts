import { momentOf } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { amountOf } from '../../kernel/money'
import { askedLearners, examPage, learnersNamed } from '../learners'
import { keepAwards } from '../learning/awards'
import { isChangeableBy, isVisibleTo, ownStoreId } from '../sides'
import { nameParticipants, paperSums, periodStateOf, removeExam } from './attempts'
import { mark, resultOf } from './marking'
import { blankExam, type Exam } from './records'

const gone = refuse('该考试不存在或已删除')
const attemptGone = refuse('该员工已不在考试名单中')
const notHandedIn = refuse('该员工还没有交卷')

function changeableExam(call: Call, id: unknown) {
  const exam = call.collection('exams').find(id)
  return exam && isChangeableBy(call, exam) ? exam : undefined
}
function changeableAttempt(call: Call, id: unknown) {
  const attempt = call.collection('examUsers').find(id)
  return attempt && changeableExam(call, attempt.examId) ? attempt : undefined
}

const examRow = (call: Call, exam: Readonly<Exam>) => ({
  ...exam,
  ...paperSums(call, exam),
  examStatus: periodStateOf(exam),
})

/** The courses whose questions an exam can ask. */
const papersOf = (call: Call) =>
  call
    .collection('courses')
    .all()
    .filter((course) => isVisibleTo(call, course))
    .map(({ id, courseName }) => ({ id, courseName, ...paperSums(call, { courseId: id }) }))
    .filter(({ questionNum }) => questionNum)

function readExam({ body }: Call) {
  const form = saveForm(body, blankExam)
  return { ...form, validStartTime: momentOf(form.validStartTime), validEndTime: momentOf(form.validEndTime) }
}

function faultOf(call: Call, exam: typeof blankExam, userIds: number[]) {
  if (!exam.examName) return '考试名称不能为空'
  if (!papersOf(call).some(({ id }) => id === exam.courseId)) return '请选择试卷'
  if (!exam.validStartTime || !(exam.validStartTime < exam.validEndTime)) return '请选择有效时间'
  if (!(exam.duration >= 1)) return '请输入限时分钟'
  if (!(exam.passCredit >= 0)) return '请输入通过学分奖励'
  if (!(exam.passScore > 0)) return '请输入通过分数'
  return userIds.length ? undefined : '请选择需要考试的人员'
}

const sentIds = ({ body }: Call) => ((body.examUserList ?? []) as { userId: number }[]).map(({ userId }) => userId)

function addExam(call: Call) {
  const exam = readExam(call)
  const userIds = askedLearners(call, sentIds(call))
  const fault = faultOf(call, exam, userIds)
  if (fault) return refuse(fault)
  const made = { storeId: ownStoreId(call), planId: 0, clerkId: call.clerk.id, createTime: momentText() }
  nameParticipants(call, call.collection('exams').insert({ ...exam, ...made }).id, userIds)
  return ok(null, '添加成功')
}

function changeExam(call: Call) {
  const existing = changeableExam(call, call.body.id)
  if (!existing) return gone
  const attempts = call.collection('examUsers').where({ examId: existing.id })
  const exam = readExam(call)
  const asked = attempts.map(({ userId }) => userId)
  const userIds = askedLearners(call, sentIds(call), asked)
  const fault = faultOf(call, exam, userIds)
  if (fault) return refuse(fault)
  // they may have begun while the form was open
  const begun = attempts.flatMap(({ userId, userStartTime }) =>
    userStartTime && !userIds.includes(userId) ? userId : [],
  )
  const names = learnersNamed(call, begun).map(({ userName }) => userName)
  if (names.length) return refuse(`${names.join('、')}已经开始考试，不能移除`)
  call.collection('exams').patch(existing.id, exam)
  nameParticipants(call, existing.id, userIds)
  return ok(null, '修改成功')
}

type Marks = { examQuestionId: number; score?: number | string }[]

/** Points for essays. Those that an essay has stay: somebody else may be marking the same paper. */
function saveMarks(call: Call) {
  const { collection, body } = call
  const attempt = changeableAttempt(call, body.examUserId)
  if (!attempt) return attemptGone
  if (!attempt.submitTime) return notHandedIn
  const questions = collection('examQuestions').where({ examUserId: attempt.id })
  const marks = ((body.readList ?? []) as Marks).map(({ examQuestionId, score }) => ({
    place: questions.findIndex(({ id }) => id === examQuestionId),
    userScore: amountOf(score),
  }))
  for (const { place, userScore } of marks) {
    const question = questions[place]
    if (!question) return refuse('该题目不存在')
    if (userScore === undefined || userScore > question.questionScore)
      return refuse(`第${place + 1}题的得分应在0到${question.questionScore}之间`)
    if (!mark(question).isRead && question.userScore !== userScore) return refuse(`第${place + 1}题已由同事批阅`)
  }
  for (const { place, userScore } of marks) collection('examQuestions').patch(questions[place]!.id, { userScore })
  return ok(null, '批阅成功')
}

export const examEndpoints = [
  route('post', 'university/exam/list', examPage, (call) => {
    const exams = call
      .collection('exams')
      .all()
      .filter((exam) => isChangeableBy(call, exam))
      .map((exam) => examRow(call, exam))
      .toReversed()
    return ok(pageOf(filterRows(exams, call.body, { examName: true }), call.body, 'list'))
  }),
  route('get', 'university/exam/detail/:id', examPage, (call) => {
    const exam = changeableExam(call, call.params.id)
    if (!exam) return gone
    const people = call.collection('examUsers').where({ examId: exam.id })
    return ok({
      ...examRow(call, exam),
      courseDetail: papersOf(call).find(({ id }) => id === exam.courseId) ?? null,
      examUserDetailList: learnersNamed(
        call,
        people.map(({ userId }) => userId),
      ),
    })
  }),
  route('post', 'university/exam/save', examPage, addExam),
  route('post', 'university/exam/update', examPage, changeExam),
  route('get', 'university/exam/delete/:id', examPage, (call) => {
    const exam = changeableExam(call, call.params.id)
    if (!exam) return gone
    keepAwards(call, () => removeExam(call, exam.id))
    return ok(null, '删除成功')
  }),
  route('get', 'university/exam/courseQuestion/count', examPage, (call) =>
    ok(filterRows(papersOf(call), call.query, { courseName: true })),
  ),

  route('post', 'university/exam/userList', examPage, (call) => {
    const exam = changeableExam(call, call.body.examId)
    if (!exam) return gone
    const people = call
      .collection('examUsers')
      .where({ examId: exam.id })
      .flatMap((attempt) =>
        learnersNamed(call, [attempt.userId]).map((person) => ({
          examUserId: attempt.id,
          ...person,
          ...resultOf(call, attempt),
        })),
      )
    return ok(filterRows(people, call.body, { userName: true, account: true, storeId: true }))
  }),
  route('post', 'university/exam/user/examQuestion', examPage, (call) => {
    const attempt = changeableAttempt(call, call.body.examUserId)
    if (!attempt) return attemptGone
    // who marks may be taking the exam too
    if (!attempt.submitTime) return notHandedIn
    const questions = call
      .collection('examQuestions')
      .where({ examUserId: attempt.id })
      .map((question) => ({
        ...question,
        examQuestionId: question.id,
        userId: attempt.userId,
        ...mark(question),
      }))
    return ok(pageOf(questions, call.body, 'list'))
  }),
  route('post', 'university/exam/read', examPage, saveMarks),
]
