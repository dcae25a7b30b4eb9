import { groupPage, groupKeepers, storeAdminPage } from '../../common/callers'
import { operatorStoreId, type Store } from '../../common/organisation/records'
import { keepSheet } from '../../common/sheets'
import { isIn, periodOf } from '../../figures/query'
import { today } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { closeStore } from '../../organisation/stores/closeStore'
import { storeRow } from '../../organisation/stores/rows'
import { imageServerPage, miniAppPage, problemPage } from '../registerPages'
import { franchiseStoreOf, franchiseStores, keepersOf, lastLoginOf } from './franchiseStores'

export const storeListPage = '/franchiseStoreList'
/** The operator's pages that list all stores, or choose from them. */
const readers = [storeAdminPage, storeListPage, groupPage, imageServerPage, miniAppPage, problemPage]
const storeDeletion = 'franchiseStoreAdmin_delete'

const byLastLogin = 2

/** What the lists' query finds, the newest first. */
function findStores(call: Call): Readonly<Store>[] {
  const period = periodOf(call.body)
  const dateOf = (store: Readonly<Store>) =>
    Number(call.body.timeType) === byLastLogin ? lastLoginOf(call, store.id) : store.createTime
  const stores = filterRows(franchiseStores(call), call.body, {
    storeName: ({ name }, text) => mentions(text, name),
    province: true,
    city: true,
    country: true,
    typeId: ({ typeId, storeType }, kind) => (typeId === '' ? storeType : typeId) === Number(kind),
  })
  return stores
    .filter((store) => !(period.from || period.until) || isIn(period, dateOf(store)))
    .toSorted((one, other) => other.createTime.localeCompare(one.createTime))
}

const listRow = (call: Call, store: Readonly<Store>) => ({
  ...storeRow(call, store),
  ...keepersOf(call, store.id),
  lastLoginTime: lastLoginOf(call, store.id),
})

const sheetColumns = [
  { field: 'storeName', label: '门店名称' },
  { field: 'storeSerialNumber', label: '门店编号' },
  { field: 'provinceName', label: '省份' },
  { field: 'cityName', label: '城市' },
  { field: 'countryName', label: '区县' },
  { field: 'address', label: '详细地址' },
  { field: 'manageName', label: '店长' },
  { field: 'telephone', label: '店长电话' },
  { field: 'serviceName', label: '专属客服' },
  { field: 'saleUserName', label: '所属销售' },
  { field: 'registTime', label: '创建时间' },
  { field: 'lastLoginTime', label: '最近登录' },
]

export const storeAdminEndpoints = [
  route('post', 'sorvane/store/listPage', readers, (call) => {
    const page = pageOf(findStores(call), call.body)
    return ok({ ...page, content: page.content.map((store) => listRow(call, store)) })
  }),
  route('post', 'sorvane/store/checkStoreName', [storeAdminPage, groupKeepers], (call) => {
    const name = String(call.body.storeName ?? '').trim()
    const isTaken = franchiseStores(call).some((store) => store.name === name)
    return isTaken ? refuse(`门店“${name}”已存在`) : ok()
  }),
  route('delete', 'sorvane/store/delete/:id', storeDeletion, (call) => {
    const store = franchiseStoreOf(call, call.params.id)
    if (!store)
      return refuse(Number(call.params.id) === operatorStoreId ? '平台的门店不能删除' : '该门店不存在或已删除')
    closeStore(call, store.id)
    return ok(null, '删除成功')
  }),
]

/** Of the order service. */
export const storeExportEndpoint = route('post', 'imgServerMonitor/exportStoreList', storeAdminPage, async (call) => {
  const rows = findStores(call).map((store) => listRow(call, store))
  return ok(await keepSheet(call, `加盟门店_${today()}`, sheetColumns, rows))
})
