import { examPeriods } from '../../../facts/university'
import type {
  AttemptQuestion,
  FinishedExam,
  FinishedQuestion,
  SentAnswer,
  UserExam,
} from '../../../src/university/learner/exam/exam.api'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { cents, sumOf, yuan } from '../../kernel/money'
import { beginAttempt, paperSums, periodStateOf } from '../exams/attempts'
import { mark, resultOf, termsOf } from '../exams/marking'
import type { ExamQuestion, ExamUser } from '../exams/records'
import { learnerPage } from './menu'

type Attempt = Readonly<ExamUser>

const gone = refuse('该考试不存在或已删除')
const notBegun = refuse('该考试还未开始，请稍后再试！')
const over = refuse('该考试已结束')
const empty = refuse('该考试还没有考题，请联系出题人')
const handedIn = refuse('答卷已提交')
const notHandedIn = refuse('交卷后才能查看答卷')

const examOf = ({ collection }: Call, { examId }: Attempt) => collection('exams').find(examId)!
const questionsOf = ({ collection }: Call, { id: examUserId }: Attempt) =>
  collection('examQuestions').where({ examUserId })

/** An endpoint about one attempt, which only its own learner gets an answer from. */
const ofAttempt = (
  method: 'get' | 'post',
  path: string,
  answer: (call: Call, attempt: Attempt) => ReturnType<typeof ok>,
) =>
  route(method, `universityApi/exam/${path}`, learnerPage, (call) => {
    const id = call.params.id ?? call.query.examUserId ?? call.body.examUserId
    const attempt = call.collection('examUsers').find(id)
    return attempt?.userId === call.clerk.id ? answer(call, attempt) : gone
  })

function examRow(call: Call, attempt: Attempt) {
  const exam = examOf(call, attempt)
  const { examName, courseId, validStartTime, validEndTime, duration } = exam
  const { passScore, passCredit } = termsOf(call, attempt)
  const points = yuan(sumOf(questionsOf(call, attempt), ({ questionScore }) => cents(questionScore)))
  const { status, score } = resultOf(call, attempt)
  return {
    examUserId: attempt.id,
    examId: exam.id,
    examName,
    courseId,
    duration,
    passScore,
    passCredit,
    score,
    validStartTime,
    validEndTime,
    examStartTime: validStartTime,
    examEndTime: validEndTime,
    totalScore: attempt.userStartTime ? points : paperSums(call, exam).totalScore,
    examStatus: periodStateOf(exam),
    status: status as UserExam['status'],
    userStartTime: attempt.userStartTime,
  } satisfies UserExam & FinishedExam
}

/** What may be known before the hand-in. */
const openQuestion = ({ id, questionId, type, stem, choices, questionScore, userAnswer }: Readonly<ExamQuestion>) =>
  ({ examQuestionId: id, questionId, type, stem, choices, questionScore, userAnswer }) satisfies AttemptQuestion
const finishedQuestion = (question: Readonly<ExamQuestion>) =>
  ({ ...openQuestion(question), answer: question.answer, ...mark(question) }) satisfies FinishedQuestion

/** Also late: whose time is up hands in after the end, and a dead network costs nobody an answer. */
const takeAnswers = (way: 'stepOut' | 'submit') =>
  ofAttempt('post', way, (call, attempt) => {
    if (!attempt.userStartTime) return notBegun
    if (attempt.submitTime) return handedIn
    // the page sends no empty texts
    const sent = (call.body.answerList ?? []) as (Pick<SentAnswer, 'examQuestionId'> & Partial<SentAnswer>)[]
    const answers = new Map(sent.map(({ examQuestionId, userAnswer = '' }) => [Number(examQuestionId), userAnswer]))
    for (const { id, userAnswer } of questionsOf(call, attempt)) {
      const given = String(answers.get(id) ?? userAnswer)
      if (given !== userAnswer) call.collection('examQuestions').patch(id, { userAnswer: given })
    }
    if (way === 'submit') call.collection('examUsers').patch(attempt.id, { submitTime: momentText() })
    return ok()
  })

export const ownExamEndpoints = [
  route('get', 'universityApi/exam/list', learnerPage, (call) => {
    const attempts = call.collection('examUsers').where({ userId: call.clerk.id }).toReversed()
    const rows = attempts.map((attempt) => examRow(call, attempt))
    return ok(pageOf(filterRows(rows, call.query, { examName: true, status: true }), call.query, 'list'))
  }),
  route('get', 'universityApi/exam/resultList', learnerPage, (call) => {
    const attempts = call.collection('examUsers').where({ examId: Number(call.query.examId) })
    if (!attempts.some(({ userId, submitTime }) => userId === call.clerk.id && submitTime)) return gone
    const rows = attempts.flatMap((attempt) => {
      const { score } = resultOf(call, attempt)
      const userName = call.collection('clerks').find(attempt.userId)?.name ?? ''
      return score === null ? [] : { userName, score }
    })
    return ok(rows.toSorted((one, other) => other.score - one.score))
  }),
  ofAttempt('get', 'userExamDetail/:id', (call, attempt) => ok(examRow(call, attempt))),
  ofAttempt('post', 'start', (call, attempt) => {
    if (attempt.submitTime) return handedIn
    const period = periodStateOf(examOf(call, attempt))
    if (!attempt.userStartTime && period !== examPeriods.running) return period === examPeriods.ahead ? notBegun : over
    if (!attempt.userStartTime && !paperSums(call, examOf(call, attempt)).questionNum) return empty
    beginAttempt(call, attempt)
    return ok(pageOf(questionsOf(call, attempt).map(openQuestion), call.body, 'list'))
  }),
  ofAttempt('get', 'questionList', (call, attempt) =>
    attempt.submitTime ? handedIn : ok(pageOf(questionsOf(call, attempt).map(openQuestion), call.query, 'list')),
  ),
  takeAnswers('stepOut'),
  takeAnswers('submit'),
  ofAttempt('get', 'detail', (call, attempt) => (attempt.submitTime ? ok(examRow(call, attempt)) : notHandedIn)),
  ofAttempt('get', 'questionDetailList', (call, attempt) =>
    attempt.submitTime ? ok(pageOf(questionsOf(call, attempt).map(finishedQuestion), call.query, 'list')) : notHandedIn,
  ),
]
