import type { ShareResult, StoreKind } from '@/common/sharing'
import { codeTable } from '@/core/blocks'
import { callApi, get, post, erpApi } from '@/core/request'
import { editorReply, uploadTo } from '@/core/uploads'

export const manualKinds = codeTable([
  { code: 1, text: '品牌介绍' },
  { code: 2, text: '拍摄风格' },
  { code: 3, text: '门店环境' },
  { code: 4, text: '客户见证' },
])

/** What staff show to customers while they take an order. */
export interface ManualPage {
  id?: number
  /** One of `manualKinds`. */
  className: number | ''
  title: string
  icon: string
  /** 1 shown, 0 hidden. */
  status: number
  content: string
}

export interface ManualRow {
  id: number
  class_name: number
  icon: string
  title: string
  status: number
  create_time: string
  originStoreName?: string
}

export interface ManualQuery {
  title: string
  status: string
}

export const loadManual = (query: ManualQuery) => callApi<ManualRow[]>(erpApi, post('/orderManual/list', query))
export const loadManualPage = (id: number) => callApi<ManualPage>(erpApi, get(`/orderManual/findById/${id}`))
export const saveManualPage = (page: ManualPage) => callApi(erpApi, post('/orderManual/create', page))
export const showManualPage = (id: number, status: number) =>
  callApi(erpApi, { url: `/orderManual/updateStatus/${id}/${status}`, method: 'put' }, { okText: '操作成功' })
export const deleteManualPage = (id: number) =>
  callApi(erpApi, {
    url: `/orderManual/delete/${id}`,
    method: 'delete',
  })
export const shareManualPages = (ids: number[], storeTypes: StoreKind[]) =>
  callApi<ShareResult>(erpApi, post('/orderManual/share', { ids, storeTypes }))

export const uploadIcon = uploadTo('sorvane/file/img/1', { envelope: editorReply })
