import { erpApi } from '@/common/apis'
import type { ShareResult, StoreKind } from '@/common/sharing'
import { editorReply, uploadTo } from '@/common/uploads'
import { codeTable } from '@/core/blocks'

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

export const loadManual = (query: ManualQuery) => erpApi.post<ManualRow[]>('/orderManual/list', query)
export const loadManualPage = (id: number) =>
  erpApi.get<ManualPage>(`/orderManual/findById/${id}`, undefined, { fields: { className: 'number' } })
export const saveManualPage = (page: ManualPage) => erpApi.post('/orderManual/create', page)
export const showManualPage = (id: number, status: number) =>
  erpApi.put(`/orderManual/updateStatus/${id}/${status}`, undefined, { okText: '操作成功' })
export const deleteManualPage = (id: number) => erpApi.del(`/orderManual/delete/${id}`)
export const shareManualPages = (ids: number[], storeTypes: StoreKind[]) =>
  erpApi.post<ShareResult>('/orderManual/share', { ids, storeTypes })

export const uploadIcon = uploadTo('sorvane/file/img/1', { envelope: editorReply })
