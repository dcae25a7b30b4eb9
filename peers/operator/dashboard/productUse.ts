import { storeReportPages } from '../../common/callers'
import type { Period } from '../../figures/query'
import { today } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { yuan } from '../../kernel/money'
import type { FiguresOf, ProductName } from '../reports/products'
import { averagePrice, storeFigures } from '../reports/storeFigures'
import { franchiseStores } from '../stores/franchiseStores'
import { figuresOfAll, lastDays } from './allStores'

const always: Period = { from: '', until: '' }

const hoursInSlot = 2
const clock = (hour: number) => String(hour).padStart(2, '0')
/** Today from midnight to midnight. */
const slots = () =>
  Array.from({ length: 24 / hoursInSlot }, (_, place) => {
    const first = place * hoursInSlot
    const end = first + hoursInSlot
    return {
      name: `${first}-${end}点`,
      period: { from: `${today()} ${clock(first)}:00:00`, until: `${today()} ${clock(end - 1)}:59:59` },
    }
  })

/** A figure of a product: of all stores together through today or the last days, and the stores that have most of it. */
function figure<Name extends ProductName>(
  path: string,
  name: Name,
  valueOf: (figures: FiguresOf<Name>) => number,
  field: string,
  fieldInRanking = field,
  also: (figures: FiguresOf<Name>) => object = () => ({}),
) {
  const ofAll = (call: Call, periods: { name: string; period: Period }[]) =>
    periods.map(({ name: text, period }) => {
      const figures = figuresOfAll(call, period, name)
      return { period: text, [field]: valueOf(figures), ...also(figures) }
    })
  return [
    route('post', `sorvane/micro/${path}/listByTimeSlot`, storeReportPages, (call) => ok(ofAll(call, slots()))),
    route('post', `sorvane/micro/${path}/listByRecentDays`, storeReportPages, (call) =>
      ok(ofAll(call, lastDays(Number(call.body.days) || 7))),
    ),
    route('post', `sorvane/micro/${path}/rank/list`, storeReportPages, (call) => {
      const ranked = franchiseStores(call)
        .map((store) => ({ store, value: valueOf(storeFigures(call, store, always, name)) }))
        .toSorted((one, other) => other.value - one.value)
      const { content } = pageOf(ranked, { pageNumber: call.body.page, pageSize: call.body.size })
      return ok(
        content.map(({ store: { id, name: storeName, managerName, logoUrl: logo }, value }) => ({
          id,
          logo,
          storeName,
          managerName,
          [fieldInRanking]: value,
        })),
      )
    }),
  ]
}

const incomeOf = ({ income }: { income: number }) => yuan(income)
const ordersOf = ({ orders }: { orders: number }) => orders
const priceOf = ({ income, orders }: { income: number; orders: number }) => averagePrice(income, orders)

export const productEndpoints = [
  ...figure('erp/income', 'erp', incomeOf, 'amount'),
  ...figure('erp/order/count', 'erp', ordersOf, 'orderCount'),
  ...figure('erp/consumer/count', 'erp', ({ newCustomers }) => newCustomers, 'consumerCount'),
  ...figure('erp/pricePer', 'erp', priceOf, 'pricePer', 'per'),
  ...figure('visit/count', 'front', ({ visits }) => visits, 'visitCount'),
  ...figure('order/count', 'front', ordersOf, 'orderCount'),
  ...figure('pricePer', 'front', priceOf, 'pricePer', 'per'),
  ...figure('college/progress', 'university', ({ seconds }) => seconds, 'progress'),
  ...figure('pemberlo/income', 'marketing', incomeOf, 'amount'),
  ...figure(
    'pemberlo/order/count',
    'marketing',
    ({ signUps }) => signUps,
    'orderCount',
    'orderCount',
    // through a day they tell the income, too
    (figures) => ({ amount: incomeOf(figures) }),
  ),
]
