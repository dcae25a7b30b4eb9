import { limits } from '../../../facts/limits'
import { overviewPage } from '../../common/callers'
import { allowed, reach } from '../../common/organisation/access'
import { maskPhones } from '../../common/organisation/phones'
import { cardBalance } from '../../common/payments/balances'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf, isAmong } from '../../kernel/lists'
import { cents, sumOf, yuan } from '../../kernel/money'
import { cardRights } from '../menu'
import { cardGone, cardRow, findCard, ofPages, path } from './cardRow'

type Row = ReturnType<typeof cardRow>
const amounts = ['totalAmount', 'received', 'giveAmount', 'arrears', 'consumpAmount', 'balance'] as const
type AmountField = (typeof amounts)[number]

const least = (field: AmountField) => (row: Row, amount: unknown) => row[field] >= Number(amount)
const most = (field: AmountField) => (row: Row, amount: unknown) => row[field] <= Number(amount)
const since = ({ createTime }: Row, day: string) => isWithin(createTime, day, '')
const until = ({ createTime }: Row, day: string) => isWithin(createTime, '', day)

const conditions = {
  context: (row: Row, text: string) => mentions(text, row.cardNumber, row.name, row.mobile),
  storeGroupIds: 'storeId' as const,
  clerkId: ({ memberClerks }: Row, ids: unknown) => isAmong(ids, ...memberClerks.map(({ clerkId }) => clerkId)),
  minPrice: least('consumpAmount'),
  maxPrice: most('consumpAmount'),
  minArrears: least('arrears'),
  maxArrears: most('arrears'),
  minTotalAmount: least('totalAmount'),
  maxTotalAmount: most('totalAmount'),
  minBalance: least('balance'),
  maxBalance: most('balance'),
  minCardTime: since,
  maxCardTime: until,
  // as the second page names them
  minprice: least('consumpAmount'),
  smallArrears: least('arrears'),
  Endrrears: most('arrears'),
  begintotalAmount: least('totalAmount'),
  EndtotalAmount: most('totalAmount'),
  beginbalance: least('balance'),
  endbalance: most('balance'),
  cardBeginTime: since,
  cardEndTime: until,
}

function findCards(call: Call) {
  const rows = call
    .collection('memberCards')
    .where({ isDel: 0 })
    .filter(({ storeId }) => reach(call, storeId))
    .map((card) => cardRow(call, card))
    .toSorted((one, other) => other.createTime.localeCompare(one.createTime) || other.id - one.id)
  return maskPhones(call, filterRows(rows, { storeGroupIds: [call.store.id], ...call.body }, conditions), 'mobile')
}

function list(call: Call) {
  const rows = findCards(call)
  const page = pageOf(rows, call.body)
  // the overview tells how many there are, and no more
  if (!allowed(call, ...ofPages)) return ok({ ...page, content: [] })
  if (!call.body.columnType) return ok(page)
  const total = Object.fromEntries(amounts.map((field) => [field, yuan(sumOf(rows, (row) => cents(row[field])))]))
  return ok({ page, total })
}

function exportCards(call: Call) {
  const rows = findCards(call)
  return rows.length > limits.exportedCards ? refuse(`一次性最多导出${limits.exportedCards}条数据`) : ok(rows)
}

function remove(call: Call) {
  const card = findCard(call, call.params.id)
  if (!card) return cardGone
  if (cardBalance(call, card.id).balance) return refuse('卡内还有余额不能删除！')
  call.collection('memberCards').patch(card.id, { isDel: 1 })
  return ok(null, '删除成功')
}

export const cardListEndpoints = [
  route('post', `${path}/list`, [...ofPages, overviewPage], list),
  route('post', `${path}/newExport`, ofPages, exportCards),
  route('delete', `${path}/del/:id`, [cardRights.deletion, '/memberCards'], remove),
]
