import type { NewStore } from '../../../src/operator/dashboard/newStores.api'
import { storeReportPages } from '../../common/callers'
import { worksIn } from '../../common/organisation/departments'
import { dayOf, today } from '../../kernel/days'
import { ok, route } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import { franchiseStores, keepersOf } from '../stores/franchiseStores'

/** The stores that have joined today, by who has won them. */
export const newStoresEndpoint = route('post', 'sorvane/dataReport/findNewStoreInfo', storeReportPages, (call) => {
  const { collection, body } = call
  const newStores = franchiseStores(call).filter(({ createTime }) => dayOf(createTime) === today())
  const rows = newStores.map((store) => {
    const { saleUserId, saleUserName } = keepersOf(call, store.id)
    return { store, saleUserId, saleUserName, seller: collection('clerks').find(saleUserId) }
  })
  const found = filterRows(rows, body, {
    saleUserId: true,
    departmentId: ({ seller }, id) => seller !== undefined && worksIn(call, seller, id),
  })
  const { content, totalElements: total } = pageOf(found, body)
  return ok({
    content: content.map(({ store, saleUserName, seller }): NewStore => ({
      id: store.id,
      storeName: store.name,
      address: [...new Set([store.provinceName, store.cityName, store.countryName])].join(''),
      detailAddress: store.address,
      telephone: store.telephone,
      registTime: store.createTime,
      departmentName: collection('departments').find(seller?.departmentId)?.departmentName ?? '',
      saleUserName,
    })),
    total,
  })
})
