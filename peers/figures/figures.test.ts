import { expect, test } from 'vitest'
import { cardMethodId } from '../../facts/codes'
import { serviceKinds } from '../../facts/orders'
import { askStudio } from '../../test/askStudio'
import { addRound, openOrder } from '../common/orders/openOrder'
import { subjectRoots } from '../finance/categories'
import { cents, sumOf } from '../kernel/money'
import { addHistory } from './history'
import { moneyKinds, moneyLines, netOf, sumsByKind, type MoneyKind } from './money'

type Studio = ReturnType<typeof askStudio>
type Counted = Partial<Record<MoneyKind, 1 | 0 | -1>>

const always = { from: '', until: '' }
const manager = 1
const operator = 3
const earner = 5
const kindsOfWay = (way: string, sign: 1 | -1): Counted =>
  Object.fromEntries(Object.entries(moneyKinds).flatMap(([kind, one]) => (one.way === way ? [[kind, sign]] : [])))

async function ask<Data>(studio: Studio, path: string, body?: object) {
  const reply = await studio.ask(manager, path, body)
  expect(reply).toMatchObject({ code: 1 })
  return reply.data as Data
}

type Rows = { amountCollected: number; typeAmount: string }[]
const netOfRows = (rows: Rows) =>
  sumOf(rows, ({ typeAmount, amountCollected }) => (typeAmount === '收入' ? 1 : -1) * cents(amountCollected)) / 100

/** One of the sums above the journal. */
const inJournal = (counts: Counted, total: string): Report => ({
  counts,
  async read(studio) {
    const query = { storeIds: [1], pageSize: 1 }
    const { title } = await ask<{ title: Record<string, number> }>(studio, `${journal}/list`, query)
    return title[total]!
  },
})
const journal = 'post /erpApi/sorvane/flowReport'

interface Report {
  counts: Counted
  read: (studio: Studio) => Promise<number>
}
const inAndOut = { ...kindsOfWay('in', 1), ...kindsOfWay('out', -1) }
const ofDeposits: Counted = { deposit: 0, depositUsed: 0, depositBack: 0 }
/** Nobody earns from a deposit before it pays for something. */
const shared: Counted = { ...kindsOfWay('in', 1), ...ofDeposits }
/** A deposit that became a payment counts as that. */
const incomes: Counted = { ...kindsOfWay('in', 1), depositUsed: -1 }
/** What the boards call so, as long as the store has set nothing else. */
const performance: Counted = { ...kindsOfWay('in', 1), deposit: 0 }
const boards = 'post /storeApi/sorvane/dataReport'
const inRows: Counted = { ...inAndOut, cardPayment: 1, cardReturn: -1 }

/**
 * Every report, with the kinds of money that it counts. What the desk does changes each by exactly its amount, once, and
 * the others not at all. A new report adds its line; `read` gives yuan.
 */
