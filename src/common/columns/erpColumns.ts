import { erpApi, openPlatform } from '@/common/apis'
import type { ColumnKeeper } from '@/core/keptLists'
import { keptColumns } from './keptColumns'

export const erpColumns: ColumnKeeper = {
  load: keptColumns('order', (columnType) => erpApi.post('/menu/column/getList', { columnType })),
  save: (columnType, customColumnList) =>
    openPlatform.post('order/menu/column/saveColumns', { customColumnList, columnType }),
}

/** Keeps the columns that were chosen from a catalogue, in their order. */
export const saveColumnChoice = (listNumber: number, columns: { columnName: string; columnValue: string }[]) =>
  erpApi.post('/menu/column/save', { status: listNumber, columns })
