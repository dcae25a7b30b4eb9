import type { ColumnType, CustomColumn } from '../../src/core/keptLists'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { columnsOf, keepColumns } from './columnSettings'

/** The customer-resource list itself names no type. What isn't this service's own it keeps for the order service. */
const listOf = ({ services }: Call, columnType: ColumnType = '') =>
  [`customer-${columnType}`, `order-${columnType}`].find((list) => list in services.columnSets) ?? ''

export const crmColumnEndpoints = [
  route('get', 'customer/customColumn/list', 'everybody', (call) =>
    ok(columnsOf(call, call.clerk.id, listOf(call, call.query.columnType))),
  ),
  route<{ columnType?: ColumnType; customColumnList?: CustomColumn[] }>(
    'post',
    'customer/customColumn/save',
    'everybody',
    (call) => {
      const { columnType, customColumnList } = call.body
      if (!customColumnList?.length) return refuse('没有可保存的列')
      keepColumns(call, call.clerk.id, listOf(call, columnType), customColumnList)
      return ok()
    },
  ),
]