const reports: Record<string, Report> = {
  'all that came and went': {
    counts: inAndOut,
    read: async ({ records }) => netOf(moneyLines(records, new Set([1]), always)) / 100,
  },
  'journal, all income': inJournal(incomes, 'sumAmount'),
  'journal, earnest money': inJournal({ earnest: 1 }, 'earnestMoney'),
  'journal, rest': inJournal({ rest: 1 }, 'qianQiAmount'),
  'journal, paid by cards': inJournal({ cardPayment: 1, cardReturn: -1 }, 'memberKakou'),
  'journal, rows': {
    counts: inRows,
    async read(studio) {
      const query = { storeIds: [1], pageSize: 9999 }
      return netOfRows((await ask<{ list: { content: Rows } }>(studio, `${journal}/list`, query)).list.content)
    },
  },
  'journal, by method': {
    counts: inRows,
    async read(studio) {
      const query = { storeIds: [1] }
      const { payMethods } = await ask<{ payMethods: { type: number; amount: number }[] }>(
        studio,
        `${journal}/getReportMethod`,
        query,
      )
      return sumOf(payMethods, ({ type, amount }) => (type === 1 ? 1 : -1) * cents(amount)) / 100
    },
  },
  'monthly statement': {
    counts: inRows,
    async read(studio) {
      const query = { storeId: 1, type: 1, pageSize: 9999 }
      return netOfRows((await ask<{ page: { content: Rows } }>(studio, `${journal}/list`, query)).page.content)
    },
  },
  'month report, all income': {
    counts: incomes,
    read: (studio) => ofCash(studio, 'Month', ({ title }) => incomeFields.map((field) => title[field]!)),
  },
  'month report, all that was paid out, by day': {
    counts: { ...kindsOfWay('out', 1), depositUsed: 0 },
    read: (studio) =>
      ofCash(studio, 'Month', ({ list }) => list.flatMap((row) => paidOutFields.map((field) => row[field]!))),
  },
  'year report, all income': {
    counts: incomes,
    read: (studio) => ofCash(studio, 'Year', ({ title }) => incomeFields.map((field) => title[field]!)),
  },
  'year report, all that was paid out': {
    counts: { ...kindsOfWay('out', 1), depositUsed: 0 },
    read: (studio) => ofCash(studio, 'Year', ({ title: _title, list: _list, ...paidOut }) => Object.values(paidOut)),
  },
  'year report, earnest money by month': {
    counts: { earnest: 1 },
    read: (studio) => ofCash(studio, 'Year', ({ list }) => list.map(({ dingJinAmount }) => dingJinAmount!)),
  },
  "stores' revenue": {
    counts: incomes,
    read: (studio) => ofStores(studio, 'paidAmount'),
  },
  "stores' revenue, what cards paid": {
    counts: { cardPayment: 1, cardReturn: -1 },
    read: (studio) => ofStores(studio, 'consumpAmount'),
  },
  'performance, all income': {
    counts: shared,
    async read(studio) {
      const { title } = await ask<{ title: Sums }>(studio, 'post /erpApi/achievement/getAchievementTotal', {})
      return title.sumAmount!
    },
  },
  'performance of whoever earns from all of it': {
    counts: { ...shared, cardPayment: 1, cardReturn: -1, ...kindsOfWay('out', -1), otherExpense: 0, ...ofDeposits },
    async read(studio) {
      const query = { clerkIds: [earner] }
      const { qs } = await ask<{ qs: Sums }>(studio, 'post /erpApi/achievement/getClerkAchievementTotal', query)
      return qs.achievementAmount!
    },
  },
  'Boss board, performance': {
    counts: performance,
    async read(studio) {
      const { reportPerformance } = await ask<Record<string, { code: string; value: number }[]>>(
        studio,
        `${boards}/v1/getNumData`,
        {},
      )
      return reportPerformance!.find(({ code }) => code === 'performance')!.value
    },
  },
  'performance by method': {
    counts: performance,
    async read(studio) {
      const { ratioList } = await ask<{ ratioList: { total: number }[] }>(studio, `${boards}/v2/getIncomeRatio`, {
        incomeType: '4',
      })
      return sumOf(ratioList, ({ total }) => cents(total)) / 100
    },
  },
  'store overview': {
    counts: incomes,
    async read(studio) {
      const { title } = await ask<{ title: Sums }>(studio, `${journal}/getReportTitle`, { storeIds: [1] })
      return title.sumAmount!
    },
  },
  'decisions, what orders brought': {
    counts: { whole: 1, earnest: 1, rest: 1, service: 1, addOn: 1 },
    async read(studio) {
      const rows = await ask<Sums[]>(studio, `${boards}/getRevenueData`, {})
      return rows.find(({ clerkId }) => clerkId === -1)!.amount!
    },
  },
  'decisions, what cards took in and paid': {
    counts: { earlyRecharge: 1, addOnRecharge: 1, cardPayment: 1, cardReturn: 1, cardRefund: 1 },
    read: async (studio) =>
      sumOf(await ask<Sums[]>(studio, `${boards}/getMemberData`, {}), ({ amount }) => cents(amount)) / 100,
  },
  'consumed and prepaid revenue': {
    counts: { ...inAndOut, otherIncome: 0, otherRefund: 0, otherExpense: 0 },
    async read(studio) {
      const titleOf = async (list: string) =>
        (await ask<{ title: Sums }>(studio, `post /erpApi/finance/${list}`, {})).title
      const [consumed, left] = [await titleOf('getDigestionOrders'), await titleOf('getUnDigestionList')]
      return (cents(consumed.totalDigestionAmount) + cents(left.totalUnDigestionAmount)) / 100
    },
  },
  "the operator's report of performance": {
    counts: incomes,
    read: (studio) => ofOperator(studio, 'findServicePerformanceReport', ({ content }) => content[0]!.performanceTotal),
  },
  "the operator's report of performance, earnest money": {
    counts: { earnest: 1 },
    read: (studio) => ofOperator(studio, 'findServicePerformanceReport', ({ sumData }) => sumData!.sumHandselMoney),
  },
  "the operator's report of services": {
    counts: incomes,
    read: (studio) => ofOperator(studio, 'findServiceReport', ({ content }) => content[0]!.turnoverTotal),
  },
  "the operator's report of the ERP": {
    counts: incomes,
    read: (studio) => ofOperator(studio, 'findServiceErpReport', ({ sumData }) => sumData!.sumPaidAmount),
  },
  "a store's data, its orders' income": {
    counts: incomes,
    read: (studio) => ofOperator(studio, 'findErpData', ({ orderMoneyCount }) => orderMoneyCount),
  },
}

