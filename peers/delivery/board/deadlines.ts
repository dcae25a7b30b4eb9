import type { OrderRow } from '../../common/orders/orderRow'
import { dayAfter, dayOf, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { defaultPlanId, directions, warningsOf } from './records'
import type { State } from './states'
import { stepNumbered, steps, type Step } from './steps'

const dayLength = 24 * 60 * 60_000
const daysSince = (moment: string) => Math.round((Date.parse(today()) - Date.parse(dayOf(moment))) / dayLength)

const plannedFor = (row: OrderRow, { planned }: Step) => (planned ? row[planned] : '')
/** When a step was done, or else is to be. */
const momentOf = (row: OrderRow, step: Step) => row[step.done] || plannedFor(row, step)

/** The day by which a step is to be done: as it was booked or planned for this round, or else by its plan's rule. */
function dueDay({ collection }: Studio, row: OrderRow, step: Step) {
  const planned = plannedFor(row, step)
  if (planned) return dayOf(planned)
  const { storeId, serviceTypeId: serviceId } = row
  const planId = collection('planBindings').where({ storeId, serviceId })[0]?.planId ?? defaultPlanId
  const rule = collection('processRules')
    .where({ storeId, planId, stepId2: step.step })
    .find(({ day }) => day !== '')
  const start = rule && momentOf(row, stepNumbered(rule.stepId1)!)
  return start ? dayAfter(Number(rule.day) * (rule.timeType === directions.before ? -1 : 1), start) : ''
}

/** How a round keeps time in a state: how long it has been there, by when it is to move on, and what is warned of. */
export function deadlinesOf(studio: Studio, row: OrderRow, { index, since, awaits }: State) {
  const entered = momentOf(row, since)
  const overDay = entered && awaits ? Math.max(0, daysSince(entered)) : ('' as const)
  const dueDate = awaits ? dueDay(studio, row, awaits) : ''
  const warning = warningsOf(studio, row.storeId).find(
    ({ states, status, day }) => status && states.includes(index) && overDay !== '' && overDay >= day,
  )
  return {
    overDay,
    dueDate,
    /** Days beyond `dueDate`. */
    overdue: dueDate ? Math.max(0, daysSince(dueDate)) : 0,
    warning: warning?.remark.replace('几', String(overDay)) ?? '',
    predictSendedTime: row.predictSendedTime || dueDay(studio, row, steps.sending),
    predictBackTime: row.predictBackTime || dueDay(studio, row, steps.arrival),
    predictTakedTime: row.bookingPickUp || dueDay(studio, row, steps.pickup),
  }
}
