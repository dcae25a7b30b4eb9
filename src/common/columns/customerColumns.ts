import type { ColumnService } from '@/core/grid'
import { crmApi } from '@/core/request'

/** The customer-resource service keeps the columns of its own lists; its main list has no `columnType`. */
export const customerColumns: ColumnService = {
  load: (columnType) =>
    crmApi.get('/customer/customColumn/list', columnType === undefined ? undefined : { columnType }),
  save: (columnType, customColumnList) => crmApi.post('/customer/customColumn/save', { customColumnList, columnType }),
}
