import { optionSource } from '@/core/blocks'
import { callApi, get, mapData, requestOpenPlatform } from '@/core/request'

interface Reply {
  seryList?: { id: number; seryName: string }[] | null
}

/** The packages that an activity can be linked with. */
export const linkedPackages = optionSource(async () =>
  mapData(
    await callApi<Reply>(requestOpenPlatform, get('/renren-fast/jia/common/getSery'), { okCode: [0, 1], whole: true }),
    ({ seryList }) => seryList,
  ),
)
