import { erpApi } from '@/common/apis'
import { codeTable, useAnswer } from '@/core/blocks'
import type { RoundKey } from '../rounds/round'

/** The stages that a customer may select from. */
export const photoSources = codeTable([
  { code: 0, text: '原片' },
  { code: 1, text: '初修片' },
])

export type SourceCounts = Partial<Record<`${'origin' | 'begin'}${'' | 'Video'}${'' | 'NotSync'}Count`, number | null>>

export const loadSourceCounts = ({ orderId, growNum }: RoundKey) =>
  erpApi.post<SourceCounts | null>('/sorvane/selectedFilm/getOriginBeginImgCount', { growNum, orderId })

export function countsOf(counts: SourceCounts, source: number) {
  const prefix = source ? 'begin' : 'origin'
  return {
    photos: counts[`${prefix}Count`] ?? 0,
    videos: counts[`${prefix}VideoCount`] ?? 0,
    lackingPhotos: counts[`${prefix}NotSyncCount`] ?? 0,
    lackingVideos: counts[`${prefix}VideoNotSyncCount`] ?? 0,
  }
}

/** Asks which photos the customer selects from, and gives that source. */
export const usePhotoSource = () => useAnswer(() => import('./PhotoSourceDialog.vue'))

/** Tells what the store lacks of a source and offers to fetch it; true when that has begun, false when the user goes on without. */
export const useSourceSync = () => useAnswer(() => import('./SourceSyncDialog.vue'))
