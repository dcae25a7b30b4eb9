import { staffStates } from '../../../facts/organisation'
import type { Studio } from '../../kernel/records'
import type { Clerk } from './records'

export const isAtWork = ({ status }: Readonly<Clerk>) => status === staffStates.atWork

/** Everybody who is at work: `staffAtWork(studio, { storeId })`. */
export const staffAtWork = (
  { collection }: Studio,
  where: Partial<Pick<Clerk, 'storeId' | 'departmentId' | 'isManager'>>,
) => collection('clerks').where({ ...where, status: staffStates.atWork })

/**
 * The person with this id while they are at work, if asked in this very store. Whoever was disabled or has left is only
 * found by id, for the name: nothing new goes to them.
 */
export function atWork({ collection }: Studio, clerkId: unknown, storeId?: number): Readonly<Clerk> | undefined {
  const clerk = collection('clerks').find(clerkId)
  const isAsked = storeId === undefined || clerk?.storeId === storeId
  return clerk && isAtWork(clerk) && isAsked ? clerk : undefined
}
