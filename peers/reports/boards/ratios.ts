import type { Ratio, Ratios } from '../../../src/reports/boards/ratios/ratios.api'
import { businessTypes } from '../../common/catalogue/serviceTypes'
import type { Channel } from '../../customers/choices'
import { staffIdsOf } from '../../customers/customerRow'
import { ownLeads, type LeadLine } from '../../figures/leads'
import { moneyKinds, type MoneyKind } from '../../figures/money'
import { isIn, periodOf } from '../../figures/query'
import { categoriesOf } from '../../finance/categories'
import { ok, route, type Call } from '../../kernel/endpoint'
import { groupBy } from '../../kernel/lists'
import { sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { incomeSources, incomesOf, performanceIn, type Income } from './incomes'
import { boardsPage } from './pages'

interface Part {
  id: number | string
  name: string
}
/** Where something belongs, and where within that. */
type Place = [Part, Part?]
/** By the `incomeType` that asks for it. */
type Divisions<Line> = Record<string, ((studio: Studio, line: Line) => Place) | undefined>

const named = (name: string): Part => ({ id: name, name })
const unknown = named('未填写')

function placeOfChannel({ collection }: Studio, channel: Readonly<Channel> | undefined): Place {
  if (!channel) return [unknown]
  const own = { id: channel.id, name: channel.channelName }
  const bigClass = collection('channels').find(channel.parentId)
  return bigClass ? [{ id: bigClass.id, name: bigClass.channelName }, own] : [own]
}

const instalments: Partial<Record<MoneyKind, string>> = {
  whole: '前期收款',
  earnest: '前期收款',
  rest: '前期收款',
  service: '中期收款',
  addOn: '后期收款',
}

const ofIncomes: Divisions<Income> = {
  1: (_, { line, source }) => {
    const instalment = line && instalments[line.kind]
    if (instalment) return [named(instalment), named(moneyKinds[line.kind].text)]
    const { text } = incomeSources[source as unknown as keyof typeof incomeSources]
    return line ? [named(text), named(categoriesOf(line).categoryName2)] : [named(text)]
  },
  2: ({ collection }, { line }) => {
    const customer = collection('customers').find(line?.customerId)
    return placeOfChannel({ collection }, collection('channels').find(customer?.channelId))
  },
  3: ({ collection }, { line, source }) => {
    const order = line?.order
    if (!order) return [named(incomeSources[source as unknown as keyof typeof incomeSources].text)]
    const business = businessTypes.find(({ serviceType }) => serviceType === order.serviceType)
    const type = collection('serviceTypes').find(order.serviceTypeId)
    return [named(business?.serviceName ?? unknown.name), type && { id: type.id, name: type.serviceName }]
  },
  4: (_, { line }) => [named(line ? line.flow.payMethod : '线上支付')],
}

const ofCustomers: Divisions<LeadLine> = {
  // whoever had the customer first
  1: ({ collection }, { customer }) => {
    const clerk = collection('clerks').find(staffIdsOf(customer)[0])
    const department = collection('departments').find(clerk?.departmentId)
    if (!clerk) return [named('无跟进人')]
    return [
      department ? { id: department.id, name: department.departmentName } : named('未分部门'),
      { id: clerk.id, name: clerk.name },
    ]
  },
  2: (studio, { channel }) => placeOfChannel(studio, channel),
  3: ({ collection }, { customer }) => [
    named(collection('crmDicts').find(customer.shotType)?.dictName ?? unknown.name),
  ],
}

/** How some lines divide; with `id` those of one part within it. The largest part comes first. */
function ratiosOf<Line>(
  call: Call,
  lines: readonly Line[],
  divisions: Divisions<Line>,
  amountOf: (line: Line) => number,
) {
  const { incomeType, id } = call.body as { incomeType?: string; id?: number | string }
  const placeOf = divisions[String(incomeType)]
  if (!placeOf) return { ratioList: [] as Ratio[], total: 0 }
  const isWithin = id !== undefined
  const found = lines
    .map((line) => ({ amount: amountOf(line), place: placeOf(call, line) }))
    .filter(({ place: [first] }) => !isWithin || String(first.id) === String(id))
  const partOf = ({ place: [first, second] }: (typeof found)[number]) => (isWithin ? (second ?? unknown) : first)
  const total = sumOf(found, ({ amount }) => amount)
  const ratioList = [...groupBy(found, (one) => partOf(one).id).values()].map((own) => {
    const part = partOf(own[0]!)
    const sum = sumOf(own, ({ amount }) => amount)
    const hasParts = !isWithin && own.some(({ place }) => place[1])
    return {
      name: part.name,
      total: sum,
      rate: total ? Math.round((10_000 * sum) / total) / 100 : 0,
      ...(hasParts && { id: part.id }),
    }
  })
  return { ratioList: ratioList.toSorted((one, other) => other.total - one.total), total }
}

const inYuan = ({ ratioList, total }: ReturnType<typeof ratiosOf>): Ratios => ({
  ratioList: ratioList.map((one) => ({ ...one, total: yuan(one.total) })),
  total: yuan(total),
})

const path = 'sorvane/dataReport/v2'

export const ratioEndpoints = [
  route('post', `${path}/getIncomeRatio`, boardsPage, (call) =>
    ok(
      inYuan(
        ratiosOf(call, performanceIn(call, incomesOf(call, periodOf(call.body))), ofIncomes, ({ amount }) => amount),
      ),
    ),
  ),
  route('post', `${path}/getCustomerRatio`, boardsPage, (call) => {
    const period = periodOf(call.body)
    const leads = ownLeads(call, new Set([call.store.id])).filter(({ customer }) => isIn(period, customer.createTime))
    return ok(ratiosOf(call, leads, ofCustomers, () => 1))
  }),
]
