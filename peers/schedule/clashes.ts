import { halves } from '../../facts/schedule'
import { timeText } from '../common/orders/orderRow'
import { roundOf, type RoundKey, type Staff } from '../common/orders/records'
import { typeNames, typeOfAppointment } from '../common/schedule/places'
import { crewPosts, type Leave } from '../common/schedule/records'
import { dayOf, endAfter, momentOf } from '../kernel/days'
import type { Studio } from '../kernel/records'

interface Span {
  start: string
  end: string
}

/** One may begin when the other ends. A moment without length meets what runs or begins then. */
const meet = (one: Span, other: Span) => one.start === other.start || (one.start < other.end && other.start < one.end)

export const spanOfLeave = ({ leaveStartDate, startType, leaveEndDate, endType }: Omit<Leave, 'id'>): Span => ({
  start: `${dayOf(leaveStartDate)} ${Number(startType) === halves.afternoon ? '12:00:00' : '00:00:00'}`,
  end: `${dayOf(leaveEndDate)} ${Number(endType) === halves.morning ? '12:00:00' : '23:59:59'}`,
})

function dutiesOf({ collection }: Studio) {
  const duty = (round: RoundKey, what: string, start: string, end: string, staff: readonly Staff[]) => ({
    round,
    what,
    start,
    end: endAfter(start, end),
    staff,
  })
  return [
    ...collection('arrangements')
      .all()
      .map((spot) =>
        duty(
          spot,
          '拍摄',
          spot.photographerStartDate,
          spot.photographerEndDate,
          crewPosts.flatMap((post) => spot[`${post}Clerks`]),
        ),
      ),
    ...collection('appointments')
      .all()
      .map((one) =>
        duty(
          one,
          typeNames[typeOfAppointment[one.type]!]!,
          one.arrangeStartDate,
          one.arrangeEndDate,
          one.arrangeClerks,
        ),
      ),
    ...collection('orderServices')
      .all()
      .filter(({ serviceStatus }) => !serviceStatus)
      .map((line) => duty(line, '服务', line.serviceBeginTime, line.serviceEndTime, line.orderServiceClerks)),
  ]
}

/** Why these staff aren't free at a sent time, a sentence each: on leave, or booked for another round than `except`. */
export function clashesOf(
  studio: Studio,
  clerks: readonly Staff[],
  start: unknown,
  end: unknown,
  except?: RoundKey,
): string[] {
  const wanted = { start: momentOf(start), end: endAfter(momentOf(start), momentOf(end)) }
  if (!wanted.start || !clerks.length) return []
  const duties = dutiesOf(studio)
    .filter((duty) => duty.start && meet(duty, wanted) && roundOf(studio, duty.round)?.delType === 0)
    .filter(({ round }) => round.orderId !== except?.orderId || round.growNum !== except.growNum)
  const clashes = clerks.flatMap(({ clerkId, clerkName }) => [
    ...studio
      .collection('leaves')
      .where({ clerkId })
      .filter((leave) => meet(spanOfLeave(leave), wanted))
      .map(({ leaveType }) => `${clerkName}在该时间已请假（${leaveType}）`),
    ...duties
      .filter(({ staff }) => staff.some((one) => one.clerkId === clerkId))
      .map((duty) => `${clerkName}在${timeText(duty.start, duty.end)}已有${duty.what}安排`),
  ])
  return [...new Set(clashes)]
}

/** As the checks answer: `type` 0 for a clash, 1 for none. */
export const clashReply = (clashes: string[]) => ({ type: clashes.length ? 0 : 1, msg: clashes.join('；') })
