import { callApi, requestCrmApi, requestErpApi, requestOpenPlatform, type CallResult } from '../request'

/** How a user wants one column of a list; the services keep them per user and list. */
export interface CustomColumn {
  /** The field of the row that the column shows. */
  columnCode: string
  columnName: string
  /** 1 shown, 0 hidden. */
  columnStatus: number
  /** Place in the list, from 0. */
  sort: number
  /** Place among the shown columns; set by the column drawer. */
  selectIndex?: number
  fixed?: 'left' | 'right' | ''
  width?: number | string | null
  /** 1: the server can sort by it. */
  isSortable?: number
  /** Help text of the heading. */
  desc?: string
}

/** The number that names a list's columns on the server; some lists send it as text, the customer list has none. */
export type ColumnType = number | string | undefined

export interface ColumnService {
  load: (columnType: ColumnType) => Promise<CallResult<CustomColumn[]>>
  save: (columnType: ColumnType, customColumnList: CustomColumn[]) => Promise<CallResult<unknown>>
}

export const orderColumns: ColumnService = {
  load: (columnType) => callApi(requestErpApi, { url: '/menu/column/getList', method: 'post', data: { columnType } }),
  save: (columnType, customColumnList) =>
    callApi(requestOpenPlatform, {
      url: 'order/menu/column/saveColumns',
      method: 'post',
      data: { customColumnList, columnType },
    }),
}

/** The customer-resource service keeps the columns of its own lists. */
export const customerColumns: ColumnService = {
  load: (columnType) =>
    callApi(requestCrmApi, {
      url: '/customer/customColumn/list',
      method: 'get',
      getData: columnType === undefined ? undefined : { columnType },
    }),
  save: (columnType, customColumnList) =>
    callApi(requestCrmApi, {
      url: '/customer/customColumn/save',
      method: 'post',
      data: { customColumnList, columnType },
    }),
}
