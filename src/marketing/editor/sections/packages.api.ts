import { optionSource } from '@/core/blocks'
import { callApi, get, mapData, openPlatform } from '@/core/request'

interface Reply {
  seryList?: { id: number; seryName: string }[] | null
}

/** The packages that an activity can be linked with. */
export const linkedPackages = optionSource(async () =>
  mapData(
    await callApi<Reply>(openPlatform, get('/renren-fast/jia/common/getSery'), { okCode: [0, 1], whole: true }),
    ({ seryList }) => seryList,
  ),
)
