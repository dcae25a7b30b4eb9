import { erpApi } from '@/common/apis'

/** What the main and each further seller earn of an income, in percent. */
export interface Ratios {
  id: number
  masterRate: number | string
  slaveRate: number | string
  /** 1 on. */
  status: number
}

export const saveRatios = (ratios: Ratios) => erpApi.post('/achievement/updateAchievementSetting', ratios)
