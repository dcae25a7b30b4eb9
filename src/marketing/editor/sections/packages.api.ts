import { optionSource } from '@/core/blocks'
import { callApi, get, mapData, openPlatform } from '@/core/request'
import { eitherCode } from '../../replies'

interface Reply {
  seryList?: { id: number; seryName: string }[] | null
}

/** The packages that an activity can be linked with. */
export const linkedPackages = optionSource(async () =>
  mapData(
    await callApi<Reply>(openPlatform, get('/renren-fast/jia/common/getSery'), { okCode: eitherCode, whole: true }),
    ({ seryList }) => seryList,
  ),
)
