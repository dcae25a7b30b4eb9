import { packageLabels } from '../../catalogue/packages/records'
import { reach } from '../../common/organisation/access'
import { askedStaff } from '../../common/organisation/sight'
import { keepSheet } from '../../common/sheets'
import { doneWork, paidWork } from '../../figures/pieces'
import { isIn, monthOf, periodOf, type Period } from '../../figures/query'
import { workKey, workLines, type WorkKind, type WorkLine } from '../../figures/work'
import { daysBetween, dayOf, today } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { groupBy } from '../../kernel/lists'
import { sumOf, yuan } from '../../kernel/money'
import { shownColumns } from '../../lists/columnSettings'

export const pieceworkPage = '/pieceStatistics'

interface PieceQuery {
  storeClerks?: { clerkId?: unknown }[]
  serviceTypeId?: unknown
  /** The same in exports. */
  orderType?: unknown
  seryId?: unknown
}

/** No figures were kept before. */
const firstDay = '2022-08-01'

/** A piece of work, or what one brings. Both can fall on different days: a plan may wait for more than the work itself. */
type Entry = { clerkId: number; key: string; time: string } & (Pick<WorkLine, 'kind' | 'pieces'> | { amount: number })

/** Of all who may be seen, those who are named, or else the store's own, with whoever has left since. */
function askedPeople(call: Call<PieceQuery>) {
  const { collection, body, store } = call
  const clerkIds = (body.storeClerks ?? []).map(({ clerkId }) => clerkId)
  const isAsked = askedStaff({ ...call, body: { clerkIds } }, 'pieceStatistics')
  return collection('clerks')
    .all()
    .filter(({ id, storeId }) => {
      const isNamed = clerkIds.length ? reach(call, storeId) : storeId === store.id
      return isNamed && isAsked(id)
    })
}

/** The months in which these people can have done or earned something. */
function monthsOf(call: Call<PieceQuery>, people: ReadonlySet<number>, { from, until }: Period) {
  const told = call
    .collection('salaries')
    .all()
    .flatMap(({ clerkId, calculateDate }) => (people.has(clerkId) ? `${calculateDate}-01` : []))
  const done = workLines(call).flatMap(({ clerkId, finished }) => (people.has(clerkId) && finished ? finished : []))
  const [first] = [...told, ...done].toSorted()
  if (!first) return []
  const last = until && until < today() ? until : today()
  return [...new Set(daysBetween(first > from ? first : from, last).map(monthOf))]
}

/** Whether a piece of work, by its key, was of the asked kinds of service and package. */
function meantWork(call: Call<PieceQuery>) {
  const { body } = call
  const serviceTypeId = Number(body.serviceTypeId ?? body.orderType)
  const label = packageLabels[Number(body.seryId) as keyof typeof packageLabels]
  // whose order has gone is known to have been done and paid, but not for what
  if (!serviceTypeId && !label) return () => true
  const meant = workLines(call).filter(
    ({ order }) => (!serviceTypeId || order.serviceTypeId === serviceTypeId) && (!label || order.seryLabel === label),
  )
  const keys = new Set(meant.map(workKey))
  return (key: string) => keys.has(key)
}

function findPieces(call: Call<PieceQuery>) {
  const staff = askedPeople(call)
  const { from, until } = periodOf(call.body)
  const period = { from: from > firstDay ? from : firstDay, until }
  const months = monthsOf(call, new Set(staff.map(({ id }) => id)), period)
  const isMeant = meantWork(call)
  const entriesOf = (clerkId: number, month: string): Entry[] =>
    [...doneWork(call, clerkId, month), ...paidWork(call, clerkId, month)].map((one) => ({ ...one, clerkId }))
  const entries = staff
    .flatMap(({ id }) => months.flatMap((month) => entriesOf(id, month)))
    .filter(({ key, time }) => isIn(period, time) && isMeant(key))
  return { staff, entries }
}

/** Counts are left out where there are none. */
function figuresOf(entries: readonly Entry[]) {
  const counts = new Map<WorkKind, number>()
  for (const entry of entries) {
    if ('kind' in entry && entry.pieces) counts.set(entry.kind, (counts.get(entry.kind) ?? 0) + entry.pieces)
  }
  const amount = sumOf(entries, (entry) => ('amount' in entry ? entry.amount : 0))
  return { amount: yuan(amount), ...Object.fromEntries(counts) }
}

/** The newest first. */
function byDay(call: Call<PieceQuery>) {
  const days = groupBy(findPieces(call).entries, ({ time }) => dayOf(time))
  return [...days]
    .toSorted(([one], [other]) => (one < other ? 1 : -1))
    .map(([dateTime, entries]) => ({ dateTime, ...figuresOf(entries) }))
}

function byPerson(call: Call<PieceQuery>) {
  const { staff, entries } = findPieces(call)
  const ofPerson = groupBy(entries, ({ clerkId }) => clerkId)
  return staff
    .filter(({ id, isDel }) => !isDel || ofPerson.has(id))
    .map(({ id, name: clerkName }) => ({ clerkName, ...figuresOf(ofPerson.get(id) ?? []) }))
}

async function exportRows(call: Call<PieceQuery>, first: { field: string; label: string }, rows: object[]) {
  if (!rows.length) return refuse('没有可导出的数据')
  const columns = shownColumns(call, 'order', 84)
  return ok(await keepSheet(call, `计件统计_${today()}`, [first, ...columns], rows))
}

const path = 'sorvane/clerk/piecework/statistics'
const pieceworkExport = 'pieceStatistics_onExport'

export const pieceworkEndpoints = [
  route<PieceQuery>('post', `${path}/list`, pieceworkPage, (call) => ok(byDay(call))),
  route<PieceQuery>('post', `${path}/getListByClerks`, pieceworkPage, (call) => ok(byPerson(call))),
  route<PieceQuery>('post', `${path}/export`, pieceworkExport, (call) =>
    exportRows(call, { field: 'dateTime', label: '日期' }, byDay(call)),
  ),
  route<PieceQuery>('post', `${path}/exportByClerks`, pieceworkExport, (call) =>
    exportRows(call, { field: 'clerkName', label: '员工' }, byPerson(call)),
  ),
]
