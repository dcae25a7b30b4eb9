import { codeTable, type CodeOf } from '@/core/blocks'
import { clockTimes } from '@/core/helpers/dates'

export const triggers = codeTable({
  atOnce: { code: 0, text: '立即' },
  before: { code: 1, text: '前' },
  after: { code: 2, text: '后' },
})

export const timeUnits = codeTable({
  days: { code: 3, text: '天' },
  hours: { code: 2, text: '小时' },
  minutes: { code: 1, text: '分' },
  seconds: { code: 0, text: '秒' },
})

export interface PushStep {
  id: number
  stepName: string
  steps?: PushStep[] | null
}

/** When a message goes out, measured from its step. All but the trigger is empty where it goes at once. */
export interface Timing {
  triggerStatus: CodeOf<typeof triggers>
  timeCount: number | ''
  timeUnit: CodeOf<typeof timeUnits> | ''
  /** Only of days: "2021-01-01 09:00:00", of which the hour counts. */
  time: string
}

export const immediately: Timing = { triggerStatus: triggers.codes.atOnce, timeCount: '', timeUnit: '', time: '' }
/** What a trigger before or after the step begins with. */
export const aDay = { timeCount: 1, timeUnit: timeUnits.codes.days, time: '' } as const

/** A step that is itself a moment before something: 拍摄前. */
export const isBefore = ({ stepName }: Pick<PushStep, 'stepName'>) => stepName.endsWith('前')

/** The date that a stored hour comes with says nothing. */
export const timeAt = (hour: string) => hour && `2021-01-01 ${hour}:00`
export const hourOf = (time: string) => time.slice(11, 16)
export const hours = clockTimes(8 * 60, 20 * 60, 60).map((hour) => ({ label: hour, value: timeAt(hour) }))

/** What the lists call a rule: 拍摄前1天09:00推送. */
export function ruleName(step: Pick<PushStep, 'stepName'>, { triggerStatus, timeCount, timeUnit, time }: Timing) {
  if (triggers.is(triggerStatus, 'atOnce')) return `${step.stepName}立即推送`
  const saysBefore = triggers.is(triggerStatus, 'before') && isBefore(step)
  const trigger = saysBefore ? '' : triggers.text(triggerStatus)
  const hour = timeUnits.is(timeUnit, 'days') ? hourOf(time) : ''
  return `${step.stepName}${trigger}${timeCount}${timeUnits.text(timeUnit)}${hour}推送`
}
