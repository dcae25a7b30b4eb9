import { crmApi } from '@/common/apis'
import type { ColumnKeeper } from '@/core/grid'

/** The customer-resource service keeps the columns of its own lists; its main list has no `columnType`. */
export const customerColumns: ColumnKeeper = {
  load: (columnType) =>
    crmApi.get('/customer/customColumn/list', columnType === undefined ? undefined : { columnType }),
  save: (columnType, customColumnList) => crmApi.post('/customer/customColumn/save', { customColumnList, columnType }),
}
