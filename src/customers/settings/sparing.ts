import { crmApi } from '@/common/apis'
import { links } from '@/common/links'
import { isInMenu } from '@/common/menu'
import type { Page } from '@/core/blocks'
import { ask } from '@/core/feedback'
import { unlessRefused } from '@/core/request'
import { firstStatus } from '../customer'

/**
 * Whether a channel, a level or a class may be deleted: customers who have it would be left without one, so the user is
 * told of them. Whoever has no list of customers can't look them up; the service refuses then.
 */
export async function canSpare(
  name: string,
  condition:
    | { channelIdList: number[] }
    | { levelIdList: number[] }
    | { intentionDegreeList: number[]; shotTypeList: number[] },
) {
  if (!isInMenu(links.customers)) return true
  const query = { ...condition, firstStatusCode: firstStatus.all, pageNumber: 1, pageSize: 10 }
  const found = unlessRefused(await crmApi.post<Page<unknown> | null>('/customer/list', query))
  if (!found.ok) return false
  const count = found.data?.totalElements
  return !count || ask(`还有 ${count} 条客资在使用“${name}”，删除后这些客资上的“${name}”将丢失。仍要删除吗？`)
}
