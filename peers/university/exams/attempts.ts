import { examPeriods } from '../../../facts/university'
import { momentText } from '../../kernel/moments'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { Exam, ExamUser } from './records'

/** The questions of an exam's course: its paper, until somebody begins it. */
const paperOf = ({ collection }: Studio, { courseId }: Pick<Exam, 'courseId'>) =>
  collection('questions').where({ courseId })

/** How much an exam asks. */
export function paperSums(studio: Studio, exam: Pick<Exam, 'courseId'>) {
  const questions = paperOf(studio, exam)
  return { questionNum: questions.length, totalScore: yuan(sumOf(questions, ({ score }) => cents(score))) }
}

/** All who are to take an exam: who stays keeps the attempt. */
export function nameParticipants({ collection }: Studio, examId: number, userIds: readonly number[]) {
  const present = collection('examUsers').where({ examId })
  const known = new Set(present.map(({ userId }) => userId))
  collection('examUsers').remove(...present.flatMap(({ id, userId }) => (userIds.includes(userId) ? [] : id)))
  for (const userId of userIds)
    if (!known.has(userId)) collection('examUsers').insert({ examId, userId, userStartTime: '', submitTime: '' })
}

/** Copies the paper and notes the start; whoever has begun keeps the paper and the terms that they have. */
export function beginAttempt(studio: Studio, attempt: Readonly<ExamUser>, userStartTime = momentText()) {
  const { collection } = studio
  if (attempt.userStartTime) return attempt
  const exam = collection('exams').find(attempt.examId)!
  const { passScore, passCredit, notPassCredit } = exam
  for (const { id: questionId, type, stem, choices, answer, score } of paperOf(studio, exam))
    collection('examQuestions').insert({
      examUserId: attempt.id,
      questionId,
      type,
      stem,
      choices,
      answer,
      questionScore: score,
      userAnswer: '',
      userScore: null,
    })
  const terms = { passScore, passCredit, notPassCredit }
  return collection('examUsers').patch(attempt.id, { userStartTime, terms })!
}

/** `examStatus`: where an exam's window lies. */
export function periodStateOf({ validStartTime, validEndTime }: Pick<Exam, 'validStartTime' | 'validEndTime'>) {
  const now = momentText()
  if (now < validStartTime) return examPeriods.ahead
  return now > validEndTime ? examPeriods.over : examPeriods.running
}

/** An exam with all that hangs on it. */
export function removeExam({ collection }: Studio, examId: number) {
  for (const { id: examUserId } of collection('examUsers').where({ examId }))
    collection('examQuestions').removeWhere({ examUserId })
  collection('examUsers').removeWhere({ examId })
  collection('exams').remove(examId)
}
