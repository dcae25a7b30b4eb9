import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { Exam, ExamUser } from './records'

/** The questions of an exam's course: its paper, until somebody begins it. */
export const paperOf = ({ collection }: Studio, { courseId }: Pick<Exam, 'courseId'>) =>
  collection('questions').where({ courseId })

/** Copies the paper and notes the start; whoever has begun keeps the paper that they have. */
export function beginAttempt(studio: Studio, attempt: Readonly<ExamUser>, userStartTime = momentText()) {
  const { collection } = studio
  if (attempt.userStartTime) return attempt
  for (const { id: questionId, type, stem, choices, answer, score } of paperOf(
    studio,
    collection('exams').find(attempt.examId)!,
  ))
    collection('examQuestions').insert({
      ...{ examUserId: attempt.id, questionId, type, stem, choices, answer },
      questionScore: score,
      userAnswer: '',
      userScore: null,
    })
  return collection('examUsers').patch(attempt.id, { userStartTime })!
}

export const periodStates = { ahead: 0, running: 1, over: 2 }
/** `examStatus`: where an exam's window lies. */
export function periodStateOf({ validStartTime, validEndTime }: Pick<Exam, 'validStartTime' | 'validEndTime'>) {
  const now = momentText()
  if (now < validStartTime) return periodStates.ahead
  return now > validEndTime ? periodStates.over : periodStates.running
}

/** An exam with all that hangs on it. */
export function removeExam({ collection }: Studio, examId: number) {
  for (const { id: examUserId } of collection('examUsers').where({ examId }))
    collection('examQuestions').removeWhere({ examUserId })
  collection('examUsers').removeWhere({ examId })
  collection('exams').remove(examId)
}
