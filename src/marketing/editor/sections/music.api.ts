import { optionSource } from '@/core/blocks'
import { callApi, get, requestOpenPlatform } from '@/core/request'

interface MusicCategory {
  id: number
  dict: string
  bgmList: { bgmName: string; bgmUrl: string }[] | null
}

export const musicCategories = optionSource(() =>
  callApi<MusicCategory[]>(requestOpenPlatform, get('/renren-fast/bgm/getBgm'), { okCode: 0 }),
)
