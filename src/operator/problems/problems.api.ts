import { erpApi, storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { uploadTo, type Upload } from '@/common/uploads'
import { optionSource, type Page, type PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { ProblemState, ProblemType } from './problemStates'

/** The system that a problem concerns, and its module. */
export interface Place {
  serverId: number | ''
  serverName: string
  moduleId: number | ''
  moduleName: string
}

interface ProblemFields extends Place {
  clerkName: string
  question: string
  imgUrls: string[]
  videoUrl: string
  remark: string
}

export interface ProblemForm extends ProblemFields {
  storeId: number | ''
  /** Who reported it. */
  clerkId: number | ''
  type: ProblemType
  status: ProblemState
  /** Accounts of the operator's staff who are told. */
  notices: string[]
}

export interface ProblemRow extends ProblemFields {
  id: number
  storeId: number
  storeName?: string
  /** As text or as a number, like the state. */
  type: string | number
  status: string | number
  createrName?: string
  createTime?: string
  updateTime?: string
  finishTime: string
}

export interface Processing extends Place {
  id: number | ''
  type: ProblemType
  status: ProblemState
  remark: string
  finishTime: string
}

type Times = 'finish' | 'create' | 'update'
export type ProblemQuery = Pick<Place, 'serverId' | 'moduleId'> &
  Record<`${Times}${'Start' | 'End'}Time`, string> & {
    storeId: number | ''
    createrId: number | ''
    question: string
    type: ProblemType | ''
    status: ProblemState | ''
  }

export const loadProblems = (query: ProblemQuery & PageRequest) =>
  erpApi.post<Page<ProblemRow>>('feedback/getFeedBackList', query, { fields: { serverId: 'number' } })
/** A notice goes to a mobile number. */
export const addProblem = ({ notices, ...form }: ProblemForm) =>
  erpApi.post('/feedback/addFeedBack', { ...form, notices: notices.filter((account) => account.length === 11) })
export const processProblem = (form: Processing) => erpApi.post('/feedback/updateFeedBack', form)
/** The address of a spreadsheet. */
export const exportProblems = (query: ProblemQuery & PageRequest) => erpApi.post<string>('/feedback/exportList', query)

interface Module {
  id: number
  moduleName: string
  children?: Module[] | null
}
export const modules = optionSource(() => erpApi.get<Module[]>('/sorvane/operLog/getOperModules'))

interface Department {
  id: number
  name: string
  subList: { id: number; name: string; account: string }[] | null
}
export const loadOrganisation = (storeId: number) =>
  storeApi.get<Department[]>(`sorvane/StoreClerk/getOrganization/${storeId}`)

const upload = uploadTo('sorvane/file/upload', { fields: () => ({ token: signedInUser().universityToken ?? '' }) })
export const uploadPicture = upload

export const uploadVideo: Upload = async (file, options) => {
  const result = await upload(file, { ...options, quiet: true })
  const isGivenUp = options?.signal?.aborted || (!result.ok && result.why === 'moved')
  if (!result.ok && !isGivenUp) toast.error('视频上传失败，请重新上传！')
  return result
}
