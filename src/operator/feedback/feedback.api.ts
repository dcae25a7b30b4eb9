import { storeApi } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

/** An open one is 未处理 to whoever searches, and 已读 in its row. */
export const feedbackStates = codeTable({
  open: { code: '1', text: '已读', color: 'warning' },
  declined: { code: '3', text: '未采纳', color: 'danger' },
  accepted: { code: '4', text: '已采纳', color: 'primary' },
  credited: { code: '5', text: '已到账', color: 'success' },
})
export const stateOptions = [
  { value: feedbackStates.codes.open, label: '未处理' },
  { value: feedbackStates.codes.declined, label: '未采纳' },
  { value: feedbackStates.codes.accepted, label: '已采纳' },
  { value: feedbackStates.codes.credited, label: '积分已到账' },
]

/** The products from which stores send feedback, as the list is searched and as a single one names them. */
export const productOptions = [
  { value: '0', label: 'Sorvane影楼' },
  { value: '1', label: 'Sorvane门店' },
  { value: '2', label: '营销活动' },
  { value: '3', label: 'Quenby' },
  { value: '4', label: 'Vessamoor' },
]
export const products = codeTable([
  { code: '0', text: 'Sorvane影楼PC' },
  { code: '1', text: 'Sorvane门店' },
  { code: '2', text: 'Pemberlo' },
  { code: '3', text: 'Quenby' },
  { code: '4', text: 'Vessamoor' },
])

export interface FeedbackRow {
  feedBackId: number
  comeType: string
  storeName: string
  manageName: string
  telephone: string
  /** The kind of problem, as text. */
  dictType: string
  question: string
  advice: string
  /** Addresses joined by commas. */
  imgUrl: string | null
  integral: number | string | null
  handleAdvice: string | null
  status: string
  createTime: string
  auditTime: string | null
}

export interface FeedbackDetail {
  storeName: string
  manageName: string
  managePhone: string
  createTime: string
  comeType?: string | null
  question: string
  advice: string
  imgUrls: string[] | null
}

export interface FeedbackQuery {
  /** Name or phone of a store's boss. */
  search: string
  storeId: number | ''
  productType: string
  typeId: number | ''
  status: string
}

interface Found {
  storeList: { id: number; storeName: string }[] | null
  pageList: Page<FeedbackRow>
}

const path = 'sorvane/feedback'

/** The stores that can be searched for come with every page. */
export const loadFeedback = async (query: FeedbackQuery & PageRequest) =>
  mapData(
    await storeApi.post<Found>(`${path}/findFeedBack`, query, { fields: { status: 'text' } }),
    ({ pageList, storeList }) => ({
      ...pageList,
      storeList,
    }),
  )

export const loadProblemTypes = () =>
  storeApi.get<{ id: number; value: string }[]>(`${path}/findDict`, { code: 'PROBLEM_FEEDBACK', dictType: 13 })

const tasks = { show: '1', reject: '2', adopt: '3' }

export const loadDetail = async (id: number) =>
  mapData(
    await storeApi.post<{ feedBackParms: FeedbackDetail }>(`${path}/hrandFeedBack`, { id, type: tasks.show }),
    ({ feedBackParms }) => feedBackParms,
  )

export interface Review {
  handleAdvice: string
  /** Points for the store. */
  integral: string
}
export const reviewFeedback = (id: number, isAdopted: boolean, review: Review) =>
  storeApi.post(`${path}/hrandFeedBack`, { id, type: isAdopted ? tasks.adopt : tasks.reject, ...review })
