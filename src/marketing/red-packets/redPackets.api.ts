import { marketing } from '@/common/apis'
import { codeTable, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

export const packetStates = codeTable([
  { code: 1, text: '成功', color: 'success' },
  { code: 0, text: '失败', color: 'danger' },
])

export interface RedPacket {
  nick_name: string
  name: string
  detailName: string
  crate_time: string
  money: number
  status: 0 | 1
}

interface Reply {
  page?: {
    totalCount: number
    /** One entry, or none where nobody has earned anything. */
    list?: { money?: { status: number; money: number }[] | null; people?: RedPacket[] | null }[]
  }
}

/** What promoters earned by the buyers whom they brought, and what of it was sent. */
export const loadRedPackets = async (activityId: string, { pageNumber, pageSize }: PageRequest) =>
  mapData(
    await marketing.get<Reply>(
      'renren-fast/app/activityinfo/listByActivityIdPc',
      { activityId, pageNumber, pageSize },
      { whole: true },
    ),
    ({ page }) => {
      const { money, people } = page?.list?.[0] ?? {}
      const sumOf = (status: number) => Number(money?.find((group) => group.status === status)?.money ?? 0)
      return { content: people ?? [], totalElements: page?.totalCount ?? 0, sent: sumOf(1), failed: sumOf(0) }
    },
  )
