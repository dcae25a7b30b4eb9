import { openPlatform } from '@/common/apis'
import type { Page } from '@/core/blocks'
import { mapData } from '@/core/request'
import { examStates, type ExamState } from '../../codes'
import { allQuestions } from '../../questions/allQuestions'
import type { QuestionRecord } from '../../questions/question'

/** Whoever calls quietly tells the user itself. */
interface CallOptions {
  quiet?: boolean
  /** For how many ms a silent service is waited for, where not as long as usual. */
  timeout?: number
}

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

/** As the learner's lists tell it. */
export type ListedExam = Omit<
  UserExam,
  'examId' | 'courseId' | 'examStartTime' | 'passScore' | 'totalScore' | 'passCredit'
>

export const loadExams = (examName: string) =>
  openPlatform.anyCode.get<Page<ListedExam, 'list'>>('universityApi/exam/list', {
    pageNum: 1,
    pageSize: 500,
    examName: encodeURIComponent(examName),
  })
/** The exams that the learner hasn't begun. */
export const loadOpenExams = () =>
  openPlatform.anyCode.get<Page<ListedExam, 'list'>>('universityApi/exam/list', {
    pageNum: 1,
    pageSize: 10,
    status: examStates.codes.notTaken,
  })
/** A reply without the record counts as none. */
export const loadExam = async (examUserId: number, options?: CallOptions) =>
  mapData(
    await openPlatform.get<UserExam>(`universityApi/exam/userExamDetail/${examUserId}`, undefined, options),
    ({ ...exam }) => exam,
  )
export const loadResults = (examId: number) =>
  openPlatform.get<{ userName: string; score: number }[]>('universityApi/exam/resultList', { examId })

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
      ? openPlatform.post('universityApi/exam/start', { examUserId, courseId, ...page }, options)
      : openPlatform.get('universityApi/exam/questionList', { ...page, examUserId }, options),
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
) => openPlatform.post(`universityApi/exam/${way}`, { examUserId, answerList }, options)

export interface FinishedExam {
  examName: string
  score: number | null
  passScore: number
  totalScore: number
  duration: number
  status?: ExamState
}
export const loadFinishedExam = (examUserId: number) =>
  openPlatform.get<FinishedExam>('universityApi/exam/detail', { examUserId })

export interface FinishedQuestion extends QuestionRecord {
  examQuestionId?: number
  userAnswer: string | null
  isCorrect: number | null
  /** 1 while an essay waits for its points. */
  isRead: number
  userScore: number | null
}
export const loadFinishedPaper = (examUserId: number, options?: CallOptions) =>
  allQuestions<FinishedQuestion>((page) =>
    openPlatform.get('universityApi/exam/questionDetailList', { examUserId, ...page }, options),
  )
