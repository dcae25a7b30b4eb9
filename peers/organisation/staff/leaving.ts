import { staffStates } from '../../../facts/organisation'
import { storesOf } from '../../common/organisation/access'
import { isAtWork } from '../../common/organisation/presence'
import type { Clerk } from '../../common/organisation/records'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

/** Takes someone off the books: the record stays, because orders and flows show the name. */
export function dismiss({ collection }: Studio, clerk: Readonly<Clerk>) {
  const { id: clerkId, storeId } = clerk
  const leftTime = isAtWork(clerk) ? momentText() : clerk.leftTime
  collection('clerks').patch(clerkId, { isDel: 1, status: staffStates.disabled, leftTime })
  collection('sessions').removeWhere({ clerkId })
  for (const { id } of collection('identities').where({ clerkId })) collection('identities').patch(id, { clerkId: 0 })
  for (const { id, clerkIds } of collection('userGroups').where({ storeId })) {
    collection('userGroups').patch(id, { clerkIds: clerkIds.filter((member) => member !== clerkId) })
  }
}

/** Signs someone out of the stores that they may no longer enter: who leads no longer, or whose store has left its group. */
export function leaveOtherStores(studio: Studio, clerk: Readonly<Clerk>) {
  const sessions = studio.collection('sessions')
  const open = storesOf(studio, clerk).map(({ id }) => id)
  for (const { id, storeId } of sessions.where({ clerkId: clerk.id })) if (!open.includes(storeId)) sessions.remove(id)
}
