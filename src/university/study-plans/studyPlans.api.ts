import { openPlatform } from '@/common/apis'
import type { CodeOf, Page, PageRequest } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'
import type { planStates } from '../codes'
import { formOf } from '../formOf'
import type { Side } from '../sides'

type PlanState = CodeOf<typeof planStates>

export interface StudyPlan {
  id: number
  title: string
  createTime: string
  endTime: string
  status: PlanState
  credits: number
  /** Who made it. */
  NAME: string
  number: number
}

/** How far somebody has come in a plan. */
export interface PlanLearner {
  userId: number
  userName: string
  /** In percent. */
  progress: number
  status: PlanState
}

/** How far somebody has come in one of its lessons. */
export interface PlanLesson {
  courseId: number
  courseName: string
  progress: number
  status: PlanState
  /** Seconds studied. */
  totalPeriod: number
}

interface SentPlan {
  title: string
  /** The last moment of the last day. */
  endTimestamp: number
  content: string
  credits: number
  courseIds: number[]
  userIds: number[]
  isExam: number
  questionNum: number
  totalScore: number
  duration: string
  passScore: string
  passCredit: string
}

interface CourseChoice {
  id: number
  courseName: string
}
export interface CourseQuestion {
  id?: number
  type?: number
  stem: string
  score: number | null
}

/** The service chooses the size of a page and doesn't tell it: a first page that isn't all there is shows it. */
const withItsSize = <Row>(found: CallResult<Page<Row, 'list'>>, pageNum: number) =>
  mapData(found, (page): Page<Row, 'list'> => {
    const pageSize = (page.list ?? []).length
    return pageNum === 1 && pageSize > 0 && pageSize < page.total ? { ...page, pageable: { pageSize } } : page
  })

export const loadPlans = async ({ pageNum }: PageRequest<'list'>) =>
  withItsSize(
    await openPlatform.get<Page<StudyPlan, 'list'>>(`/university/studyplan/list/${pageNum}`, undefined, {
      fields: { number: 'number' },
    }),
    pageNum,
  )
export const deletePlan = (id: number) => openPlatform.del(`/university/studyplan/del/${id}`)
export const addPlan = (plan: SentPlan) => openPlatform.post('/university/studyplan/addPlanCourse', plan)

export const loadPlanLearners = async (planId: number, { pageNum }: PageRequest<'list'>) => {
  const path = `/university/studyplan/studyPlanInfo/list/${pageNum}`
  return withItsSize(await openPlatform.post<Page<PlanLearner, 'list'>>(path, formOf({ planId })), pageNum)
}
export const loadPlanLessons = (planId: number, userId: number) =>
  openPlatform.post<PlanLesson[]>('/university/studyplan/studyPlanUserInfo/list', formOf({ planId, userId }))

export const loadCourses = (belongType: Side) =>
  openPlatform.post<{ list: CourseChoice[] | null }>('university/course/findCourseHeadline', {
    pageSize: 1000,
    pageNum: 1,
    manageType: 'studyPlan',
    belongType,
  })
export const loadCourseQuestions = (courseId: number) =>
  openPlatform.get<CourseQuestion[]>(`university/course/findQuestion/${courseId}`)
