import { optionSource } from '@/core/blocks'
import { mapData, openPlatform } from '@/core/request'
import { eitherCode } from '../../replies'

interface Reply {
  seryList?: { id: number; seryName: string }[] | null
}

/** The packages that an activity can be linked with. */
export const linkedPackages = optionSource(async () =>
  mapData(
    await openPlatform.get<Reply>('/renren-fast/jia/common/getSery', undefined, { okCode: eitherCode, whole: true }),
    ({ seryList }) => seryList,
  ),
)
