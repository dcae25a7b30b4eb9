import { marketing } from '@/common/apis'
import { optionSource } from '@/core/blocks'

interface MusicCategory {
  id: number
  dict: string
  bgmList: { bgmName: string; bgmUrl: string }[] | null
}

export const musicCategories = optionSource(() => marketing.get<MusicCategory[]>('/renren-fast/bgm/getBgm'))
