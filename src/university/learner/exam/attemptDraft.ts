import { signedInUser } from '@/common/session'
import { draftStore } from '@/core/drafts'
import { isEqual } from '@/core/helpers/isEqual'
import { idFrom } from '@/core/helpers/numbers'
import { readAnswer, type QuestionRecord } from '../../questions/question'
import type { AttemptQuestion } from './exam.api'

/** By `examQuestionId`, as the service writes them; empty where nothing was answered. */
export type Answers = Record<string, string>

type Answered = Pick<QuestionRecord, 'type'> & Pick<Partial<AttemptQuestion>, 'examQuestionId' | 'userAnswer'>
export const answersIn = (questions: readonly Answered[]): Answers =>
  Object.fromEntries(questions.map(({ examQuestionId, userAnswer }) => [examQuestionId, userAnswer ?? '']))
/** Services may keep letters in the order of the options, and a text without the blanks around it. */
export const meaningOf = (type: QuestionRecord['type'], answer?: string) =>
  String(readAnswer(type, answer).toSorted()).trim()

/** An attempt that was opened at this computer and hasn't been handed in. */
interface OpenAttempt {
  /** In milliseconds of the servers' clock; null without a limit. */
  end?: number | null
  /** What the service may have, unless the learner has gone on at another computer. */
  known?: Answers[]
  /** When the service first said no to them, after the end. */
  refusedSince?: number
  /** Of its questions, by what these ask. */
  ids?: Record<string, number>
}

const { draftOf, owners } = draftStore('examAnswers')
const ownerOf = (examUserId: number | string) => `${signedInUser().clerkId} ${examUserId}`
const noteIn = (draft: ReturnType<typeof draftOf>) => draft.part<OpenAttempt>('attempt')

/** What was answered in an attempt, written down before it is anywhere else: one part for each question. */
export function attemptDraft(examUserId: number) {
  const draft = draftOf(ownerOf(examUserId))
  const kept = noteIn(draft)
  const note = async (fields: OpenAttempt) => kept.write({ ...(await kept.read()), ...fields })

  return {
    /** False when the disk is out of reach. */
    write: async (examQuestionId: string, answer: string) =>
      (await draft.part(examQuestionId).write(answer)) !== undefined,
    note,
    questionIds: async () => (await kept.read())?.ids ?? {},
    /** For how long the service has been saying no, in milliseconds; 0 at the first time. */
    async refusedFor(now: number) {
      const { refusedSince = now } = (await kept.read()) ?? {}
      await note({ refusedSince })
      return now - refusedSince
    },
    async noteSent(answers: Answers) {
      const { known = [] } = (await kept.read()) ?? {}
      if (!isEqual(known.at(-1), answers)) await note({ known: [...known, answers] })
    },
    /** Lays over what the service has what it hasn't got yet. Where it has something else, that is newer, and counts. */
    async takeUp(questions: readonly Answered[]) {
      const served = answersIn(questions)
      const [written, before] = await Promise.all([draft.parts<string>(), kept.read()])
      const answers = { ...served }
      for (const { examQuestionId, type } of questions) {
        const id = String(examQuestionId)
        const own = written[id]
        if (own === undefined) continue
        const there = meaningOf(type, served[id])
        if (!before?.known || before.known.some((known) => meaningOf(type, known[id]) === there)) answers[id] = own
        else await draft.part(id).write(undefined)
      }
      await note({ known: [served] })
      return answers
    },
    discard: draft.discard,
  }
}

/** The signed-in learner's attempts whose time has been over for so many milliseconds. */
export async function overdueAttempts(now: () => Promise<Date>, overdueFor: number) {
  const own = (await owners()).filter((owner) => owner.startsWith(ownerOf('')))
  if (!own.length) return []
  const time = (await now()).valueOf() - overdueFor
  const ends = await Promise.all(own.map(async (owner) => (await noteIn(draftOf(owner)).read())?.end ?? Infinity))
  return own.filter((_, place) => ends[place]! <= time).map((owner) => idFrom(owner.split(' ')[1]))
}
