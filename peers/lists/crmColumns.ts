import { usualColumns } from '../../facts/columns'
import type { ColumnType, CustomColumn } from '../../src/core/keptLists'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { columnsOf, keepColumns } from './columnSettings'

/** What isn't this service's own it keeps for the order service. */
const ownerOf = ({ store }: Call, columnType: ColumnType) =>
  usualColumns('customer', columnType, store).length ? 'customer' : 'order'

export const crmColumnEndpoints = [
  route('get', 'customer/customColumn/list', 'everybody', (call) => {
    const { columnType } = call.query
    return ok(columnsOf(call, call.clerk.id, ownerOf(call, columnType), columnType))
  }),
  route<{ columnType?: ColumnType; customColumnList?: CustomColumn[] }>(
    'post',
    'customer/customColumn/save',
    'everybody',
    (call) => {
      const { columnType, customColumnList } = call.body
      if (!customColumnList?.length) return refuse('没有可保存的列')
      keepColumns(call, call.clerk.id, ownerOf(call, columnType), columnType, customColumnList)
      return ok()
    },
  ),
]
