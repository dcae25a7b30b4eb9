import { halves } from '../../../facts/schedule'
import { boardCallers } from '../../common/callers'
import { outOfReach, reach } from '../../common/organisation/access'
import type { Leave } from '../../common/schedule/records'
import { dayOf, momentOf } from '../../kernel/days'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { spanOfLeave } from '../clashes'
import { weekdayText } from './month'
import { daysAsked, staffAsked, type StaffDaysQuery } from './staffDays'

/** "事假", or "事假(下午)" where it takes half of the day. */
function leaveName({ leaveType, leaveStartDate, startType, leaveEndDate, endType }: Leave, day: string) {
  if (day === leaveStartDate && startType === halves.afternoon) return `${leaveType}(下午)`
  if (day === leaveEndDate && endType === halves.morning) return `${leaveType}(上午)`
  return leaveType
}

function leaveDay({ collection }: Studio, clerkId: number, date: string) {
  const leaves = collection('leaves')
    .where({ clerkId })
    .filter((one) => one.leaveStartDate <= date && date <= one.leaveEndDate)
  const name = leaves.map((leave) => leaveName(leave, date)).join('、') || '正常'
  return { date, week: weekdayText(date), leaveId: leaves[0]?.id, leaveName: name }
}

const typesOf = ({ collection }: Studio, storeId: number) =>
  [0, storeId].flatMap((owner) => collection('leaveTypes').where({ storeId: owner }))

function saveLeave(call: Call, storeId: number) {
  const { body, collection } = call
  const clerk = collection('clerks').find(body.clerkId)
  if (clerk?.storeId !== storeId) return refuse('该员工不存在或已删除')
  const name = String(body.leaveType ?? '').trim()
  const types = typesOf(call, storeId)
  const type = types.find(({ id, leaveType }) =>
    body.leaveTypeId ? id === Number(body.leaveTypeId) : leaveType === name,
  )
  if (!type && (body.leaveTypeId || !name)) return refuse('请选择请假类型')
  const leave = {
    storeId,
    clerkId: clerk.id,
    leaveStartDate: dayOf(momentOf(body.leaveStartDate)),
    startType: Number(body.startType ?? halves.morning),
    leaveEndDate: dayOf(momentOf(body.leaveEndDate)),
    endType: Number(body.endType ?? halves.afternoon),
    leaveTypeId: type?.id ?? 0,
    leaveType: type?.leaveType ?? name,
    leaveReason: String(body.leaveReason ?? ''),
  }
  if (leave.leaveReason.length > 200) return refuse('请假事由最多200字')
  if (!leave.leaveStartDate || !leave.leaveEndDate) return refuse('请选择请假日期')
  const { start, end } = spanOfLeave(leave)
  if (end <= start) return refuse('结束时间不能早于开始时间')
  const taken = collection('leaves').where({ clerkId: clerk.id }).map(spanOfLeave)
  if (taken.some((other) => start < other.end && other.start < end))
    return refuse(`${clerk.name}在这段时间已有请假记录`)
  collection('leaves').insert(leave)
  return ok(null, '请假成功')
}

const leaveRoute = <Body extends { storeId?: unknown } = Fields>(
  path: string,
  answer: (call: Call<Body>, storeId: number) => ReturnType<typeof ok>,
) =>
  route<Body>('post', `clerkSchedule/${path}`, boardCallers(path), (call) => {
    const store = reach(call, call.body.storeId)
    return store ? answer(call, store.id) : outOfReach()
  })

export const leaveEndpoints = [
  leaveRoute<StaffDaysQuery>('getClerkLeaveInfos', (call, storeId) =>
    ok(
      staffAsked(call, storeId).map((clerk) => ({
        ...clerk,
        dayLeaves: daysAsked(call.body).map((date) => leaveDay(call, clerk.clerkId, date)),
      })),
    ),
  ),
  leaveRoute('saveLeaveRecord', saveLeave),
  leaveRoute('cancelLeave', (call) => {
    const leave = call.collection('leaves').find(call.body.leaveId)
    if (!leave || !reach(call, leave.storeId)) return refuse('该请假记录不存在或已销假')
    call.collection('leaves').remove(leave.id)
    return ok(null, '销假成功')
  }),

  leaveRoute('getLeaveTypes', (call, storeId) =>
    ok(typesOf(call, storeId).map((type) => ({ value: type.id, label: type.leaveType, storeId: type.storeId }))),
  ),
  leaveRoute('addLeaveType', (call, storeId) => {
    const leaveType = String(call.body.leaveType ?? '').trim()
    if (!leaveType || leaveType.length > 10) return refuse('请假类型应为1到10个字')
    if (typesOf(call, storeId).some((type) => type.leaveType === leaveType)) return refuse('该请假类型已存在')
    call.collection('leaveTypes').insert({ storeId, leaveType })
    return ok(null, '添加成功')
  }),
  leaveRoute('deleteLeaveType', (call, storeId) => {
    const type = call.collection('leaveTypes').find(call.body.id)
    if (type?.storeId !== storeId) return refuse('只能删除本店添加的请假类型')
    call.collection('leaveTypes').remove(type.id)
    return ok(null, '删除成功')
  }),
]
