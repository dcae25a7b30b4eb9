import { storeApi } from '@/common/apis'
import { optionSource, useOptions } from '@/core/blocks'
import { mapData } from '@/core/request'

interface Named {
  id: number
  name: string
}

/** The store's departments, each with its staff. */
export const storeDepartments = optionSource(async () =>
  mapData(
    await storeApi.get<(Named & { subList?: Named[] | null })[] | null>('/sorvane/StoreClerk/getOrganization'),
    (departments) => departments?.map(({ id, name, subList }) => ({ type: 1, id, name, subList: subList ?? [] })),
  ),
)

/** Names the store's staff where a service tells their ids alone. */
export function useStaffNames() {
  const departments = useOptions(storeDepartments)
  return (clerkId: number) =>
    departments.items.flatMap(({ subList }) => subList).find(({ id }) => id === clerkId)?.name ?? ''
}

/** For a computed: the name of somebody whose id may be all that a service told. */
export const staffNameOf = ({ clerkId, name }: { clerkId: number; name: string }) => name || useStaffNames()(clerkId)
