import { computed, shallowRef } from 'vue'
import { storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { optionSource, useOptions } from '@/core/blocks'
import { onNextUser } from '@/core/nextUser'
import { mapData, type CallResult } from '@/core/request'

/** Not every service tells more than id and name, so a store's way of booking may be unknown. */
export interface GroupStore extends Partial<
  Record<`${'photo' | 'select' | 'lookRefiner' | 'lookDesigner'}ScheduleStatus`, number | null>
> {
  id: number
  storeName: string | null
  /** One of `businessKinds`. */
  typeId?: number
  registTime?: string
  address?: string
  bossName?: string
  bossPhone?: string
}

/** As they came last. */
const known = shallowRef<GroupStore[]>([])
onNextUser(() => (known.value = []))

/** The stores of the user's group; none for a store without one. */
export async function loadGroupStores(how: { quiet?: boolean } = {}): Promise<CallResult<GroupStore[]>> {
  const { storeGroupId } = signedInUser()
  if (!storeGroupId) return { ok: true, data: [], msg: '' }
  const path = `/sorvane/store/getDravelStoreList/${storeGroupId}`
  const result = mapData(await storeApi.get<GroupStore[] | null>(path, undefined, how), (stores) => stores ?? [])
  if (result.ok) known.value = result.data
  return result
}

/**
 * Another store of the user's group, among those that have come: this asks for none. Whoever goes by it loads them first, as
 * `loadRound` does.
 */
export function otherGroupStore(id: number | '' | null | undefined) {
  return id && id !== signedInUser().storeId ? known.value.find((store) => store.id === id) : undefined
}

const source = optionSource(() => loadGroupStores({ quiet: true }))

/** The stores of the user's group as a choice in which the own one can't be chosen; none for a store without a group. */
export function useGroupStores() {
  const { storeId, storeGroupId } = signedInUser()
  const stores = storeGroupId ? useOptions(source) : { items: [] }
  return computed(() =>
    stores.items.map(({ id, storeName }) => ({ value: id, label: storeName ?? '', disabled: id === storeId })),
  )
}
