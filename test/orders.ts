import { orderRow } from '../peers/common/orders/orderRow'
import { addDemoOrder, demoOrder, type DemoOrderName } from '../peers/orders/demoOrder'
import type { Studio } from './studio'

export { demoOrder, type DemoOrderName }
export type { OrderRow as StudioOrderRow } from '../peers/common/orders/orderRow'

/** The rounds that live, as the demo studio would list them now. */
export const orderRowsOf = ({ records }: Pick<Studio, 'records'>) =>
  records
    .collection('rounds')
    .where({ delType: 0 })
    .map((round) => orderRow(records, round))

/** A new order of the children's store with three shootings, of which only the first is booked. */
export function addGrowthOrder({ records }: Pick<Studio, 'records'>) {
  addDemoOrder(records, { storeId: 1, sery: '三次成长记录', rounds: [[2], [1], [1]] })
  return records.collection('orders').all().at(-1)!
}
