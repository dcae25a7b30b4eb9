import type { Page, PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData, openPlatform, type CallResult } from '@/core/request'
import { encoded } from '../encoded'
import { eitherCode } from '../replies'

const path = '/renren-fast/jia/trash/'
const okCode = 0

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
    await openPlatform.post<Page<DeletedActivity, 'list'> | null>(
      `${path}list`,
      { ...query, pageNumber: String(pageNumber), pageSize: String(pageSize) },
      { okCode: eitherCode },
    ),
    (page) => ({ content: page?.list ?? [], totalElements: page?.total ?? 0 }),
  )

/** The service's own words for a refusal say nothing here. */
async function recover(sent: Promise<CallResult<unknown>>, refused: string) {
  const result = await sent
  if (!result.ok && result.msg) toast.error(result.why === 'refused' ? refused : result.msg)
  return result
}
const options = { okCode, quiet: true }

export const recoverActivity = (activityId: number) =>
  recover(openPlatform.get(`${path}recover`, { activityId }, options), '恢复活动失败')
export const recoverActivities = (ids: number[]) =>
  recover(openPlatform.post(`${path}recoverMore`, { ids }, options), '批量恢复活动失败')
export const deleteForGood = (activityId: number) =>
  openPlatform.get(`${path}delete`, encoded({ activityId }), { okCode })
