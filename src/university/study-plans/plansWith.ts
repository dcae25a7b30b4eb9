import { lossOfAll, type Loss } from '@/core/blocks'
import { mapData } from '@/core/request'
import { planStates } from '../codes'
import { loadPlanLearners, loadPlanLessons, loadPlans, type StudyPlan } from './studyPlans.api'

const page = { pageNum: 1, pageSize: 10 }

/** A plan is completed by all of its lessons, which services tell for each of its learners. */
export async function plansWith(lessonId: number): Loss {
  const plans: StudyPlan[] = []
  for (let pageNum = 1; ; pageNum++) {
    const found = await loadPlans({ ...page, pageNum })
    if (!found.ok) return lossOfAll([found], false)
    plans.push(...(found.data.list ?? []))
    if (!found.data.list?.length || plans.length >= found.data.total) break
  }
  const open = plans.filter(({ status }) => !planStates.is(status, 'done', 'doneLate', 'doneExtended'))
  const looks = await Promise.all(
    open.map(async ({ id }) => {
      const learners = await loadPlanLearners(id, page)
      const learner = learners.ok && learners.data.list?.[0]
      return learner ? loadPlanLessons(id, learner.userId) : mapData(learners, () => [])
    }),
  )
  const titles = open.flatMap(({ title }, place) => {
    const look = looks[place]!
    return look.ok && look.data?.some(({ courseId }) => courseId === lessonId) ? `“${title}”` : []
  })
  return lossOfAll(looks, titles.length > 0 && `学习计划${titles.join('、')}需要学完它。`)
}
