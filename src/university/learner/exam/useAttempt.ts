import { useIntervalFn } from '@vueuse/core'
import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { useRouter } from 'vue-router'
import { toast } from '@/core/feedback'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { latestWrite } from '@/core/helpers/latestWrite'
import type { CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { readServerClock, serverNow } from '@/common/serverNow'
import { readAnswer, readQuestion, writeAnswer, type Question } from '../../questions/question'
import { endOf, handOver, isHandedIn, openPaper } from './attempt'
import { attemptDraft, type Answers } from './attemptDraft'
import { loadExam, type AttemptQuestion, type UserExam } from './exam.api'

const pause = 5000

export type Attempt = ReturnType<typeof useAttempt>

/**
 * A paper while it is answered. An answer is on the disk before it is anywhere else, and whatever the network does, all of
 * them reach the service once the time is up.
 */
export function useAttempt(examUserId: number) {
  const router = useRouter()
  const draft = attemptDraft(examUserId)
  const exam = shallowRef<UserExam>()
  const questions = shallowRef<Question<AttemptQuestion>[]>([])
  /** By `examQuestionId`. */
  const answers = ref<Record<string, string[]>>({})
  const currentId = ref<number>()
  const idOf = (question: Question<AttemptQuestion>) => question.source.examQuestionId
  const isAnswered = (question: Question<AttemptQuestion>) => answers.value[idOf(question)]!.length > 0
  const answeredCount = computed(() => questions.value.filter(isAnswered).length)

  const now = ref(serverNow().valueOf())
  const left = computed(() => (exam.value ? Math.max(0, endOf(exam.value) - now.value) : Infinity))
  const isOver = computed(() => left.value === 0)

  let isHere = true
  onScopeDispose(() => (isHere = false))

  /** What is on its way to the disk. */
  const unwritten: Answers = {}
  const writer = latestWrite(async (changed: Answers) => {
    for (const [id, text] of Object.entries(changed)) {
      if (!(await draft.write(id, text))) return false
      if (unwritten[id] === text) delete unwritten[id]
    }
    return true
  })
  const isWritten = () => Object.keys(unwritten).length === 0
  useUnsavedWork(() => !isWritten(), { keep: () => writer.settled().then(isWritten) })

  function show(id: number | string, text: string) {
    const { type } = questions.value.find((question) => String(idOf(question)) === String(id))!
    answers.value[id] = readAnswer(type, text)
  }
  /** The same paper in another window: it shows what is answered here, and looks anew once this one has handed over. */
  const others = new BroadcastChannel(`exam ${examUserId}`)
  others.onmessage = ({ data }: MessageEvent<{ id: number; text: string } | 'handedOver'>) => {
    if (data !== 'handedOver') return exam.value && show(data.id, data.text)
    exam.value = undefined
    return retry()
  }
  onScopeDispose(() => others.close())

  function answer(question: Question<AttemptQuestion>, given: string[]) {
    const id = idOf(question)
    const text = writeAnswer(given, ',')
    answers.value[id] = given
    currentId.value = id
    unwritten[id] = text
    void writer.write({ ...unwritten })
    others.postMessage({ id, text })
  }

  async function leave() {
    writer.drop()
    for (const id in unwritten) delete unwritten[id]
    if (isHere) await router.push({ name: 'filmTestDetails', query: { examUserId }, replace: true })
  }

  async function open(found: UserExam): Promise<CallResult<unknown>> {
    const begins = Number(found.status) === 0
    const paper = await openPaper(found)
    if (!paper.ok) {
      if (begins) await leave()
      return paper
    }
    const userStartTime = begins ? formatDate(serverNow(), momentPattern) : found.userStartTime
    await draft.note({ end: endOf({ ...found, userStartTime }) })
    questions.value = paper.data.questions.map(readQuestion)
    for (const [id, text] of Object.entries(paper.data.answers)) show(id, text)
    exam.value = { ...found, userStartTime }
    return paper
  }

  async function send(way: 'submit' | 'stepOut') {
    await writer.settled()
    const shown = Object.entries(answers.value).map(([id, given]) => [id, writeAnswer(given, ',')])
    const paper = { questions: questions.value.map(({ source }) => source), answers: Object.fromEntries(shown) }
    const result = await handOver(way, examUserId, paper, unwritten)
    if (result.ok) {
      others.postMessage('handedOver')
      await leave()
    }
    return result
  }

  const isBusy = ref(false)
  async function run(work: () => Promise<CallResult<unknown>>) {
    isBusy.value = true
    return work().finally(() => (isBusy.value = false))
  }

  /** Opens the paper, or hands it in. The record and the servers' clock are read first: there may be more time by now. */
  async function proceed(): Promise<CallResult<unknown>> {
    const [found] = await Promise.all([loadExam(examUserId, { quiet: true }), readServerClock()])
    now.value = serverNow().valueOf()
    if (!found.ok) return found
    if (isHandedIn(found.data)) {
      await leave()
      return found
    }
    if (!exam.value) return open(found.data)
    exam.value = found.data
    if (!isOver.value) return found
    const result = await send('submit')
    if (result.ok) toast.info('答题时间已到，答卷已自动提交')
    return result
  }

  /** Why the last try of the page's own came to nothing. */
  const problem = ref<'refused' | 'failed'>()
  let nextTry = 0
  async function turn() {
    now.value = serverNow().valueOf()
    if (isBusy.value || Date.now() < nextTry || (exam.value && !isOver.value)) return
    const result = await run(proceed)
    if (!result.ok && result.msg && !problem.value) toast.error(result.msg)
    problem.value = result.ok ? undefined : result.why === 'refused' ? 'refused' : 'failed'
    nextTry = problem.value === 'refused' ? Infinity : Date.now() + (result.ok ? 0 : pause)
  }
  useIntervalFn(turn, 1000, { immediateCallback: true })
  function retry() {
    nextTry = 0
    problem.value = undefined
    return turn()
  }

  async function handOverNow(way: 'submit' | 'stepOut') {
    if (isBusy.value) return
    const result = await run(() => send(way))
    if (!result.ok && result.msg) toast.error(result.msg)
  }

  return reactive({
    exam,
    questions,
    answers,
    currentId,
    isAnswered,
    answeredCount,
    /** Milliseconds until the end; Infinity without a limit. */
    left,
    isOver,
    isBusy,
    problem,
    answer,
    submit: () => handOverNow('submit'),
    /** The learner goes on later; the clock doesn't stop. */
    stepOut: () => handOverNow('stepOut'),
    retry,
  })
}
