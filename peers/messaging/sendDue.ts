import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import type { PushRule, Timing } from './records'
import { findStep } from './steps'

const before = 1
const inDays = 3
/** By `timeUnit`. */
const unitMs = [1000, 60_000, 3_600_000, 86_400_000]

/** When a message goes out whose step is at `time`. */
export function dueAt(time: string, { triggerStatus, timeCount, timeUnit, time: hour }: Timing): string {
  if (triggerStatus === 0) return time
  const sign = triggerStatus === before ? -1 : 1
  const moment = new Date(
    new Date(time.replace(' ', 'T')).getTime() + sign * Number(timeCount) * unitMs[Number(timeUnit)]!,
  )
  const due = momentText(moment)
  return Number(timeUnit) === inDays && hour ? `${due.slice(0, 10)} ${hour.slice(11, 19)}` : due
}

/**
 * Follows the rules that are on: writes to the customers of all rounds whose moment has come since the last time. Runs
 * before anybody reads what was sent, and before a rule changes.
 */
export function sendDue(studio: Studio) {
  const { collection } = studio
  const [clock] = collection('pushClock').all()
  if (!clock) return
  const now = momentText()
  for (const rule of collection('pushRules').where({ status: 1 })) send(studio, rule, clock.until, now)
  if (clock.until !== now) collection('pushClock').patch(clock.id, { until: now })
}

function send({ collection }: Studio, rule: Readonly<PushRule>, from: string, until: string) {
  for (const { orderId, growNum, time } of findStep(rule.stepId)?.step.events({ collection }) ?? []) {
    const pushTime = dueAt(time, rule)
    if (pushTime < from || pushTime > until) continue
    const order = collection('orders').find(orderId)
    const round = collection('rounds').where({ orderId, growNum })[0]
    if (order?.storeId !== rule.storeId || !round || round.delType) continue
    // the last second of one time is the first of the next
    const sent = collection('pushRecords').where({ ruleId: rule.id, orderId, growNum, stepTime: time })
    if (sent.length) continue
    collection('pushRecords').insert({
      ruleId: rule.id,
      storeId: rule.storeId,
      channel: rule.channel,
      orderId,
      growNum,
      stepId: rule.stepId,
      stepTime: time,
      pushTime,
      responseStatus: 0,
    })
  }
}
