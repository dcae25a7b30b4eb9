import type { ColumnType, CustomColumn } from '../../src/core/grid/columns.api'
import { ok, refuse, route } from '../kernel/endpoint'
import { columnsOf, keepColumns } from './columnSettings'

/** The customer-resource list itself names no type. */
const listOf = (columnType: ColumnType = '') => `customer-${columnType}`

export const crmColumnEndpoints = [
  route('get', 'customer/customColumn/list', 'everybody', (call) =>
    ok(columnsOf(call, call.clerk.id, listOf(call.query.columnType))),
  ),
  route<{ columnType?: ColumnType; customColumnList?: CustomColumn[] }>(
    'post',
    'customer/customColumn/save',
    'everybody',
    (call) => {
      const { columnType, customColumnList } = call.body
      if (!customColumnList?.length) return refuse('没有可保存的列')
      keepColumns(call, call.clerk.id, listOf(columnType), customColumnList)
      return ok()
    },
  ),
]
