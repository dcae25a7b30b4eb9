import { splitTypes } from '@facts/codes'
import { isAbove } from '../money'
import type { OwnFields } from './sentShares'
import type { Earner, ShareGroup, ShareRow } from './share'

export type ShareAction = 'add' | 'remove' | 'person' | 'ratio' | 'amount' | 'full' | 'half' | 'zero'
/** For `keepsOrigin`: only a typed ratio or amount changes it. */
export const allButTyping: ShareAction[] = ['person', 'full', 'half', 'zero']

/**
 * How a store may split one kind of money by a setting of its own. Of the people whom a dialog names, the order's staff say,
 * each earns the whole while that is off.
 */
export type Split = { setting: keyof typeof splitTypes } & (
  | {
      /** Whoever holds a post of the setting earns at the rate of the post. */
      by: 'posts'
      /** Who gets 100 % when the setting has a second taker and the order has none. */
      withoutSecondTaker?: 'mainTakers' | 'everybody'
      /** Staff who have left get nothing. */
      onlyAtWork?: boolean
    }
  /** The main person earns at the main rate, and the others at theirs; or everybody at the main one. */
  | { by: 'rates' | 'mainRate' }
)

/** All in which the shares of one kind of money differ from those of another. */
export interface ShareRules {
  /** Whether a store's setting has a say in who earns; without it, those whom the dialog names do, each in full. */
  split?: Split
  /** What each action writes into the flow's remark, behind the user's name; "{name}" is the row's person. */
  notes?: Partial<Record<ShareAction, string>>
  /** A typed remark goes in place of the note, but the notes of these actions follow it. */
  alwaysNoted?: ShareAction[]
  /** Stands before the place of a row without a post; 业绩人 unless given. */
  label?: string
  /** What is rounded to cents: results as rows are built, the result of a typed ratio, the ratio of a typed result. */
  roundsOff: ('rows' | 'typedRatio' | 'typedAmount')[]
  /** What leaves an automatic share automatic; all else makes it one that was set by hand. */
  keepsOrigin?: ShareAction[]
  /** No share may be more than the whole. */
  hasLimits?: boolean
  /** Of a refund: until somebody decides on the shares, none are sent, and the service takes them back by its own rule. */
  startsAsPaid?: boolean
  /** Who stands in the editor when it opens while nobody earns yet. */
  opensWith?: () => Earner[]
  /** How the same person in two rows is told; allowed unless given. */
  twice?: { text: string; among: 'all' | 'neighbours' }
  /** A row added by hand, at its place from 0. Unless given, at the rate of a `split` by rates, or else 100 %. */
  added?: (place: number) => Pick<Earner, 'percentage' | 'isMaster'>
  /** What a request says of a row otherwise than usual. */
  sent?: (row: ShareRow, place: number, rows: readonly ShareRow[]) => OwnFields
}

/** Why the editor can't be closed. */
export function problemOf(groups: ShareGroup[], { hasLimits }: ShareRules) {
  const some = (holds: (row: ShareRow, group: ShareGroup) => boolean) =>
    groups.some((group) => group.rows.some((row) => holds(row, group)))
  if (hasLimits && some((row, { amount }) => isAbove(row.result, amount))) return '业绩金额不能超过收款金额'
  if (hasLimits && some((row) => isAbove(row.percentage, 100))) return '业绩比例不能大于100'
  return some((row) => !row.clerkId) ? '业绩人不能为空!' : undefined
}
