import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { timeUnits, triggers, type PushRule, type Timing } from './records'
import { findStep } from './steps'

const unitMs: Record<number, number> = {
  [timeUnits.seconds]: 1000,
  [timeUnits.minutes]: 60_000,
  [timeUnits.hours]: 3_600_000,
  [timeUnits.days]: 86_400_000,
}

/** When a message goes out whose step is at `time`. */
export function dueAt(time: string, { triggerStatus, timeCount, timeUnit, time: hour }: Timing): string {
  if (triggerStatus === triggers.atOnce) return time
  const sign = triggerStatus === triggers.before ? -1 : 1
  const moment = new Date(
    new Date(time.replace(' ', 'T')).getTime() + sign * Number(timeCount) * unitMs[Number(timeUnit)]!,
  )
  const due = momentText(moment)
  return Number(timeUnit) === timeUnits.days && hour ? `${due.slice(0, 10)} ${hour.slice(11, 19)}` : due
}

/**
 * Follows the rules that are on: writes to all customers whose moment has come since the last time, once of each thing.
 * Runs before anybody reads what was sent, and before a rule changes.
 */
export function sendDue(studio: Studio) {
  const { collection } = studio
  const [clock] = collection('pushClock').all()
  if (!clock) return
  const now = momentText()
  for (const rule of collection('pushRules').where({ status: 1 })) send(studio, rule, clock.until, now)
  if (clock.until !== now) collection('pushClock').patch(clock.id, { until: now })
}

function send(studio: Studio, rule: Readonly<PushRule>, from: string, until: string) {
  const { collection } = studio
  const { id: ruleId, storeId, channel, stepId } = rule
  for (const event of findStep(stepId)?.step.events(studio) ?? []) {
    const { orderId, about } = event
    const pushTime = dueAt(event.time, rule)
    const isDue = pushTime >= from && pushTime <= until && (!event.until || pushTime <= event.until)
    if (!isDue || collection('orders').find(orderId)?.storeId !== storeId) continue
    if (collection('pushRecords').where({ ruleId, orderId, stepId, about }).length) continue
    collection('pushRecords').insert({
      ruleId,
      storeId,
      channel,
      orderId,
      stepId,
      about,
      pushTime,
      responseStatus: 0,
    })
  }
}
