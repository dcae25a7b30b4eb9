import { optionSource } from '@/core/blocks'
import { callApi, get, openPlatform } from '@/core/request'

interface MusicCategory {
  id: number
  dict: string
  bgmList: { bgmName: string; bgmUrl: string }[] | null
}

export const musicCategories = optionSource(() =>
  callApi<MusicCategory[]>(openPlatform, get('/renren-fast/bgm/getBgm'), { okCode: 0 }),
)
