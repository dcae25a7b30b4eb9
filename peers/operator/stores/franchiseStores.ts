import { allStores } from '../../common/organisation/access'
import { operatorStoreId, type Store } from '../../common/organisation/records'
import type { Period } from '../../figures/query'
import type { Studio } from '../../kernel/records'
import type { StoreService } from './records'

/** The stores that use the platform: all but the operator's own. */
export const franchiseStores = (studio: Studio) => allStores(studio).filter(({ id }) => id !== operatorStoreId)

/** The stores that were there in a period: whoever has left since has earned, sold and learned all the same. */
export const franchiseStoresIn = ({ collection }: Studio, { from }: Period): Readonly<Store>[] =>
  collection('stores')
    .all()
    .filter(({ id, isDel, closedTime = '' }) => id !== operatorStoreId && (!isDel || closedTime >= from))

export const nobody: Omit<StoreService, 'id' | 'storeId'> = {
  marketUserId: 0,
  saleUserId: 0,
  serviceUserId: 0,
  operationsUserId: 0,
  technicalUserId: 0,
}

/** The store that a request of the operator's names. */
export const franchiseStoreOf = (studio: Studio, id: unknown) =>
  franchiseStores(studio).find((store) => store.id === Number(id))

/** Who of the operator's people looks after a store: their ids, and the names by which lists and reports show them. */
export function keepersOf({ collection }: Studio, storeId: number) {
  const { id: _, ...keepers } = { id: 0, storeId, ...nobody, ...collection('storeServices').where({ storeId })[0] }
  const nameOf = (id: number) => collection('clerks').find(id)?.name ?? ''
  const serviceName = nameOf(keepers.serviceUserId)
  const saleUserName = nameOf(keepers.saleUserId)
  return {
    ...keepers,
    serviceName,
    kefuName: serviceName,
    saleUserName,
    salesName: saleUserName,
    marketUserName: nameOf(keepers.marketUserId),
  }
}

/** When someone last signed in to a store; empty if nobody has. */
export const lastLoginOf = ({ collection }: Studio, storeId: number) =>
  collection('devices')
    .where({ storeId })
    .reduce((latest, { loginTime }) => (loginTime > latest ? loginTime : latest), '')
