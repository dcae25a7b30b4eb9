import type { Store } from '../../common/organisation/records'
import type { Studio } from '../../kernel/records'
import { leaveOtherStores } from '../staff/leaving'
import { staffOf } from '../staff/rows'
import { seatGroupHead, settleGroup } from './groupHead'

/** Takes a store into another group, under a kind of business. */
export function joinGroup(studio: Studio, store: Readonly<Store>, storeGroupId: number, typeId: Store['typeId']) {
  const { collection } = studio
  const before = collection('storeGroups').find(store.storeGroupId)!
  collection('stores').patch(store.id, { storeGroupId, typeId })
  const left = settleGroup(studio, before, store.id)
  for (const { id } of [store, ...left]) for (const clerk of staffOf(studio, id)) leaveOtherStores(studio, clerk)
  seatGroupHead(studio, storeGroupId)
}
