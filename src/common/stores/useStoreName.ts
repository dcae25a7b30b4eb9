import { signedInUser } from '@/common/session'
import { useGroupStores } from './groupStores'

/** Gives the name of a store of the group by its id, for records that have no more. */
export function useStoreName() {
  const stores = useGroupStores()
  const { storeId, storeName } = signedInUser()
  return (id: number) => (id === storeId ? storeName : stores.value.find(({ value }) => value === id)?.label)
}