interface StoreReport {
  content: Sums[]
  sumData?: Sums
  orderMoneyCount?: number
}
async function ofOperator(studio: Studio, list: string, figureOf: (report: StoreReport) => number | undefined) {
  const query = { storeId: 1, keywords: '晨光儿童摄影湖滨店' }
  const { data } = await studio.ask(operator, `post /kestrow_open_platform/sorvane/dataReport/${list}`, query)
  return figureOf(data as StoreReport)!
}

type Sums = Record<string, number>
const incomeFields = ['saleAmount', 'drainageAmount', 'memberAmount', 'depositInFinance', 'otherPaymentInFinance']
const paidOutFields = [
  'saleBackAmount',
  'drainageBackAmount',
  'memberBackAmount',
  'depositBackAmount',
  'otherPaymentAmountOut',
]
async function ofCash(
  studio: Studio,
  kind: 'Month' | 'Year',
  sumsOf: (report: { title: Sums; list: Sums[] }) => number[],
) {
  return sumOf(sumsOf(await ask(studio, `${journal}/get${kind}List`, {})), cents) / 100
}

async function ofStores(studio: Studio, field: string) {
  const { content } = await ask<{ content: Sums[] }>(studio, 'post /storeApi/sorvane/Report/1', { storeId: 1 })
  return content[0]![field]!
}

