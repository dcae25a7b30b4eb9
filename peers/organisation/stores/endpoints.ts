import { ok, route } from '../../kernel/endpoint'
import { allStores, inGroup, isOperator, outOfReach, storesOf } from '../../common/organisation/access'
import { settingsOf } from '../../common/organisation/storeSettings'
import { byOrder } from '../staff/rows'
import { storeRow } from './rows'

export const storeEndpoints = [
  route('get', 'sorvane/store/findStoreById', 'everybody', (call) =>
    ok({ ...storeRow(call, call.store), storeSetting: settingsOf(call, call.store.id) }),
  ),
  route('get', 'sorvane/store/getDravelStoreList/:storeGroupId', 'everybody', (call) => {
    const stores = allStores(call, { storeGroupId: Number(call.params.storeGroupId) })
    return stores.every(({ id }) => inGroup(call, id)) ? ok(stores.map((store) => storeRow(call, store))) : outOfReach()
  }),
  // those at the top; the others belong to them
  route('get', 'sorvane/store/getDepartmentList', 'everybody', ({ collection, store }) =>
    ok(
      collection('departments')
        .where({ storeId: store.id, parentId: 0 })
        .toSorted(byOrder)
        .map(({ id, departmentName }) => ({ id, departmentName })),
    ),
  ),
  route('get', 'sorvane/store/listByMasterStore', 'everybody', (call) => {
    const stores = isOperator(call) ? allStores(call) : storesOf(call, call.clerk)
    return ok(stores.map((store) => storeRow(call, store)))
  }),
]
