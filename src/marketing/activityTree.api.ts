import { marketing } from '@/common/apis'

export type ActivityOption = { value: number; label: string; children?: ActivityOption[] }

/** The store's activities by their kinds, for an `ActivityField`. */
export const loadActivityTree = () =>
  marketing.get<ActivityOption[]>('/renren-fast/data/select/activity', undefined, { fields: { value: 'number' } })
