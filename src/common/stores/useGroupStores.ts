import { computed } from 'vue'
import { storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { optionSource, useOptions } from '@/core/blocks'

/** A store's row tells which kinds of booking it takes on slots. */
interface GroupStore extends Partial<
  Record<`${'photo' | 'select' | 'lookRefiner' | 'lookDesigner'}ScheduleStatus`, number>
> {
  id: number
  storeName: string
}

export const loadGroupStores = (storeGroupId: number) =>
  storeApi.get<GroupStore[]>(`/sorvane/store/getDravelStoreList/${storeGroupId}`, undefined, { quiet: true })
const source = optionSource(loadGroupStores)

/** Another store of the user's group, once the group is loaded. */
export function otherGroupStore(id: number | '' | undefined) {
  const { storeId, storeGroupId } = signedInUser()
  if (!id || id === storeId || !storeGroupId) return undefined
  return useOptions(source, storeGroupId).items.find((store) => store.id === id)
}

/** The stores of the user's group as a choice in which the own one can't be chosen; none for a store without a group. */
export function useGroupStores() {
  const { storeId, storeGroupId } = signedInUser()
  const stores = storeGroupId ? useOptions(source, storeGroupId) : { items: [] }
  return computed(() =>
    stores.items.map(({ id, storeName }) => ({ value: id, label: storeName, disabled: id === storeId })),
  )
}