/** An order of 2000 on which nothing is paid, and a customer's card with money on it. */
function openDesk() {
  const studio = askStudio()
  const { collection } = studio.records
  const card = collection('memberCards').where({ storeId: 1 })[2]!
  const example = collection('orders').where({ storeId: 1, customerId: card.customerId })[0]!
  const { storeId, customerId, serviceTypeId, serviceType, seryId, seryName } = example
  const order = openOrder(studio.records, { storeId, customerId, serviceTypeId, seryId, seryName, seryPrice: 2000 })
  addRound(studio.records, collection('orders').patch(order.id, { serviceType })!, 1)
  const service = openOrder(studio.records, { storeId, customerId, serviceTypeId, seryName: '服务', seryPrice: 500 })
  addRound(studio.records, collection('orders').patch(service.id, { serviceType: serviceKinds.service })!, 1)
  const usual = { orderId: order.id, growNum: 1, customerId, storeId, achievements: [{ clerkId: earner, rate: 100 }] }
  const pay = (path: string, fields: object) =>
    ask(studio, `post /erpApi/sorvane/guest/payment/${path}`, { ...usual, ...fields })
  const cash = { payMethodId: '1001' }
  const subjectOf = (parentId: number) => collection('flowCategories').where({ storeId, parentId })[0]!.id
  const lastFlow = () => collection('flows').all().at(-1)!
  return {
    studio,
    pay,
    cash,
    card: { payMethodId: cardMethodId, memberId: card.id },
    income: { customerName: '周敏', categoryId2: subjectOf(subjectRoots.income) },
    expense: { type: 2, customerId: manager, categoryId2: subjectOf(subjectRoots.expense) },
    otherOrder: () => collection('otherOrders').all().at(-1)!,
    onService: { ...cash, orderId: service.id },
    lastFlow,
    /** Money onto the card, or off it. */
    onCard: (path: string, fields: object) =>
      ask(studio, `post /erpApi/sorvane/membership/${path}`, {
        ...cash,
        id: card.id,
        memberId: card.id,
        achievements: usual.achievements,
        ...fields,
      }),
    async addOnSale() {
      const fields = { orderId: order.id, growNum: 1, receivables: 100, payeeClerks: [{ clerkId: earner }] }
      return { ...cash, tradeId: await ask(studio, 'post /erpApi/sorvane/selectedFilm/addPickOrderTrade', fields) }
    },
  }
}
type Desk = ReturnType<typeof openDesk>

/** What the desk does, each after the ones above it, and the money that it moves. */
const steps: [string, (desk: Desk) => Promise<unknown>, moved: Partial<Record<MoneyKind, number>>][] = [
  [
    'a payment',
    ({ pay, cash }) => pay('beforePayment', { ...cash, collectionTypeId: 1, received: 123.45 }),
    { earnest: 123.45 },
  ],
  [
    'a payment by card',
    ({ pay, card }) => pay('beforePayment', { ...card, collectionTypeId: 2, received: 50 }),
    { cardPayment: 50 },
  ],
  [
    'a refund',
    ({ pay, cash }) => pay('refundOperation', { ...cash, collectionTypeId: 17, received: 23.45 }),
    { earlyRefund: 23.45 },
  ],
  [
    'its end as void',
    ({ studio, lastFlow }) => ask(studio, `get /erpApi/sorvane/guest/payment/refund/cancel/${lastFlow().id}`),
    { earlyRefund: -23.45 },
  ],
  [
    'another income',
    ({ pay, cash, income }) => pay('otherPayment', { ...cash, ...income, receivables: 200, received: 123.45 }),
    { otherIncome: 123.45 },
  ],
  [
    'a part of it, paid by card',
    ({ pay, card, income, otherOrder }) =>
      pay('otherPayment', { ...card, ...income, otherOrderId: otherOrder().id, received: 20 }),
    { cardPayment: 20 },
  ],
  [
    'a refund of it',
    ({ pay, cash, otherOrder }) => pay('otherRefund', { ...cash, otherOrderId: otherOrder().id, received: 23.45 }),
    { otherRefund: 23.45 },
  ],
  [
    'an expense',
    ({ pay, cash, expense }) => pay('otherPayment', { ...cash, ...expense, received: 12.3 }),
    { otherExpense: 12.3 },
  ],
  [
    'all that is left to pay',
    ({ pay, cash }) => pay('beforePayment', { ...cash, collectionTypeId: 7, received: 100.1 }),
    { whole: 100.1 },
  ],
  [
    'the rest',
    ({ pay, cash }) => pay('beforePayment', { ...cash, collectionTypeId: 2, received: 60.6 }),
    { rest: 60.6 },
  ],
  [
    'money that goes back to its card',
    ({ pay, card }) => pay('refundOperation', { ...card, collectionTypeId: 17, received: 50 }),
    { cardReturn: 50 },
  ],
  [
    'an add-on that is paid',
    async ({ pay, addOnSale }) => pay('afterPayment', { ...(await addOnSale()), received: 70.7 }),
    { addOn: 70.7 },
  ],
  [
    'a refund of it',
    ({ pay, cash }) => pay('refundOperation', { ...cash, collectionTypeId: 18, received: 20.2 }),
    { addOnRefund: 20.2 },
  ],
  [
    'a recharge',
    ({ onCard }) => onCard('recharge', { chargeType: '前期充值', totalAmount: 300, received: 300 }),
    { earlyRecharge: 300 },
  ],
  [
    'a recharge at a selection',
    ({ onCard }) => onCard('recharge', { chargeType: '加挑充值', totalAmount: 200, received: 200 }),
    { addOnRecharge: 200 },
  ],
  ['money off the card', ({ onCard }) => onCard('payMomey', { received: 40.4 }), { cardRefund: 40.4 }],
  [
    'a deposit that is wanted back',
    ({ pay, onService }) => pay('depositPayment', { ...onService, received: 30.3 }),
    { deposit: 30.3 },
  ],
  [
    'its return',
    ({ studio, lastFlow }) => ask(studio, 'post /erpApi/sorvane/guest/payment/backDeposit', { id: lastFlow().id }),
    { depositBack: 30.3 },
  ],
  ['a deposit', ({ pay, onService }) => pay('depositPayment', { ...onService, received: 80.5 }), { deposit: 80.5 }],
  [
    'the deposit as a payment',
    ({ pay, onService, lastFlow }) =>
      pay('depositToBefore', { ...onService, tradeId: lastFlow().id, collectionTypeId: 1, received: 80.5 }),
    { depositUsed: 80.5, service: 80.5 },
  ],
  [
    'a refund for a service',
    ({ pay, onService }) => pay('refundOperation', { ...onService, collectionTypeId: 17, received: 10.1 }),
    { serviceRefund: 10.1 },
  ],
  [
    'an audit',
    ({ studio, lastFlow }) => ask(studio, `${journal}/auditFlow`, { id: lastFlow().id, auditStatus: '1' }),
    {},
  ],
]

