import { operatorDepartments } from '../../../facts/codes'
import { storeReportPages } from '../../common/callers'
import { dayOf, today } from '../../kernel/days'
import { ok, route } from '../../kernel/endpoint'
import { franchiseStores, keepersOf } from '../stores/franchiseStores'

/** How many of these stores have joined on a day. */
export const foundedOn = (stores: readonly { createTime: string }[], day: string) =>
  stores.filter(({ createTime }) => dayOf(createTime) === day).length

/** How many stores there are, and which departments sell to them: the page asks either service. */
export const storeCountEndpoints = [
  route('get', 'sorvane/dataReport/findStoreCount', storeReportPages, (call) => {
    const stores = franchiseStores(call)
    const isMine = ({ id }: { id: number }) => {
      const { marketUserId, saleUserId, serviceUserId, operationsUserId, technicalUserId } = keepersOf(call, id)
      return [marketUserId, saleUserId, serviceUserId, operationsUserId, technicalUserId].includes(call.clerk.id)
    }
    return ok({
      storeTotal: stores.length,
      myStoreTotal: stores.filter(isMine).length,
      newStoreTotal: foundedOn(stores, today()),
    })
  }),
  route('get', 'sorvane/store/getSaleDepartmentList', storeReportPages, ({ collection }) =>
    ok(collection('departments').where({ parentId: operatorDepartments.sales })),
  ),
]
