import { allStores, isOperator } from '../common/organisation/access'
import { staffAtWork } from '../common/organisation/presence'
import type { Clerk } from '../common/organisation/records'
import { rolesOf } from '../common/organisation/rights'
import { ok, route, type Call } from '../kernel/endpoint'
import { filterRows, pageOf } from '../kernel/lists'
import type { Studio } from '../kernel/records'

export const examPage = '/examManage'
export const studyPlanPage = '/tullabeeUniversity/studyPlan'
/** Whoever gives others something to learn. */
const teachers = ['/exerciseManage', examPage, studyPlanPage]

const learnerRow = (studio: Studio, clerk: Readonly<Clerk>) => ({
  userId: clerk.id,
  userName: clerk.name,
  account: clerk.account,
  storeId: clerk.storeId,
  storeName: studio.collection('stores').find(clerk.storeId)?.name ?? '',
  roleNameList: rolesOf(studio, clerk).map(({ name }) => name),
})

/** People by their ids, those who have left among them. */
export const learnersNamed = (studio: Studio, userIds: readonly number[]) =>
  userIds.flatMap((id) => {
    const clerk = studio.collection('clerks').find(id)
    return clerk ? learnerRow(studio, clerk) : []
  })

/** The people whom a user may ask to learn: of their store, or of all for the operator. */
export function learnersOf(call: Call) {
  const staff = staffAtWork(call, isOperator(call) ? {} : { storeId: call.store.id })
  return staff.map((clerk) => learnerRow(call, clerk))
}

/** The people of a request whom the user may ask, each once. Who was asked already stays, whatever has become of them. */
export function askedLearners(call: Call, sent: readonly unknown[], asked: readonly number[] = []) {
  const known = new Set([...learnersOf(call).map(({ userId }) => userId), ...asked])
  return [...new Set(sent.map(Number))].filter((id) => known.has(id))
}

export const learnerEndpoints = [
  route('post', 'university/exam/store/userList', teachers, (call) => {
    const people = filterRows(learnersOf(call), call.body, { userName: true, account: true, storeId: true })
    return ok(pageOf(people, call.body, 'list'))
  }),
  route('post', 'university/exam/store/list', teachers, (call) => {
    const ids = new Set(learnersOf(call).map(({ storeId }) => storeId))
    return ok(allStores(call).flatMap(({ id, name }) => (ids.has(id) ? { storeId: id, storeName: name } : [])))
  }),
]
