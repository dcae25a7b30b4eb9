import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'

/** What customers say of somebody, in numbers. */
export interface RatedClerk {
  clerkid: number
  clerkName?: string
  departmentName?: string
  count: number
  sumnum: number
  avgnum: number
}

export interface SatisfactionQuery {
  queryText: string
  stage: number | ''
  startTime: string
  endTime: string
  depid: number | ''
  clerkIds: number[]
  seryIds: number[]
  /** By which number the service sorts, and which way. */
  orderNum: number | ''
}

/** The three indicators by which a post is scored. */
export interface TagClerk {
  id: number
  clerkType: number | null
  tagName1: string
  tagName2: string
  tagName3: string
}

export interface ClerkEvaluation {
  customerName?: string
  stage?: number
  type?: number
  content?: string
  createTime?: string
  /** By indicator: "7_2" is the second of the post record 7. */
  scoreList: Record<string, number> | null
  /** All that any row of the list is scored by. */
  tagClerks: TagClerk[] | null
  sumScore: number
}

type ClerkQuery = Omit<SatisfactionQuery, 'depid' | 'clerkIds'> & {
  clerkId: number
}

const withStore = (query: SatisfactionQuery) => ({ ...query, storeId: signedInUser().storeId })

export const loadRatedClerks = (query: SatisfactionQuery & PageRequest) =>
  erpApi.post<Page<RatedClerk>>('/evaluate/itemList', withStore(query))
export const exportRatedClerks = (query: SatisfactionQuery) =>
  erpApi.post<string>('/evaluate/exportItemList', withStore(query))

export const loadClerkEvaluations = (query: ClerkQuery & PageRequest) =>
  erpApi.post<Page<ClerkEvaluation>>('/evaluate/findBaClerkId', query)
export const exportClerkEvaluations = (query: ClerkQuery) => erpApi.post<string>('/evaluate/exportfindBaClerkId', query)

/** What evaluations earn beside their stars. */
export interface Rule {
  gradeStatus: number
  gradeWordNum: number | ''
  gradeWordScore: number | ''
  gradeImgNum: number | ''
  gradeImgScore: number | ''
  qualityStatus: number
  qualityScoreOne: number | ''
  qualityScoreTwo: number | ''
  qualityScoreThree: number | ''
}

export const loadRule = () => erpApi.get<Rule>(`/evaluate/findItemRule/${signedInUser().storeId}`)
export const saveRule = (rule: Rule) =>
  erpApi.post('/evaluate/updateItemRule', { ...rule, storeId: signedInUser().storeId })
