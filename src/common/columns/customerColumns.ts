import type { ColumnService } from '@/core/grid'
import { callApi, get, post, crmApi } from '@/core/request'

/** The customer-resource service keeps the columns of its own lists; its main list has no `columnType`. */
export const customerColumns: ColumnService = {
  load: (columnType) =>
    callApi(crmApi, get('/customer/customColumn/list', columnType === undefined ? undefined : { columnType })),
  save: (columnType, customColumnList) =>
    callApi(crmApi, post('/customer/customColumn/save', { customColumnList, columnType })),
}
