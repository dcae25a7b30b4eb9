import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { dismiss } from '../staff/leaving'
import { staffOf } from '../staff/rows'
import { settleGroup } from './groupHead'

/** Deletes a store with its staff. The records stay, because orders and flows show the names. */
export function closeStore(studio: Studio, storeId: number) {
  const { storeGroupId } = studio.collection('stores').patch(storeId, { isDel: 1, closedTime: momentText() })!
  settleGroup(studio, studio.collection('storeGroups').find(storeGroupId)!, storeId)
  for (const clerk of staffOf(studio, storeId)) dismiss(studio, clerk)
  // leaders of the group may be at work in it
  studio.collection('sessions').removeWhere({ storeId })
}
