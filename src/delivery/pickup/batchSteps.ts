export interface BatchStep {
  name: string
  /** As the service numbers it. */
  type: number
  /** The state of the products that wait for it. */
  awaitedIn: string
  refusesMailed?: true
  /** Somebody hands the products over. */
  asksStaff?: true
}

export const batchSteps: BatchStep[] = [
  { name: '批量发出', type: 1, awaitedIn: '未发出' },
  { name: '批量到店', type: 3, awaitedIn: '未到店', refusesMailed: true },
  { name: '批量收件', type: 5, awaitedIn: '未收件' },
  { name: '批量取件', type: 4, awaitedIn: '未取件', asksStaff: true },
]
