import { crmApi } from '@/common/apis'
import { links } from '@/common/links'
import { isInMenu } from '@/common/menu'
import type { Loss, Page } from '@/core/blocks'
import { mapData, untold } from '@/core/request'
import { firstStatus } from '../customer'

/** The `loss` of a channel, a level or a class that is deleted: the customers who have it, as far as the user may see them. */
export async function customersWith(
  name: string,
  condition:
    | { channelIdList: number[] }
    | { levelIdList: number[] }
    | { intentionDegreeList: number[]; shotTypeList: number[] },
): Loss {
  if (!isInMenu(links.customers)) return untold
  const query = { ...condition, firstStatusCode: firstStatus.all, pageNumber: 1, pageSize: 10 }
  const found = await crmApi.post<Page<unknown> | null>('/customer/list', query)
  return mapData(found, (page) => {
    const count = page?.totalElements
    return count ? `还有 ${count} 条客资在使用“${name}”。` : undefined
  })
}
