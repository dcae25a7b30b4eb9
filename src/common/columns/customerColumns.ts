import { crmApi } from '@/common/apis'
import type { ColumnKeeper } from '@/core/grid'
import { keptColumns } from './keptColumns'

/** The customer-resource service keeps the columns of its own lists; its main list has no `columnType`. */
export const customerColumns: ColumnKeeper = {
  load: keptColumns('customer', (columnType) =>
    crmApi.get('/customer/customColumn/list', columnType === undefined ? undefined : { columnType }),
  ),
  save: (columnType, customColumnList) => crmApi.post('/customer/customColumn/save', { customColumnList, columnType }),
}
