import dayjs from 'dayjs'
import { tell } from '@/core/feedback'
import { alreadyDone, type CallResult } from '@/core/request'
import { examStates } from '../../codes'
import type { QuestionRecord } from '../../questions/question'
import { answersIn, attemptDraft, meaningOf, type Answers } from './attemptDraft'
import { loadExam, loadFinishedPaper, loadPaper, sendAnswers, type AttemptQuestion, type UserExam } from './exam.api'

export const isHandedIn = ({ status }: Pick<UserExam, 'status'>) => examStates.is(status, 'failed', 'passed', 'toMark')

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
export const quietly = { quiet: true }
/** Answers that are to go out wait for no silent service. */
export const hurriedly = { quiet: true, timeout: 3000 }
/** A paper that is handed in may name its questions by nothing else. */
const wordsOf = ({ stem, choices }: QuestionRecord) => `${stem} ${choices}`

/** The paper as the service has it, with the answers laid over it that the service hasn't got yet. */
export async function openPaper(
  exam: Pick<UserExam, 'examUserId'> & Partial<UserExam>,
  options = quietly,
): Promise<CallResult<Paper>> {
  const result = await loadPaper(exam, options)
  if (!result.ok) return { ...result, reply: undefined }
  // handed in, it would take the place of what was answered
  if (!result.data.length) return { ok: false, why: 'failed', msg: '该考试还没有考题，请联系出题人' }
  const draft = attemptDraft(exam.examUserId)
  await draft.note({ ids: Object.fromEntries(result.data.map((one) => [wordsOf(one), one.examQuestionId])) })
  const answers = await draft.takeUp(result.data)
  return { ...result, data: { questions: result.data, answers } }
}

/**
 * The attempt is handed in, perhaps from another computer. What was answered here and came too late is told word by word:
 * the learner may want to pass it on.
 */
export async function closeDraft(examUserId: number, given: Answers = {}) {
  const draft = attemptDraft(examUserId)
  const paper = await loadFinishedPaper(examUserId, quietly)
  if (!paper.ok && paper.why !== 'refused') return // the next page tries again
  const ids = await draft.questionIds()
  const questions = (paper.ok ? paper.data : []).map((one) => ({
    ...one,
    examQuestionId: one.examQuestionId ?? ids[wordsOf(one)],
  }))
  const sent = answersIn(questions)
  const own = { ...(await draft.takeUp(questions)), ...given }
  await draft.discard()
  const late = questions.flatMap(({ examQuestionId: id, type }, place) =>
    id && own[id] && meaningOf(type, own[id]) !== meaningOf(type, sent[id]) ? `第${place + 1}题“${own[id]}”` : [],
  )
  if (late.length) void tell(`答卷已在别处提交，这里的以下答案没有交上：${late.join('，')}。如需补充，请联系出题人`)
}

/**
 * Hands all answers over: to end the attempt, or to go on with it later. One that was handed in elsewhere stays as it is,
 * for it may be marked by now. They are laid over the paper as it is now, for
 * the learner may have gone on at another computer. A page gives what it shows, which counts where the paper can't be had,
 * and in it what was given there, which counts in any case: the learner sees it.
 */
export async function handOver(
  way: 'submit' | 'stepOut',
  examUserId: number,
  shown?: Paper & { given: Answers },
): Promise<CallResult<unknown>> {
  const draft = attemptDraft(examUserId)
  const options = shown ? hurriedly : quietly
  const [before, opened] = await Promise.all([loadExam(examUserId, options), openPaper({ examUserId }, options)])
  if (before.ok && isHandedIn(before.data)) {
    await closeDraft(examUserId, shown?.given)
    return alreadyDone
  }
  const paper = opened.ok ? opened.data : shown
  let result: CallResult<unknown> = opened
  if (paper) {
    const answers = { ...paper.answers, ...shown?.given }
    await draft.noteSent(answers)
    const list = paper.questions.map(({ examQuestionId, questionId }) => ({
      examQuestionId,
      questionId,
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
  if (found) await closeDraft(examUserId, shown?.given)
  else await draft.discard()
  return alreadyDone
}
