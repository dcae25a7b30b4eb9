import type { Staff } from '../orders/records'
import { allowed, type Caller } from '../organisation/access'

/**
 * Who stands for finished work, and is paid for it, stays there although others are `named`. Who else it was is said by
 * whoever may reset the stage, and by everybody of themselves.
 */
export const stayingOf = (call: Caller, resetRight: string, before: readonly Staff[], named: readonly Staff[]) =>
  allowed(call, resetRight)
    ? []
    : before.filter(({ clerkId }) => clerkId !== call.clerk.id && named.every((other) => other.clerkId !== clerkId))
