import { openPlatform } from '@/core/request'
import { eitherCode } from './replies'

export type ActivityOption = { value: number; label: string; children?: ActivityOption[] }

/** The store's activities by their kinds, for an `ActivityField`. */
export const loadActivityTree = () =>
  openPlatform.get<ActivityOption[]>('/renren-fast/data/select/activity', undefined, { okCode: eitherCode })
