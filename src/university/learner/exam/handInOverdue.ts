import { readServerClock, serverNow } from '@/common/serverNow'
import { toast } from '@/core/feedback'
import { endOf, handOver, isHandedIn } from './attempt'
import { attemptDraft, overdueAttempts } from './attemptDraft'
import { loadExam } from './exam.api'

/** For whoever was away from the paper when its time ended: in a dead browser, say, or without a network. */
export async function handInOverdue() {
  for (const examUserId of await overdueAttempts(readServerClock)) {
    const draft = attemptDraft(examUserId)
    const found = await loadExam(examUserId, { quiet: true })
    const end = found.ok && !isHandedIn(found.data) ? endOf(found.data) : 0
    if (end > serverNow().valueOf()) {
      await draft.note({ end }) // there is more time by now
      continue
    }
    const result = await handOver('submit', examUserId)
    if (result.ok || result.why !== 'refused') continue
    toast.error(result.msg)
    await draft.discard()
  }
}
