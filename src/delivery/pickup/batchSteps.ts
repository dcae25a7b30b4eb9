import { mayHandOut, maySendOut } from '@/common/product-progress'
import type { BatchRow } from './pickup.api'

export interface BatchStep {
  name: string
  /** As the service numbers it. */
  type: number
  /** The state of the products that wait for it. */
  awaitedIn: string
  refusesMailed?: true
  /** Says or asks what speaks against it. */
  mayMove?: (products: readonly BatchRow[]) => Promise<boolean>
  /** Somebody hands the products over. */
  asksStaff?: true
}

export const batchSteps: BatchStep[] = [
  {
    name: '批量发出',
    type: 1,
    awaitedIn: '未发出',
    mayMove: (rows) => maySendOut(rows.map(({ detailId }) => detailId)),
  },
  { name: '批量到店', type: 3, awaitedIn: '未到店', refusesMailed: true },
  { name: '批量收件', type: 5, awaitedIn: '未收件' },
  {
    name: '批量取件',
    type: 4,
    awaitedIn: '未取件',
    asksStaff: true,
    mayMove: (rows) => mayHandOut(rows, { asks: true }),
  },
]
