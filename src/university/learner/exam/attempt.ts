import dayjs from 'dayjs'
import type { CallResult } from '@/core/request'
import { attemptDraft, type Answers } from './attemptDraft'
import { loadExam, loadPaper, sendAnswers, type AttemptQuestion, type UserExam } from './exam.api'

export const isHandedIn = ({ status }: Pick<UserExam, 'status'>) => Number(status) > 1

/** When an attempt ends, in milliseconds of the servers' clock. What is missing, 0 or can't be read sets no limit. */
export function endOf({ userStartTime, duration, validEndTime }: UserExam) {
  const start = dayjs(userStartTime || null).valueOf()
  const limits = [Number(duration) > 0 ? start + Number(duration) * 60_000 : NaN, dayjs(validEndTime || null).valueOf()]
  return Math.min(...limits.filter((limit) => limit > 0))
}

export interface Paper {
  questions: AttemptQuestion[]
  answers: Answers
}
const quietly = { quiet: true }

/** The paper as the service has it, with the answers laid over it that the service hasn't got yet. */
export async function openPaper(exam: Pick<UserExam, 'examUserId'> & Partial<UserExam>): Promise<CallResult<Paper>> {
  const result = await loadPaper(exam, quietly)
  if (!result.ok) return { ...result, reply: undefined }
  const kept = Object.fromEntries(result.data.map((one) => [one.examQuestionId, one.userAnswer ?? '']))
  const answers = await attemptDraft(exam.examUserId).takeUp(kept)
  return { ...result, data: { questions: result.data, answers } }
}

/**
 * Hands all answers over: to end the attempt, or to go on with it later. They are laid over the paper as it is now, for
 * the learner may have gone on at another computer. A page gives what it shows, which counts where the paper can't be had,
 * and in it what was given there.
 */
export async function handOver(
  way: 'submit' | 'stepOut',
  examUserId: number,
  shown?: Paper & { given: Answers },
): Promise<CallResult<unknown>> {
  const draft = attemptDraft(examUserId)
  const opened = await openPaper({ examUserId })
  const paper = opened.ok ? opened.data : shown
  let result: CallResult<unknown> = opened
  if (paper) {
    const answers = { ...paper.answers, ...shown?.given }
    await draft.noteSent(answers)
    const list = paper.questions.map(({ examQuestionId, questionId }) => ({
      ...{ examQuestionId, questionId },
      userAnswer: answers[examQuestionId] ?? '',
    }))
    result = await sendAnswers(way, examUserId, list, quietly)
    if (result.ok && way === 'stepOut') {
      await draft.note({ known: [answers] })
      return result
    }
  }
  // without an answer it may have arrived all the same, and another window may have been first
  const found = result.ok ? undefined : await loadExam(examUserId, quietly)
  if (found && !(found.ok && isHandedIn(found.data))) return result
  await draft.discard()
  return { ok: true, data: null, msg: '' }
}
