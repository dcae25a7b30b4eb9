import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { latestWrite } from '@/core/helpers/latestWrite'
import { readAnswer, readQuestion, writeAnswer, type Question } from '../../questions/question'
import type { Paper } from './attempt'
import { attemptDraft, meaningOf, type Answers } from './attemptDraft'
import type { AttemptQuestion } from './exam.api'

function forget(answers: Answers) {
  for (const id in answers) delete answers[id]
}

type PaperQuestion = Question<AttemptQuestion>
const idOf = ({ source }: PaperQuestion) => source.examQuestionId

/**
 * The answers of a paper as they are given: on the disk before they are anywhere else, and at once in every other window
 * that shows the paper. `whenHandedOver` runs when one of these has sent them.
 */
export function useAnswers(examUserId: number, whenHandedOver: () => unknown) {
  const draft = attemptDraft(examUserId)
  const questions = shallowRef<PaperQuestion[]>([])
  /** By `examQuestionId`. */
  const answers = ref<Record<string, string[]>>({})
  const currentId = ref<number>()
  const isAnswered = (question: PaperQuestion) => answers.value[idOf(question)]!.length > 0
  const answeredCount = computed(() => questions.value.filter(isAnswered).length)

  /** Since the paper was opened or its answers were sent, in any window. */
  const given: Answers = {}
  /** The disk had answers that the service hasn't. */
  let isBehind = false
  /** On its way to the disk. */
  const unwritten: Answers = {}
  const writer = latestWrite(async (changed: Answers) => {
    for (const [id, text] of Object.entries(changed)) {
      if (!(await draft.write(id, text))) return false
      if (unwritten[id] === text) delete unwritten[id]
    }
    return true
  })

  const toOthers = () => new BroadcastChannel(`exam ${examUserId}`)
  const others = toOthers()
  others.onmessage = ({ data }: MessageEvent<Answers | 'handedOver'>) => {
    if (data === 'handedOver') return whenHandedOver()
    Object.assign(given, data)
    return take(data)
  }
  let isClosed = false
  onScopeDispose(() => {
    isClosed = true
    others.close()
  })

  function take(changed: Answers) {
    for (const question of questions.value) {
      const text = changed[idOf(question)]
      if (text !== undefined) answers.value[idOf(question)] = readAnswer(question.type, text)
    }
  }

  return {
    questions,
    answers,
    currentId,
    isAnswered,
    answeredCount,
    isUnsent: () => isBehind || Object.keys(given).length > 0,
    isWritten: () => Object.keys(unwritten).length === 0,
    show(paper: Paper) {
      forget(given)
      isBehind = paper.questions.some(
        ({ examQuestionId: id, type, userAnswer }) =>
          meaningOf(type, paper.answers[id]!) !== meaningOf(type, userAnswer ?? ''),
      )
      questions.value = paper.questions.map(readQuestion)
      take(paper.answers)
    },
    answer(question: PaperQuestion, answer: string[]) {
      const id = idOf(question)
      const text = writeAnswer(answer, ',')
      answers.value[id] = answer
      currentId.value = id
      given[id] = unwritten[id] = text
      void writer.write({ ...unwritten })
      others.postMessage({ [id]: text })
    },
    /** The paper as it is shown. What was given here counts in any case: the disk may have failed. */
    async collect() {
      await writer.settled()
      const shown = Object.entries(answers.value).map(([id, answer]) => [id, writeAnswer(answer, ',')])
      return {
        questions: questions.value.map(({ source }) => source),
        answers: Object.fromEntries(shown) as Answers,
        given,
      }
    },
    /** The service has them all. The page may have closed before it said so. */
    letGo() {
      writer.drop()
      forget(unwritten)
      forget(given)
      isBehind = false
      const channel = isClosed ? toOthers() : others
      channel.postMessage('handedOver')
      if (isClosed) channel.close()
    },
  }
}
