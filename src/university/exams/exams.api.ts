import { openPlatform } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import type { ExamState } from '../codes'
import type { ExamRuleFields } from '../exam-rules/ExamRules.vue'
import { learnerOf, type Learner, type LearnerQuery, type SentLearner } from '../picking'
import { allQuestions } from '../questions/allQuestions'
import type { QuestionRecord } from '../questions/question'

export interface Exam {
  id: number
  /** Whose questions it asks. */
  courseId: number
  examName: string
  questionNum: number
  totalScore: number
  passScore: number
  passCredit: number
  validStartTime: string
  validEndTime: string
  duration: number
}

/** A course whose questions an exam asks. */
export interface ExamPaper {
  id: number
  courseName: string
  questionNum: number
  totalScore: number
}

export interface ExamForm extends ExamRuleFields {
  examName: string
  paper: ExamPaper | null
  /** Travels back as it came. */
  notPassCredit: number
  validStartTime: string
  validEndTime: string
  remark: string
  people: Learner[]
}

/** Somebody's part in an exam. */
export interface Participant {
  examUserId: number
  userName: string
  account?: string
  storeName?: string
  status: ExamState
  score: number | null
}

/** A question with what somebody answered. */
export interface ExamAnswer extends QuestionRecord {
  examQuestionId: number
  examUserId: number
  userId: number
  questionScore: number
  userAnswer: string | null
  userScore: number | null
  isCorrect: 0 | 1 | null
  /** 1 while it waits for its points. */
  isRead: 0 | 1
}

export const loadExams = (query: { examName: string } & PageRequest<'list'>) =>
  openPlatform.anyCode.post<Page<Exam, 'list'>>('university/exam/list', query)

interface StoredExam extends Exam {
  courseId: number
  notPassCredit: number | null
  remark: string | null
  courseDetail: Partial<ExamPaper> | null
  examUserDetailList: SentLearner[] | null
}
export const loadExam = async (id: number) =>
  mapData(await openPlatform.anyCode.get<StoredExam>(`university/exam/detail/${id}`), (exam): ExamForm => ({
    examName: exam.examName,
    paper: {
      id: exam.courseId,
      courseName: exam.courseDetail?.courseName ?? '',
      questionNum: exam.questionNum,
      totalScore: exam.totalScore,
    },
    duration: exam.duration,
    passScore: exam.passScore,
    passCredit: exam.passCredit,
    notPassCredit: exam.notPassCredit ?? 0,
    validStartTime: exam.validStartTime,
    validEndTime: exam.validEndTime,
    remark: exam.remark ?? '',
    people: (exam.examUserDetailList ?? []).map(learnerOf),
  }))
export const saveExam = ({ paper, people, ...form }: ExamForm, id: number | '') =>
  openPlatform.post(`university/exam/${id === '' ? 'save' : 'update'}`, {
    ...form,
    id,
    courseId: paper?.id,
    questionNum: paper?.questionNum,
    totalScore: paper?.totalScore,
    examUserList: people.map(({ userId }) => ({ userId })),
  })
export const deleteExam = (id: number) => openPlatform.get(`university/exam/delete/${id}`)

export const loadPapers = ({ courseName }: { courseName: string }) =>
  openPlatform.anyCode.get<ExamPaper[]>('university/exam/courseQuestion/count', {
    courseName: encodeURIComponent(courseName),
  })

export const loadParticipants = (examId: number, query: LearnerQuery) =>
  openPlatform.anyCode.post<Participant[]>('university/exam/userList', { examId, ...query })
export const loadAnswers = (examUserId: number) =>
  allQuestions((page) =>
    openPlatform.anyCode.post<Page<ExamAnswer, 'list'>>('university/exam/user/examQuestion', { examUserId, ...page }),
  )

interface Mark {
  examQuestionId: number
  score: number | ''
  /** Only full points make an essay a right one. */
  isCorrect: 0 | 1
}
export const sendMarks = ({ examUserId, userId }: ExamAnswer, readList: Mark[]) =>
  openPlatform.post('university/exam/read', { examUserId, userId, readList })
