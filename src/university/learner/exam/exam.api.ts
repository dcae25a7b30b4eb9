import type { Page } from '@/core/blocks'
import { callApi, get, post, openPlatform } from '@/core/request'
import { examStates, type ExamState } from '../../codes'
import { allQuestions } from '../../questions/allQuestions'
import type { QuestionRecord } from '../../questions/question'

/** Whoever calls quietly tells the user itself. */
interface CallOptions {
  quiet?: boolean
  /** For how many ms a silent service is waited for, where not as long as usual. */
  timeout?: number
}
const call = <T = unknown>(request: Parameters<typeof callApi>[1], { timeout, ...options }: CallOptions = {}) =>
  callApi<T>(openPlatform, { ...request, timeout }, options)

/** An exam together with the learner's attempt at it. */
export interface UserExam {
  /** Of the attempt. */
  examUserId: number
  examId: number
  examName: string
  /** Whose questions are the paper. */
  courseId: number
  examStartTime: string
  examEndTime: string
  /** Between these an attempt may run. */
  validStartTime: string
  validEndTime: string
  /** One of `examPeriods`. */
  examStatus: number
  status: ExamState
  /** Empty until the learner begins. */
  userStartTime: string | null
  /** Minutes. */
  duration: number
  passScore: number
  totalScore: number
  passCredit: number
}

export const loadExams = (examName: string) =>
  call<Page<UserExam, 'list'>>(
    get('universityApi/exam/list', { pageNum: 1, pageSize: 500, examName: encodeURIComponent(examName) }),
  )
/** The exams that the learner hasn't begun. */
export const loadOpenExams = () =>
  call<Page<UserExam, 'list'>>(
    get('universityApi/exam/list', { pageNum: 1, pageSize: 10, status: examStates.codes.notTaken }),
  )
export const loadExam = (examUserId: number, options?: CallOptions) =>
  call<UserExam>(get(`universityApi/exam/userExamDetail/${examUserId}`), options)
export const loadResults = (examId: number) =>
  call<{ userName: string; score: number }[]>(get('universityApi/exam/resultList', { examId }))

/** A question of an attempt, without its right answer. */
export interface AttemptQuestion extends QuestionRecord {
  examQuestionId: number
  questionId: number
  userAnswer: string | null
}

/** The paper, with the answers that the service has kept. Whoever hasn't begun begins now. */
export const loadPaper = (
  { examUserId, courseId, status }: Pick<UserExam, 'examUserId'> & Partial<UserExam>,
  options?: CallOptions,
) =>
  allQuestions<AttemptQuestion>((page) =>
    examStates.is(status, 'notTaken') && page.pageNum === 1
      ? call(post('universityApi/exam/start', { examUserId, courseId, ...page }), options)
      : call(get('universityApi/exam/questionList', { ...page, examUserId }), options),
  )

export interface SentAnswer {
  examQuestionId: number
  questionId: number
  userAnswer: string
}
/** `submit` ends the attempt; after `stepOut` the learner may go on later. */
export const sendAnswers = (
  way: 'submit' | 'stepOut',
  examUserId: number,
  answerList: SentAnswer[],
  options?: CallOptions,
) => call(post(`universityApi/exam/${way}`, { examUserId, answerList }), options)

export interface FinishedExam {
  examName: string
  score: number | null
  passScore: number
  totalScore: number
  duration: number
  status?: ExamState
}
export const loadFinishedExam = (examUserId: number) =>
  call<FinishedExam>(get('universityApi/exam/detail', { examUserId }))

export interface FinishedQuestion extends AttemptQuestion {
  isCorrect: number | null
  /** 1 while an essay waits for its points. */
  isRead: number
  userScore: number | null
}
export const loadFinishedPaper = (examUserId: number, options?: CallOptions) =>
  allQuestions<FinishedQuestion>((page) =>
    call(get('universityApi/exam/questionDetailList', { examUserId, ...page }), options),
  )
