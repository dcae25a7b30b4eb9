import { dayAfter, dayOf, daysBetween, momentOf, today } from '../../kernel/days'
import { ok, route } from '../../kernel/endpoint'
import { outOfReach, reach } from '../../organisation/access'
import { onBoards } from '../menu'
import { halves, type Leave } from '../records'
import { weekdayText } from './month'

/** "事假", or "事假(下午)" where it takes half of the day. */
function leaveName({ leaveType, leaveStartDate, startType, leaveEndDate, endType }: Leave, day: string) {
  if (day === leaveStartDate && startType === halves.afternoon) return `${leaveType}(下午)`
  if (day === leaveEndDate && endType === halves.morning) return `${leaveType}(上午)`
  return leaveType
}

/** The `type` that asks for the day alone, and not for the week from it on. */
const oneDay = 2

export const leaveDayEndpoints = [
  route<{ storeId?: number; date?: string; type?: number; clerkIds?: number[] }>(
    'post',
    'clerkSchedule/getClerkLeaveInfos',
    (call) => {
      const { storeId, date, type, clerkIds } = call.body
      const store = reach(call, storeId)
      if (!store) return outOfReach()
      const first = dayOf(momentOf(date)) || today()
      const days = daysBetween(first, Number(type) === oneDay ? first : dayAfter(6, first))
      const clerks = call.collection('clerks').where({ storeId: store.id, status: 1 })
      return ok(
        clerks
          .filter(({ id }) => !clerkIds?.length || clerkIds.map(Number).includes(id))
          .map(({ id, name, departmentId }) => {
            const leaves = call.collection('leaves').where({ clerkId: id })
            const dayLeaves = days.map((day) => {
              const leave = leaves.find((one) => one.leaveStartDate <= day && day <= one.leaveEndDate)
              const name = leave ? leaveName(leave, day) : '正常'
              return { date: day, week: weekdayText(day), leaveId: leave?.id, leaveName: name }
            })
            const departmentName = call.collection('departments').find(departmentId)?.departmentName ?? ''
            return { clerkId: id, clerkName: name, departmentName, dayLeaves }
          }),
      )
    },
    onBoards,
  ),
]
