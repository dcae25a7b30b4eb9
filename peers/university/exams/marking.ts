import { examStates, questionTypes } from '../../../facts/university'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { hasLetters } from '../questions/records'
import type { ExamQuestion, ExamTerms, ExamUser } from './records'

/** Letters count as a set, whatever stands between them. */
const readAnswer = (type: number, answer: string) =>
  hasLetters(type) ? [...new Set(answer.toUpperCase().match(/[A-Z]/g))].toSorted().join('') : answer.trim()

/** What an answer is worth. `isRead` 1: an essay that waits for its points. */
export function mark({ type, answer, questionScore, userAnswer, userScore }: Readonly<ExamQuestion>) {
  const isEssay = type === questionTypes.essay
  if (!isEssay || !userAnswer) {
    const isRight = !isEssay && userAnswer !== '' && readAnswer(type, userAnswer) === readAnswer(type, answer)
    return { isCorrect: Number(isRight), isRead: 0, userScore: isRight ? questionScore : 0 }
  }
  if (userScore === null) return { isCorrect: 0, isRead: 1, userScore: null }
  return { isCorrect: Number(userScore === questionScore), isRead: 0, userScore }
}

export const termsOf = ({ collection }: Studio, { examId, terms }: Readonly<ExamUser>): ExamTerms =>
  terms ?? collection('exams').find(examId)!

/** Where somebody stands in an exam. There is no score before all answers have their points. */
export function resultOf(studio: Studio, attempt: Readonly<ExamUser>): { status: number; score: number | null } {
  const { id: examUserId, userStartTime, submitTime } = attempt
  if (!userStartTime) return { status: examStates.notTaken, score: null }
  if (!submitTime) return { status: examStates.running, score: null }
  const marks = studio.collection('examQuestions').where({ examUserId }).map(mark)
  if (marks.some(({ isRead }) => isRead)) return { status: examStates.toMark, score: null }
  const score = yuan(sumOf(marks, ({ userScore }) => cents(userScore)))
  return { status: score >= termsOf(studio, attempt).passScore ? examStates.passed : examStates.failed, score }
}
