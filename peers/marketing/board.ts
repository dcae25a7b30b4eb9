import { signUpStates } from '../../facts/marketing'
import { activitiesOf, countedActivities, kindNames } from '../common/marketing/activities'
import { friendsOf } from '../common/marketing/signUps'
import { phoneFor } from '../common/organisation/phones'
import { dayAfter, dayOf, momentOf, today, weekdayOf } from '../kernel/days'
import { ok, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { cents, yuan } from '../kernel/money'
import { spreadsheet } from '../kernel/spreadsheet'
import { activityFigures, isInDepartment, totalOf, type FigureLine } from './figures'
import { activityList } from './menu'

export const boardPage = '/marketingBoard'

type Query = Partial<{
  dateType: number
  startTime: string
  endTime: string
  departmentId: number
  clerkId: number
  activityType: number
  activityId: number
}>

/** By `dateType`. */
const periods = { today: 0, yesterday: 1, thisWeek: 2, thisMonth: 3, ownRange: 4 } as const

function periodOf({ dateType = periods.thisMonth, startTime, endTime }: Query): [from: string, to: string] {
  const now = today()
  const period = Number(dateType)
  if (period === periods.today) return [now, now]
  if (period === periods.yesterday) return [dayAfter(-1), dayAfter(-1)]
  if (period === periods.thisWeek) return [dayAfter(1 - Number(weekdayOf(now))), now]
  if (period === periods.ownRange) return [dayOf(momentOf(startTime)), dayOf(momentOf(endTime)) || now]
  return [`${now.slice(0, 8)}01`, now]
}

function askedActivities(call: Call) {
  const { activityType, activityId } = call.body as Query
  return countedActivities(call, call.store.id).filter(
    (activity) =>
      (!activityType || activity.activityType === Number(activityType)) &&
      (!activityId || activity.id === Number(activityId)),
  )
}

/** Tells whether what somebody's link brought on a day belongs to the answer. */
function askedFor(call: Call) {
  const { clerkId, departmentId, ...period } = call.body as Query
  const [from, to] = periodOf(period)
  const isAmongThem = (id: number) =>
    isInDepartment(call, call.collection('clerks').find(id)?.departmentId ?? 0, Number(departmentId))
  return (line: Pick<FigureLine, 'clerkId' | 'date'>) =>
    line.date >= from &&
    line.date <= to &&
    (!clerkId || line.clerkId === Number(clerkId)) &&
    (!departmentId || isAmongThem(line.clerkId))
}

const linesOf = (call: Call): FigureLine[] => activityFigures(call, askedActivities(call)).filter(askedFor(call))

const groupsOf = (lines: FigureLine[], key: 'clerkId' | 'activityId') =>
  [...new Set(lines.map((line) => line[key]))].map((id) => ({
    id,
    ...totalOf(lines.filter((line) => line[key] === id)),
  }))

/** Who brought the most friends. */
function inviters(call: Call) {
  const { collection } = call
  const isAsked = askedFor(call)
  return askedActivities(call)
    .flatMap(({ id: activityId, shareTitle }) =>
      collection('signUps')
        .where({ activityId })
        .flatMap((signUp) => {
          const friends = friendsOf(call, signUp).filter(({ clerkId, createTime }) =>
            isAsked({ clerkId, date: dayOf(createTime) }),
          )
          const valid = friends.filter(({ auditStatus }) => auditStatus === signUpStates.valid).length
          const { id, name } = signUp
          const phone = phoneFor(call, signUp.phone)
          return friends.length ? { id, name, phone, shareTitle, friends: friends.length, valid } : []
        }),
    )
    .toSorted((one, other) => other.friends - one.friends)
}

function people(call: Call) {
  const groups = groupsOf(linesOf(call), 'clerkId').filter(({ id }) => id)
  return groups
    .map((group) => ({ ...group, name: call.collection('clerks').find(group.id)?.name ?? '' }))
    .toSorted((one, other) => other.signUps - one.signUps || other.visits - one.visits)
}

function averages(call: Call) {
  const all = people(call)
  const total = totalOf(all)
  const per = (sum: number) => Number((sum / (all.length || 1)).toFixed(1))
  return ok({
    people: all.length,
    visits: per(total.visits),
    shares: per(total.shares),
    signUps: per(total.signUps),
    money: yuan(Math.round(cents(total.money) / (all.length || 1))),
  })
}

function activityRows(call: Call) {
  const byId = new Map(groupsOf(linesOf(call), 'activityId').map((group) => [group.id, group]))
  return askedActivities(call)
    .map(({ id, shareTitle, activityType }) => ({
      ...totalOf([]),
      ...byId.get(id),
      id,
      shareTitle,
      activityType,
    }))
    .toSorted((one, other) => other.signUps - one.signUps || other.visits - one.visits)
}

const table = (rows: (call: Call) => object[]) => (call: Call) => ok(pageOf(rows(call), call.body, 'list'))

/** Unlike their neighbours among the marketing paths, they answer 1 for success. */
export const boardEndpoints = [
  route('post', 'renren-fast/data/recentData', boardPage, (call) => ok(totalOf(linesOf(call)))),
  route('post', 'renren-fast/data/table/customer', boardPage, table(inviters)),
  route('post', 'renren-fast/data/table/clerk/avg', boardPage, averages),
  route('post', 'renren-fast/data/table/clerk', boardPage, table(people)),
  route('post', 'renren-fast/data/table/activity', boardPage, table(activityRows)),
  route('post', 'renren-fast/data/table/customer/export', boardPage, (call) =>
    spreadsheet([
      ['排名', '客户', '手机号', '活动', '邀请好友', '有效好友'],
      ...inviters(call).map((row, place) => [place + 1, row.name, row.phone, row.shareTitle, row.friends, row.valid]),
    ]),
  ),
]

export const activityChoice = route('get', 'data/select/activity', [boardPage, activityList], (call) => {
  const all = activitiesOf(call, call.store.id)
  const kinds = [...new Set(all.map(({ activityType }) => activityType))]
  return ok(
    kinds.map((value) => ({
      value,
      label: kindNames[value] ?? '',
      children: all.flatMap(({ id, shareTitle, activityType }) =>
        activityType === value ? { value: id, label: shareTitle } : [],
      ),
    })),
  )
})
