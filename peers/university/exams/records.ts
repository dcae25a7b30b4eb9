export const blankExam = {
  examName: '',
  /** Whose questions are the paper. */
  courseId: 0,
  passScore: 0,
  passCredit: 0,
  notPassCredit: 0,
  validStartTime: '',
  validEndTime: '',
  /** Minutes. */
  duration: 0,
  remark: '',
}

export type Exam = Readonly<typeof blankExam> & {
  id: number
  storeId: number
  /** The study plan that ends with it; 0 for one set by itself. */
  planId: number
  clerkId: number
  createTime: string
}

/** What it takes to pass, and what that and a failure bring. */
export type ExamTerms = Pick<Exam, 'passScore' | 'passCredit' | 'notPassCredit'>

/** Someone is to take an exam. The page calls its id `examUserId`. */
export interface ExamUser {
  id: number
  examId: number
  userId: number
  /** Both empty until it happens. */
  userStartTime: string
  submitTime: string
  /** As they were at the start: a result stays, whatever the exam asks for later. */
  terms?: ExamTerms
}

/** A question as it was when someone began the exam, and what they answered. The page calls its id `examQuestionId`. */
export interface ExamQuestion {
  id: number
  examUserId: number
  questionId: number
  type: number
  stem: string
  choices: string
  answer: string
  questionScore: number
  userAnswer: string
  /** Of an essay, once somebody has marked it. */
  userScore: number | null
}

declare module '../../kernel/records' {
  interface RecordKinds {
    exams: Exam
    examUsers: ExamUser
    examQuestions: ExamQuestion
  }
}
