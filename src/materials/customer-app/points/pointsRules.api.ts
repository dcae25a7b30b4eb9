import { openPlatform } from '@/common/apis'
import { mapData } from '@/core/request'

export interface PointsRule {
  id: number
  /** What customers do. */
  detail: string
  /** Points each time, most points a day, and the days of signing in that are rewarded. */
  grade: number
  count: number
  cycle: number
  updateTime: string
}
export type PointsForm = Pick<PointsRule, 'id' | 'detail' | 'grade' | 'count' | 'cycle'>

export const mostPoints = 100
const within = (points: number) => Math.min(mostPoints, Math.max(0, Number(points) || 0))

export const loadRules = () => openPlatform.anyCode.get<PointsRule[]>('quenby/scoreRule/list')
export const loadRule = async (id: number) =>
  mapData(
    await openPlatform.anyCode.get<PointsRule>(`quenby/scoreRule/getScoreRuleById/${id}`),
    ({ detail, grade, count, cycle }): PointsForm => ({
      id,
      detail,
      grade: within(grade),
      count: within(count),
      cycle: within(cycle),
    }),
  )
export const saveRule = (form: PointsForm) => openPlatform.post('quenby/scoreRule/update', form)
