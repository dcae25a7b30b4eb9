import { ratioOf, rounded, shareOf, type Amount } from '../money'

/** `achievementType`. Both others than `byHand` are automatic; `byService` are those that the service itself has given. */
export const shareOrigins = { automatic: 0, byService: 1, byHand: 2 } as const

/** Somebody who earns from a flow, at a ratio in percent. */
export interface Earner {
  clerkId?: number
  clerkName: string
  percentage: Amount
  /** In yuan. One that was typed is more exact than its ratio. */
  result?: Amount
  /** Of the stored share, or of the entry among the order's staff. */
  id?: number
  departmentId?: number
  clerkType?: number | ''
  scenicName?: string
  isMaster?: number | string
  /** Automatic unless given. */
  achievementType?: number
  /** What the stored share of a service line says of its line: it goes back as it came. */
  ofLine?: object
}

export interface ShareRow extends Earner {
  key: number
  achievementType: number
  /** The share in yuan, as the editor shows it. */
  result: Amount
}

/** The shares of one amount: of the flow, or of one of the lines that it pays. */
export interface ShareGroup<Line = unknown> {
  name?: string
  line?: Line
  amount: Amount
  rows: ShareRow[]
}

/** What somebody earns: what was typed once, as long as it belongs to the ratio, which has two decimals only. */
export const resultOf = ({ percentage, result }: Earner, amount: Amount) =>
  result !== undefined && rounded(ratioOf(result, amount)) === rounded(percentage)
    ? result
    : shareOf(amount, percentage)
