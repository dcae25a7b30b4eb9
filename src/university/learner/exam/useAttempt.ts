import { promiseTimeout, useIntervalFn } from '@vueuse/core'
import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { useRouter } from 'vue-router'
import { readServerClock, serverNow } from '@/common/serverNow'
import { toast } from '@/core/feedback'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { alreadyDone, notSent, type CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { examPeriods, examStates } from '../../codes'
import { closeDraft, endOf, handOver, hurriedly, isHandedIn, openPaper, quietly } from './attempt'
import { attemptDraft } from './attemptDraft'
import { loadExam, type UserExam } from './exam.api'
import { useAnswers } from './useAnswers'

const pause = 5000
/** Nobody waits longer to get away from a paper. */
const patience = 2000

/** Why an exam can't be begun now: an attempt at it would be spent. Empty where it can. */
function wordsOutside({ examStatus }: UserExam) {
  if (examPeriods.is(examStatus, 'ahead')) return '该考试还未开始，请稍后再试！'
  return examPeriods.is(examStatus, 'over') ? '该考试已结束' : ''
}

export type Attempt = ReturnType<typeof useAttempt>

/** An attempt from the opening of its paper to the hand-in, which comes by itself when the time is up. */
export function useAttempt(examUserId: number) {
  const router = useRouter()
  /** While the paper is shown. */
  const exam = shallowRef<UserExam>()
  const now = ref(serverNow().valueOf())
  const left = computed(() => (exam.value ? Math.max(0, endOf(exam.value) - now.value) : Infinity))
  const isOver = computed(() => left.value === 0)
  const { collect, letGo, show, isUnsent, isWritten, ...paper } = useAnswers(examUserId, () => {
    exam.value = undefined
    return retry()
  })

  let isHere = true
  onScopeDispose(() => (isHere = false))
  async function leave() {
    if (isHere) await router.push({ name: 'filmTestDetails', query: { examUserId }, replace: true })
  }

  async function open(found: UserExam): Promise<CallResult<unknown>> {
    const begins = examStates.is(found.status, 'notTaken')
    const closed = begins ? wordsOutside(found) : ''
    const opened = closed ? { ...notSent, msg: closed } : await openPaper(found)
    if (!opened.ok) {
      if (begins) await leave()
      return opened
    }
    const userStartTime = begins ? formatDate(serverNow(), momentPattern) : found.userStartTime
    await attemptDraft(examUserId).note({ end: endOf({ ...found, userStartTime }) })
    show(opened.data)
    exam.value = { ...found, userStartTime }
    return opened
  }

  async function send(way: 'submit' | 'stepOut') {
    const result = await handOver(way, examUserId, await collect())
    if (result.ok) letGo()
    return result
  }

  /** Opens the paper, or hands it in. The record and the servers' clock are read first: there may be more time by now. */
  async function proceed(): Promise<CallResult<unknown>> {
    const [found] = await Promise.all([
      loadExam(examUserId, exam.value ? hurriedly : quietly),
      Promise.race([readServerClock(), promiseTimeout(hurriedly.timeout)]),
    ])
    now.value = serverNow().valueOf()
    if (!found.ok && (!exam.value || found.why === 'moved')) return found
    if (found.ok && isHandedIn(found.data)) {
      await closeDraft(examUserId, (await collect()).given)
      await leave()
      return found
    }
    if (found.ok && !exam.value) return open(found.data)
    if (found.ok) exam.value = found.data
    if (!isOver.value) return alreadyDone
    const result = await send('submit')
    if (!result.ok) return result
    await leave()
    toast.info('答题时间已到，答卷已自动提交')
    return result
  }

  const isBusy = ref(false)
  async function run(work: () => Promise<CallResult<unknown>>) {
    isBusy.value = true
    return work().finally(() => (isBusy.value = false))
  }

  /** Why the last try of the page's own came to nothing. */
  const problem = ref<'refused' | 'failed'>()
  let nextTry = 0
  async function turn() {
    now.value = serverNow().valueOf()
    if (isBusy.value || Date.now() < nextTry || (exam.value && !isOver.value)) return
    const result = await run(proceed)
    if (result.ok) {
      problem.value = undefined
      return
    }
    if (result.msg && !problem.value) toast.error(result.msg)
    const isRefused = result.why === 'refused'
    problem.value = isRefused ? 'refused' : 'failed'
    nextTry = isRefused ? Infinity : Date.now() + pause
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
    if (result.ok) await leave()
    else if (result.msg) toast.error(result.msg)
  }

  /** Whoever goes elsewhere may go on at another computer. */
  async function passOn() {
    const result = await run(() => send('stepOut'))
    if (!result.ok) toast.warning('答案可能没有送到服务器，已保存在这台电脑上')
  }
  useUnsavedWork(isUnsent, {
    async keep() {
      if (!isBusy.value && !isOver.value) await Promise.race([passOn(), promiseTimeout(patience)])
      return isWritten()
    },
  })

  return reactive({
    ...paper,
    exam,
    /** Milliseconds until the end; Infinity without a limit. */
    left,
    isOver,
    isBusy,
    problem,
    submit: () => handOverNow('submit'),
    /** The learner goes on later; the clock doesn't stop. */
    stepOut: () => handOverNow('stepOut'),
    retry,
  })
}
