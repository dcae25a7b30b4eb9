import { marketing } from '@/common/apis'
import { optionSource } from '@/core/blocks'
import { mapData } from '@/core/request'

interface Reply {
  seryList?: { id: number; seryName: string }[] | null
}

/** The packages that an activity can be linked with. */
export const linkedPackages = optionSource(async () =>
  mapData(
    await marketing.get<Reply>('/renren-fast/jia/common/getSery', undefined, { whole: true }),
    ({ seryList }) => seryList,
  ),
)
