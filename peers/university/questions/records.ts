export const questionTypes = ['单选题', '多选题', '判断题', '问答题']

export const blankQuestion = {
  /** 0 to 3. */
  type: 0,
  stem: '',
  /** Of the first two types: the options by their letters, as JSON. */
  choices: '',
  answer: '',
  analysis: '',
}

/** A question of a bank, or of a course, where it has points. */
export type Question = typeof blankQuestion & {
  id: number
  bankId: number
  courseId: number
  score: number
  createTime: string
}

export interface QuestionBank {
  id: number
  storeId: number
  bankName: string
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    questionBanks: QuestionBank
    questions: Question
  }
}
