import type { ColumnType, CustomColumn } from '../../src/core/keptLists'
import { ok, refuse, route } from '../kernel/endpoint'
import { columnsOf, keepColumns } from './columnSettings'
import type { ColumnChoice } from './records'

interface SavedColumns {
  columnType: ColumnType
  customColumnList?: CustomColumn[]
}

export const erpColumnEndpoints = [
  route<SavedColumns>('post', 'menu/column/getList', 'everybody', (call) =>
    ok(columnsOf(call, call.clerk.id, 'order', call.body.columnType)),
  ),
  route<SavedColumns>('post', 'menu/column/saveColumns', 'everybody', (call) => {
    const { columnType, customColumnList } = call.body
    if (!customColumnList?.length) return refuse('没有可保存的列')
    keepColumns(call, call.clerk.id, 'order', columnType, customColumnList)
    return ok()
  }),
  route<Pick<ColumnChoice, 'status'>>(
    'post',
    'menu/column/list',
    'everybody',
    ({ collection, clerk, body: { status } }) =>
      ok(collection('columnChoices').where({ clerkId: clerk.id, status })[0]?.columns ?? []),
  ),
  route<Pick<ColumnChoice, 'status' | 'columns'>>(
    'post',
    'menu/column/save',
    'everybody',
    ({ collection, clerk, body: { status, columns } }) => {
      collection('columnChoices').upsert({ clerkId: clerk.id, status }, { columns })
      return ok(null, '保存成功')
    },
  ),
]
