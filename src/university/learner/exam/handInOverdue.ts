import { readServerClock, serverNow } from '@/common/serverNow'
import { toast } from '@/core/feedback'
import { endOf, handOver, isHandedIn, quietly } from './attempt'
import { attemptDraft, overdueAttempts } from './attemptDraft'
import { loadExam } from './exam.api'

const day = 86_400_000

/** For whoever was away from the paper when its time ended: at another screen, say, or in a dead browser. */
async function handIn(overdueFor: number) {
  for (const examUserId of await overdueAttempts(readServerClock, overdueFor)) {
    const draft = attemptDraft(examUserId)
    const found = await loadExam(examUserId, quietly)
    if (!found.ok && found.why !== 'refused') continue // there may be more time by now: the next page asks again
    const end = found.ok && !isHandedIn(found.data) ? endOf(found.data) : 0
    if (end > serverNow().valueOf()) {
      await draft.note({ end, refusedSince: undefined })
      continue
    }
    const result = await handOver('submit', examUserId)
    if (result.ok && end) toast.info('答题时间已到，答卷已自动提交')
    if (result.ok || result.why !== 'refused') continue
    // it may only have been busy
    const refusedFor = await draft.refusedFor(serverNow().valueOf())
    if (!refusedFor) toast.error(result.msg)
    if (refusedFor > day) await draft.discard()
  }
}

let running: Promise<void> | undefined
export const handInOverdue = (overdueFor = 0) => (running ??= handIn(overdueFor).finally(() => (running = undefined)))
