import { orderRow } from '../peers/orders/orderRow'
import type { Studio } from './studio'

export type { OrderRow as StudioOrderRow } from '../peers/orders/orderRow'

/** The rounds that live, as the demo studio would list them now. */
export const orderRowsOf = ({ records }: Pick<Studio, 'records'>) =>
  records
    .collection('rounds')
    .where({ delType: 0 })
    .map((round) => orderRow(records, round))
