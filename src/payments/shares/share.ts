import { isAbove, ratioOf, rounded, shareOf, type Amount } from '../money'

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

export type ShareAction = 'add' | 'remove' | 'person' | 'ratio' | 'amount' | 'full' | 'half' | 'zero'
/** For `keepsOrigin`: only a typed ratio or amount changes it. */
export const allButTyping: ShareAction[] = ['person', 'full', 'half', 'zero']

/** All in which the shares of one kind of money differ from those of another. */
export interface ShareRules {
  /** What each action writes into the flow's remark, behind the user's name; "{name}" is the row's person. */
  notes?: Partial<Record<ShareAction, string>>
  /** A typed remark goes in place of the note, but the notes of these actions follow it. */
  alwaysNoted?: ShareAction[]
  /** Stands before the place of a row without a post; 业绩人 unless given. */
  label?: string
  /**
   * Which results are rounded to cents: rows as they are built, the amount of a typed ratio, the ratio of a typed amount,
   * amounts as they are sent, and as the text about all rows tells them.
   */
  rounds: ('rows' | 'typedRatio' | 'typedAmount' | 'sent' | 'told')[]
  /** What leaves an automatic share automatic; all else makes it one that was set by hand. */
  keepsOrigin?: ShareAction[]
  /** No share may be more than the whole. */
  hasLimits?: boolean
  /** Of a refund: until somebody changes one, the service takes the shares from each by the cent, as it had given them. */
  startsAsPaid?: boolean
  /** How the same person in two rows is told; allowed unless given. */
  twice?: { text: string; among: 'all' | 'neighbours' }
  /** A row added by hand, at its place from 0; 100 % unless given. */
  added?: (place: number) => Pick<Earner, 'percentage' | 'isMaster'>
  /** `isMaster` on the wire: as it came, the place from 0, 1 for the first and 0 for the others, or none. */
  isMaster: 'given' | 'place' | 'first' | 'none'
  /** `sort` on the wire: the place from 1, or on every share the number of rows plus one. */
  sort: 'place' | 'count'
  /** The wire wants department and person as a pair too. */
  sendsPath?: boolean
}

/** Why the editor can't be closed. */
export function problemOf(groups: ShareGroup[], { hasLimits }: ShareRules) {
  const some = (holds: (row: ShareRow, group: ShareGroup) => boolean) =>
    groups.some((group) => group.rows.some((row) => holds(row, group)))
  if (hasLimits && some((row, { amount }) => isAbove(row.result, amount))) return '业绩金额不能超过收款金额'
  if (hasLimits && some((row) => isAbove(row.percentage, 100))) return '业绩比例不能大于100'
  return some((row) => !row.clerkId) ? '业绩人不能为空!' : undefined
}

/** What somebody earns: what was typed once, as long as it belongs to the ratio, which has two decimals only. */
export const resultOf = ({ percentage, result }: Earner, amount: Amount) =>
  result !== undefined && rounded(ratioOf(result, amount)) === rounded(percentage)
    ? result
    : shareOf(amount, percentage)

/** The `achievements` of a request. */
export function sharesOf({ rows, amount }: ShareGroup, rules: ShareRules) {
  const money = rounded(amount)
  const toldOf = ({ result }: ShareRow) => (rules.rounds.includes('told') ? rounded(result) : result)
  const achievementInfo = rows.map((row) => `${row.clerkName}:${toldOf(row)}`).join(';')
  return rows.map((row, place) => {
    const { id, clerkId, clerkName, clerkType, scenicName, achievementType, departmentId } = row
    const percentage = row.percentage || 0
    const result = rules.rounds.includes('sent') ? rounded(row.result) : row.result || 0
    return {
      id,
      clerkId,
      clerkName,
      clerkType,
      scenicName,
      achievementType,
      achievementInfo,
      money,
      amount: money,
      rate: percentage,
      percentage,
      result,
      achievementAmount: result,
      isMaster: { given: row.isMaster, place, first: place ? 0 : 1, none: undefined }[rules.isMaster],
      sort: (rules.sort === 'place' ? place : rows.length) + 1,
      echolist: rules.sendsPath && departmentId ? [Number(departmentId), Number(clerkId)] : undefined,
    }
  })
}

export type SentShare = ReturnType<typeof sharesOf>[number]
