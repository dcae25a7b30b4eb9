import { erpApi, groupOrderSystem } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'
import { addressesIn } from '@/core/helpers/texts'

export interface Evaluation {
  id: number
  stage: number
  type?: number
  /** Names joined by commas. */
  tags?: string
  content?: string
  /** Addresses joined by commas. */
  imgUrls: string | null
  /** 1: other customers see it. */
  status: number
  customerName?: string
  orderNum?: string
  seryName?: string
  createTime?: string
}

/** How a customer scored somebody by the three indicators of their post. */
export interface PostScore {
  clerkName?: string
  clerkType: number | null
  name1: string
  score1: number
  name2: string
  score2: number
  name3: string
  score3: number
}

/** They come in a list of the evaluation, whatever the service calls it. */
export const scoresOf = (evaluation: Evaluation): PostScore[] =>
  Object.values(evaluation)
    .filter(Array.isArray)
    .find(([first]) => first && typeof first === 'object' && 'name1' in first) ?? []

export interface EvaluationQuery {
  queryText: string
  stage: number | ''
  type: number | ''
  status: number | ''
  tags: string[]
  seryId: number | ''
  seryName: string
  startTime: string
  endTime: string
}

export const loadEvaluations = ({ tags, ...query }: EvaluationQuery & PageRequest) =>
  erpApi.post<Page<Evaluation>>('/evaluate/list', {
    storeId: signedInUser().storeId,
    ...query,
    tags: tags.length ? tags : '',
  })

export const loadEvaluation = (id: number) => erpApi.get<Evaluation>('/evaluate/findEvaluateById', { id })

export const showEvaluation = (row: Evaluation, status: number) =>
  erpApi.post('/evaluate/updateEvaluate', {
    id: row.id,
    status,
    tSorvaneEvaluate: { ...row, status, imgUrls: addressesIn(row.imgUrls) },
  })

/** The pictures of the codes: before a sale, and from the order on. */
export function loadQrCodes() {
  const { storeId, clerkId } = signedInUser()
  return groupOrderSystem.anyCode.post<string[]>('/weChat/getEvaluateQrCode', { storeId, clerkId })
}
