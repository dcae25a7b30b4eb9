import type { BossFigures, FigureGroup, ReportMode, StaffFigures } from '../../../src/reports/boards/boss/boss.api'
import { staffIdsOf } from '../../customers/customerRow'
import { leadLines, leadSums } from '../../figures/leads'
import { moneyKinds, moneyLines, netOf, sumsByKind, type MoneyKind } from '../../figures/money'
import { isIn, periodOf } from '../../figures/query'
import { shareLines } from '../../figures/shares'
import { workLines } from '../../figures/work'
import { clerksOf } from '../../finance/journal/rows'
import { ok, route, type Call } from '../../kernel/endpoint'
import { isAmong } from '../../kernel/lists'
import { sumOf, yuan } from '../../kernel/money'
import { incomeSources, incomesOf, performanceIn } from './incomes'
import { boardsPage } from './pages'

type Texts = Record<string, [name: string, unit: string]>
const amounts = (kinds: MoneyKind[]): Texts =>
  Object.fromEntries(kinds.map((kind) => [kind, [moneyKinds[kind].text, '元']]))
const advances: MoneyKind[] = ['whole', 'earnest', 'rest', 'deposit', 'earlyRecharge', 'earlyRefund']

/** All that the board can show, in the order in which everybody first sees it. */
const figures: Record<FigureGroup, Texts> = {
  reportCustomerData: {
    customerNum: ['新增客资', '人'],
    validCustomerNum: ['有效客资', '人'],
    uselessCustomerNum: ['无用客资', '人'],
    appointmentCustomerNum: ['预约到店', '人'],
    arrivalCustomerNum: ['实际到店', '人'],
    orderCustomerNum: ['成交客户', '人'],
    orderNum: ['新开订单', '单'],
  },
  reportAdvancesMoney: amounts(advances),
  reportPerformance: {
    performance: ['总业绩', '元'],
    ...Object.fromEntries(Object.entries(incomeSources).map(([source, { text }]) => [`income${source}`, [text, '元']])),
    refunds: ['退款支出', '元'],
  },
}
const groups = Object.keys(figures) as FigureGroup[]

/** Which figures somebody wants to see, and in what order. */
interface StoredMode extends Record<FigureGroup, { code: string; status: number }[]> {
  id: number
  clerkId: number
}
declare module '../../kernel/records' {
  interface RecordKinds {
    reportModes: StoredMode
  }
}

const byGroup = <T>(make: (group: FigureGroup) => T) =>
  Object.fromEntries(groups.map((group) => [group, make(group)])) as Record<FigureGroup, T>

function modeOf({ collection, clerk }: Call): ReportMode {
  const [stored] = collection('reportModes').where({ clerkId: clerk.id })
  return byGroup((group) => {
    const known = Object.entries(figures[group]).map(([code, [name]]) => ({ code, name, status: 1 }))
    const chosen = (stored?.[group] ?? []).flatMap(({ code, status }) =>
      known.filter((one) => one.code === code).map((one) => ({ ...one, status })),
    )
    return [...chosen, ...known.filter(({ code }) => !chosen.some((one) => one.code === code))]
  })
}

function keepMode(call: Call) {
  const { collection, clerk, body } = call
  const sent = body as Partial<ReportMode>
  const chosen = byGroup((group) => (sent[group] ?? []).map(({ code, status }) => ({ code, status: Number(status) })))
  collection('reportModes').upsert({ clerkId: clerk.id }, chosen)
  return ok(null, '设置成功')
}

/** `channelIds` are people, whatever their name says. */
const askedPeople = ({ body: { channelIds } }: Call) => {
  const ids = channelIds as number[] | undefined
  return (own: number[]) => !ids?.length || isAmong(ids, ...own)
}

function valuesOf(call: Call): Record<string, number> {
  const period = periodOf(call.body)
  const stores = new Set([call.store.id])
  const isAsked = askedPeople(call)
  const leads = leadLines(call, stores).filter(({ customer }) => isAsked(staffIdsOf(customer)))
  const money = moneyLines(call, stores, period).filter((line) =>
    isAsked(clerksOf(call, line).map(({ clerkId }) => clerkId)),
  )
  const incomes = incomesOf(call, period).filter(({ clerkIds }) => isAsked(clerkIds))
  const incomeOf = (wanted: string) => sumOf(incomes, ({ source, amount }) => (source === wanted ? amount : 0))
  const refunds = money.filter(({ kind }) => kind.endsWith('Refund'))
  const inCents = {
    ...sumsByKind(money),
    performance: sumOf(performanceIn(call, incomes), ({ amount }) => amount),
    ...Object.fromEntries(Object.keys(incomeSources).map((source) => [`income${source}`, incomeOf(source)])),
    refunds: -netOf(refunds),
  }
  return {
    ...leadSums(leads, period),
    ...Object.fromEntries(Object.entries(inCents).map(([code, sum]) => [code, yuan(sum)])),
  }
}

function bossFigures(call: Call): BossFigures {
  const values = valuesOf(call)
  const mode = modeOf(call)
  return byGroup((group) =>
    mode[group]
      .filter(({ status }) => status === 1)
      .map(({ code, name }) => ({ code, name, value: values[code]!, unit: figures[group][code]![1] })),
  )
}

/** What the store's people did in the period, also those who have left since; without a choice those who did anything. */
function staffFigures(call: Call): StaffFigures[] {
  const { collection, store, body } = call
  const { clerkIds } = body as { clerkIds?: number[] }
  const period = periodOf(body)
  const leads = leadLines(call, new Set([store.id]))
  const shares = shareLines(call).filter(({ flow, time }) => flow.storeId === store.id && isIn(period, time))
  const taken = workLines(call).filter(
    ({ kind, order, finished }) =>
      (kind === 'taker' || kind === 'secondTaker') && order.storeId === store.id && isIn(period, finished),
  )
  const staff = collection('clerks')
    .where({ storeId: store.id })
    .filter(({ id }) => !clerkIds?.length || isAmong(clerkIds, id))
  const rows = staff.map(({ id: clerkId, name: clerkName, departmentId }) => {
    const theirs = leads.filter(({ customer }) => staffIdsOf(customer).includes(clerkId))
    const { customerNum, validCustomerNum, arrivalCustomerNum, orderCustomerNum } = leadSums(theirs, period)
    const earned = sumOf(shares, ({ share, amount }) => (share.clerkId === clerkId ? amount : 0))
    return {
      clerkId,
      clerkName,
      departmentName: collection('departments').find(departmentId)?.departmentName ?? '',
      customerNum,
      validCustomerNum,
      arrivalCustomerNum,
      orderCustomerNum,
      orderNum: taken.filter((line) => line.clerkId === clerkId).length,
      achievementAmount: yuan(earned),
    }
  })
  const didAnything = ({ clerkId: _id, clerkName: _name, departmentName: _department, ...counts }: StaffFigures) =>
    Object.values(counts).some(Boolean)
  return (clerkIds?.length ? rows : rows.filter(didAnything)).toSorted(
    (one, other) => other.achievementAmount - one.achievementAmount,
  )
}

const path = 'sorvane/dataReport'

export const bossEndpoints = [
  route('post', `${path}/v1/getNumData`, boardsPage, (call) => ok(bossFigures(call))),
  route('get', `${path}/getReportMode`, boardsPage, (call) => ok(modeOf(call))),
  route('post', `${path}/editReportMode`, boardsPage, keepMode),
  route('post', `${path}/getManageData`, boardsPage, (call) => ok({ resultList: staffFigures(call) })),
]
