import { marketing } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData, type CallResult } from '@/core/request'
import { encoded } from '../encoded'

const path = '/renren-fast/jia/trash/'

export interface DeletedActivity {
  id: number
  activityType: number | string
  shareTitle: string
  userPhone: string
  createTime: string
  clerkName: string
  activityStime: string
  activityEtime: string
}

export interface BinQuery {
  activityType: string
  shareTitle: string
  startTime: string
  endTime: string
  clerkIdList: number[]
}

export const loadDeleted = async ({ pageNumber, pageSize, ...query }: BinQuery & PageRequest) =>
  mapData(
    await marketing.post<Page<DeletedActivity, 'list'> | null>(`${path}list`, {
      ...query,
      pageNumber: String(pageNumber),
      pageSize: String(pageSize),
    }),
    (page) => ({ content: page?.list ?? [], totalElements: page?.total ?? 0 }),
  )

/** The service's own words for a refusal say nothing here. */
async function recover(sent: Promise<CallResult<unknown>>, refused: string) {
  const result = await sent
  if (!result.ok && result.msg) toast.error(result.why === 'refused' ? refused : result.msg)
  return result
}
const options = { quiet: true }

export const recoverActivity = (activityId: number) =>
  recover(marketing.get(`${path}recover`, { activityId }, options), '恢复活动失败')
export const recoverActivities = (ids: number[]) =>
  recover(marketing.post(`${path}recoverMore`, { ids }, options), '批量恢复活动失败')
export const deleteForGood = (activityId: number) => marketing.get(`${path}delete`, encoded({ activityId }))
