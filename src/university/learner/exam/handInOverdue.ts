import { toast } from '@/core/feedback'
import { readServerClock } from '@/common/serverNow'
import { handOver } from './attempt'
import { attemptDraft, overdueAttempts } from './attemptDraft'

/** For whoever was away from the paper when its time ended: in a dead browser, say, or without a network. */
export async function handInOverdue() {
  for (const examUserId of await overdueAttempts(readServerClock)) {
    const result = await handOver('submit', examUserId)
    if (result.ok || result.why !== 'refused') continue
    toast.error(result.msg)
    await attemptDraft(examUserId).discard()
  }
}
