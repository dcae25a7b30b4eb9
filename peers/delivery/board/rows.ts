import { findOrders, type OrderQuery } from '../../common/orders/findOrders'
import { crewOf, factsOf, hostsOf, type OrderRow, type RoundFacts } from '../../common/orders/orderRow'
import { roundOf, type Staff } from '../../common/orders/records'
import { crewPosts } from '../../common/schedule/records'
import type { Call } from '../../kernel/endpoint'
import { filterRows, isAmong } from '../../kernel/lists'
import { sortRows, type SortOrder } from '../../kernel/sorting'
import { deadlinesOf } from './deadlines'
import { bookings, type BookingFlag, type State } from './states'

type Id = number | string
type Found = { row: OrderRow; facts: RoundFacts }

export interface BoardQuery extends Partial<Record<BookingFlag, Id>> {
  columnIndex?: Id
  sort?: SortOrder[]
  queryText?: string
  clerkType?: Id
  timeType3?: Id
  timeType4?: Id
  startTime4?: string
  endTime4?: string
  year3?: Id
  month3?: string
  seryIds?: Id[]
}

/** The board numbers its roles in a way of its own from 7 on. */
const sharedRoles: Record<Id, number> = { 7: 15, 8: 7, 9: 16, 10: 11, 11: 17 }
/** By `timeType3`. */
const familyDates: Record<Id, 'birthday' | 'expectedDay' | 'marryDate'> = {
  1: 'birthday',
  2: 'expectedDay',
  3: 'marryDate',
}
const statusFields = ['beginner', 'select', 'refiner', 'lookRefiner', 'designer', 'lookDesigner'] as const

/** By the field of the query that names one of them. */
const staffByField: Record<string, (facts: RoundFacts) => Staff[]> = {
  ...Object.fromEntries(crewPosts.map((post) => [`${post}Id`, ({ spots }: RoundFacts) => crewOf(spots, post)])),
  clerkNameId: ({ order }) => order.orderClerks,
  beginnerId: ({ round }) => round.stages.beginner.clerks,
  selectnerId: ({ round, selection }) => [...round.stages.select.clerks, ...(selection?.arrangeClerks ?? [])],
  refinerId: ({ round }) => round.stages.refiner.clerks,
  designerId: ({ round }) => round.stages.designer.clerks,
  lookRefinerId: ({ round, fineLook }) => hostsOf(round.stages.lookRefiner.clerks, fineLook),
  lookDesignerId: ({ round, designLook }) => hostsOf(round.stages.lookDesigner.clerks, designLook),
}

function ownConditions(query: BoardQuery) {
  const familyDays = ({ row }: Found) => row[familyDates[query.timeType3 ?? 1] ?? 'birthday'].split('，')
  const staff = Object.entries(staffByField).map(([field, staffOf]) => [
    field,
    // 0 is a filter that was cleared
    ({ facts }: Found, id: Id) => !Number(id) || staffOf(facts).some(({ clerkId }) => clerkId === Number(id)),
  ])
  const statuses = statusFields.map((stage) => [
    `${stage}Status`,
    ({ row }: Found, codes: Id[]) => codes.map(String).includes(row[`${stage}Status`]),
  ])
  return {
    ...Object.fromEntries([...staff, ...statuses]),
    serviceTypeId: ({ row }: Found, id: Id) => row.serviceTypeId === Number(id),
    seryIds: ({ row }: Found, ids: Id[]) => isAmong(ids, row.seryId),
    year3: (found: Found, year: Id) => familyDays(found).some((day) => day.startsWith(String(year))),
    month3: (found: Found, month: string) => familyDays(found).some((day) => day.slice(5, 7) === month),
  }
}

/** The store's rounds that a search finds, whatever their state. */
export function findRounds(call: Call<unknown>, query: BoardQuery): Found[] {
  const { queryText, clerkType = 0, timeType4, startTime4, endTime4 } = query
  const shared = {
    ...query,
    // these mean something else here, or name fields that only the board's rows have
    year3: '',
    month3: '',
    seryIds: [],
    sort: [],
    queryParams: queryText,
    clerkType: sharedRoles[clerkType] ?? clerkType,
    // the other lists have their birthdays under 3
    timeType3: timeType4,
    startTime3: startTime4,
    endTime3: endTime4,
    storeIds: [call.store.id],
  }
  const found = findOrders(call, shared as OrderQuery, { kind: 'shooting' }).map((row) => ({
    row,
    facts: factsOf(call, roundOf(call, row)!),
  }))
  return filterRows(found, query, ownConditions(query))
}

/** The rounds that are in a state and meet what a search asks of that. */
export function rowsIn(call: Call<unknown>, rounds: Found[], state: State, query: BoardQuery) {
  const rows = rounds
    .filter(({ row, facts }) => state.holds(row, facts.products))
    .map(({ row }) => ({
      ...row,
      ...deadlinesOf(call, row, state),
      selectStartDate: row.selectDate,
      lookRefinerStartDate: row.lookRefinerDate,
      lookDesignerStartDate: row.lookDesignerDate,
    }))
  type Row = (typeof rows)[number]
  const flag = (holds: (row: Row) => unknown) => (row: Row, sent: Id) => Boolean(holds(row)) === Boolean(Number(sent))
  const staff = state.awaits?.staff
  const kept = filterRows(rows, query, {
    ...Object.fromEntries(Object.entries(bookings).map(([name, field]) => [name, flag((row) => row[field])])),
    isOverTime: flag(({ overdue, warning }) => overdue || warning),
    isArrangeclerk: flag((row) => !staff || row[staff]),
  })
  return sortRows(kept, query.sort)
}
