import { packageLabels } from '../../catalogue/packages/records'
import { businessTypes } from '../../common/catalogue/serviceTypes'
import { liveRoundsOf } from '../../common/orders/records'
import { phoneFor } from '../../common/organisation/phones'
import { consumptionOf, isShot, type Consumption } from '../../figures/consumption'
import { daysBetween, isWithin, today } from '../../kernel/days'
import type { Call, Fields } from '../../kernel/endpoint'
import { filterRows, groupBy } from '../../kernel/lists'
import { sumOf, yuan } from '../../kernel/money'
import { isMentioned } from './search'

const recharge = '充值'
/** What the money is for; an order without a package is a sale, too. */
const kindOf = ({ card, order }: Consumption) => (card ? recharge : order?.seryLabel || packageLabels[1])

/** How many whole days ago that was. */
const daysSince = (moment: string) => (moment ? daysBetween(moment, today()).length - 1 : ('' as const))
const latest = (moments: string[]) => moments.toSorted().at(-1) ?? ''

function customerRow(call: Call, customerId: number, all: readonly Consumption[]) {
  const { collection, store } = call
  const customer = collection('customers').find(customerId)
  const orders = all.flatMap(({ order }) => order ?? [])
  const rounds = orders.flatMap((order) => liveRoundsOf(call, order.id))
  const shot = rounds.filter((round) => isShot(call, round))
  const finished = shot.flatMap(({ orderId, growNum }) =>
    collection('arrangements')
      .where({ orderId, growNum })
      .map((spot) => spot.finished),
  )
  const lastOrder = latest(orders.map(({ createTime }) => createTime))
  const kinds = new Set(orders.map(({ serviceType }) => serviceType))
  const sum = (part: 'received' | 'consumed' | 'left') => yuan(sumOf(all, (one) => one[part]))
  return {
    id: customerId,
    storeName: store.name,
    customerType: businessTypes
      .filter(({ serviceType }) => kinds.has(serviceType))
      .map(({ serviceName }) => serviceName)
      .join('、'),
    // spelt as the service spells them; the wedding date comes under the name of the due date
    chanelName: collection('channels').find(customer?.channelId)?.channelName ?? '',
    customerName: customer?.name ?? '',
    customerMobile: phoneFor(call, customer?.mobile ?? ''),
    customerBirthday: customer?.birthday ?? '',
    ecpectedDate: customer?.marryDate ?? '',
    totalAmount: sum('received'),
    consumpAmount: sum('consumed'),
    balance: sum('left'),
    allGrowNum: rounds.length,
    surplusGrowNum: rounds.length - shot.length,
    surplusType: [...new Set(all.filter(({ left }) => left).map(kindOf))].join('、'),
    lastOrderCreateTime: lastOrder,
    overOrderDay: daysSince(lastOrder),
    lastPhotographerTime: latest(finished),
    overPhotogarpherDay: daysSince(latest(finished)),
  }
}
type CustomerRow = ReturnType<typeof customerRow>

/** By `amountType`. */
const amounts: Record<string, 'totalAmount' | 'consumpAmount' | 'balance' | undefined> = {
  1: 'totalAmount',
  2: 'consumpAmount',
  3: 'balance',
}

interface Found {
  row: CustomerRow
  all: Consumption[]
}

/** The customers whose money isn't all consumed, and what is left of it for what. */
export function findUnconsumed(call: Call) {
  const { collection } = call
  const { timeType, amountType, startTime, endTime } = call.body as Fields
  const byCustomer = groupBy(consumptionOf(call, call.store.id), ({ customerId }) => customerId)
  const amount = amounts[String(amountType)]
  /** By `timeType`. */
  const times: Record<string, ((one: Found) => string[]) | undefined> = {
    1: ({ all }) => all.flatMap(({ order }) => order?.createTime ?? []),
    2: ({ row }) => [row.customerBirthday],
    3: ({ row }) => [row.ecpectedDate],
    4: ({ row }) => [collection('customers').find(row.id)?.expectedDay ?? ''],
    5: ({ row }) => [row.lastPhotographerTime],
  }
  const momentsOf = (one: Found) => times[String(timeType)]?.(one) ?? []

  const waiting = [...byCustomer].filter(([, all]) => all.some(({ left }) => left))
  const found = filterRows(
    waiting.map(([id, all]) => ({ row: customerRow(call, id, all), all })),
    call.body,
    {
      queryText: ({ all }: Found, text) => all.some((one) => isMentioned(call, one, text)),
      timeType: (one: Found) => !startTime || momentsOf(one).some((moment) => isWithin(moment, startTime, endTime)),
      minAmount: ({ row }: Found, least) => !amount || row[amount] >= Number(least),
      maxAmount: ({ row }: Found, most) => !amount || row[amount] <= Number(most),
      surplusType: ({ row }: Found, kind: string) => row.surplusType.split('、').includes(kind),
    },
  )

  const left = found.flatMap(({ all }) => all.filter((one) => one.left))
  const orders = left.filter(({ order }) => order)
  const cards = left.filter(({ card }) => card)
  const leads = orders.filter((one) => kindOf(one) === packageLabels[3])
  const sales = orders.filter((one) => kindOf(one) !== packageLabels[3])
  const amountOf = (some: Consumption[]) => yuan(sumOf(some, (one) => one.left))
  return {
    rows: found.map(({ row }) => row).toReversed(),
    title: {
      totalUnDigestionAmount: amountOf(left),
      totalUnDigestionOrderAmount: amountOf(orders),
      totalOrderCount: orders.length,
      totalUnDigestionMemberAmount: amountOf(cards),
      totalMemberCount: cards.length,
      totalDrainageAmount: amountOf(leads),
      totalDrainageOrderCount: leads.length,
      totalSaleAmount: amountOf(sales),
      totalSaleOrderCount: sales.length,
    },
  }
}
