import { optionSource } from '@/core/blocks'
import { openPlatform } from '@/core/request'

interface MusicCategory {
  id: number
  dict: string
  bgmList: { bgmName: string; bgmUrl: string }[] | null
}

export const musicCategories = optionSource(() =>
  openPlatform.get<MusicCategory[]>('/renren-fast/bgm/getBgm', undefined, { okCode: 0 }),
)
