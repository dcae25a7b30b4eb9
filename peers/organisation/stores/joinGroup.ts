import { allStores } from '../../common/organisation/access'
import type { Store } from '../../common/organisation/records'
import type { Studio } from '../../kernel/records'
import { leaveOtherStores } from '../staff/leaving'
import { staffOf } from '../staff/rows'
import { seatGroupHead } from './groupHead'

/** Takes a store into another group, under a kind of business. The group that was made for it alone ends with that. */
export function joinGroup(studio: Studio, store: Readonly<Store>, storeGroupId: number, typeId: Store['typeId']) {
  const { collection } = studio
  const before = collection('storeGroups').find(store.storeGroupId)!
  collection('stores').patch(store.id, { storeGroupId, typeId })
  const left = allStores(studio, { storeGroupId: before.id })
  if (!left.length && !before.accountName) collection('storeGroups').remove(before.id)
  for (const { id } of [store, ...left]) for (const clerk of staffOf(studio, id)) leaveOtherStores(studio, clerk)
  seatGroupHead(studio, storeGroupId)
}
