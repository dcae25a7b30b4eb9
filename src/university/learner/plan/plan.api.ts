import { openPlatform } from '@/common/apis'
import type { CodeOf, Page } from '@/core/blocks'
import type { planStates } from '../../codes'

/** A study plan as somebody has it who is to follow it. */
export interface OwnPlan {
  id: number
  title: string
  startTime: string
  endTime: string
  /** Percent. */
  progress: number
  status: CodeOf<typeof planStates>
}

/** `size` of them, the newest first. */
export const loadOwnPlans = (size: number) =>
  openPlatform.anyCode.get<Page<OwnPlan, 'list'>>('universityApi/studyPlan/list', { page: 1, size })

export interface PlanLesson {
  courseId: number
  courseName: string
  /** Percent. */
  progress: number
  /** Minutes. */
  totalPeriod: number
}

export interface PlanDetail {
  title: string
  /** Who asks for it. */
  userName: string
  /** Minutes. */
  timeTotal: number
  credits: number
  finishedCourseTotal: number
  courseTotal: number
  userCourseInfos: PlanLesson[] | null
}

export const loadPlan = (studyId: number) =>
  openPlatform.get<PlanDetail>('universityApi/studyPlan/findPlanCourse', { studyId })