test('whatever the desk does counts in every report by its amount, once', async () => {
  const moved = new Set(steps.flatMap(([, , amounts]) => Object.keys(amounts)))
  expect([...moved].toSorted()).toEqual(Object.keys(moneyKinds).toSorted())
  const desk = openDesk()
  const figures = async () => {
    const entries = Object.entries(reports).map(async ([name, { read }]) => [name, cents(await read(desk.studio))])
    return Object.fromEntries(await Promise.all(entries)) as Record<string, number>
  }
  let before = await figures()
  for (const [name, act, moved] of steps) {
    await act(desk)
    const after = await figures()
    for (const [report, { counts }] of Object.entries(reports)) {
      const amounts = Object.entries(moved).map(([kind, amount]) => (counts[kind as MoneyKind] ?? 0) * cents(amount))
      const grown = amounts.reduce((sum, amount) => sum + amount, 0)
      expect(after[report]! - before[report]!, `${report} after ${name}`).toBe(grown)
    }
    before = after
  }
})

test('over a long history every flow is one line, in one month', () => {
  const { records } = askStudio()
  records.writeMany(() => addHistory(records))
  const stores = new Set(
    records
      .collection('stores')
      .all()
      .map(({ id }) => id),
  )
  const lines = moneyLines(records, stores, always)
  const months = new Set(lines.map(({ time }) => time.slice(0, 7)))
  const ofMonths = [...months].flatMap((month) =>
    moneyLines(records, stores, { from: `${month}-01`, until: `${month}-31 23:59:59` }),
  )
  expect(ofMonths).toHaveLength(lines.length)
  expect(sumsByKind(ofMonths)).toEqual(sumsByKind(lines))
  expect(months.size).toBeGreaterThan(12)
})
