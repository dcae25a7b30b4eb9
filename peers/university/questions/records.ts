import { questionTypes } from '../../../facts/university'

/** By type. */
export const questionTypeNames = ['单选题', '多选题', '判断题', '问答题']

/** The others are answered with a word or a text. */
export const hasLetters = (type: number) => type === questionTypes.single || type === questionTypes.multiple

export const blankQuestion = {
  /** One of `questionTypes`. */
  type: 0,
  stem: '',
  /** Where there are letters: the options by them, as JSON. */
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
