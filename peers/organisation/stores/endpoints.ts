import { groupPage } from '../../common/callers'
import { allowed, allStores, inGroup, isOperator, outOfReach, storesOf } from '../../common/organisation/access'
import { settingsOf } from '../../common/organisation/storeSettings'
import { ok, route } from '../../kernel/endpoint'
import { byOrder } from '../staff/rows'
import { storeRow } from './rows'

/** Everybody books in the other stores of the group and prints their forms. Who leads them, on which phone, is for few. */
const rowForAll: typeof storeRow = (studio, store) => ({
  ...storeRow(studio, store),
  telephone: '',
  bossPhone: '',
  businessLicense: '',
})

export const storeEndpoints = [
  route('get', 'sorvane/store/findStoreById', 'everybody', (call) =>
    ok({ ...storeRow(call, call.store), storeSetting: settingsOf(call, call.store.id) }),
  ),
  route('get', 'sorvane/store/getDravelStoreList/:storeGroupId', 'everybody', (call) => {
    const stores = allStores(call, { storeGroupId: Number(call.params.storeGroupId) })
    if (!stores.every(({ id }) => inGroup(call, id))) return outOfReach()
    const rowOf = allowed(call, '/storeData', groupPage) ? storeRow : rowForAll
    return ok(stores.map((store) => rowOf(call, store)))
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
