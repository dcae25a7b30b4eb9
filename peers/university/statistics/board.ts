import { periodOf } from '../../figures/query'
import { dayAfter, momentOf } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { sumOf } from '../../kernel/money'
import { passedLessons, progressOf, studyOf } from '../courses/studies'
import { staffIds } from './stores'
import { coursesIn, minutes, secondsOf } from './studied'

export const boardPage = '/reportBoard'

/** Stores whose staff may study at the moment. */
function openStores({ collection }: Call) {
  const now = momentText()
  return collection('memberships')
    .all()
    .filter(({ vipBeginTime, vipEndTime }) => vipBeginTime <= now && now <= vipEndTime)
    .flatMap(({ storeId, vipInfoId }) => {
      const store = collection('stores').find(storeId)
      return store && !store.isDel ? { store, vipInfoId } : []
    })
}
const brand = 3

/** The operator looks at how stores use what it offers. */
export const boardEndpoints = [
  route('get', 'university/report/vipType', boardPage, (call) => {
    const stores = openStores(call)
    const ofBrand = stores.filter(({ vipInfoId }) => vipInfoId === brand).length
    return ok([{ totalNum: stores.length - ofBrand }, { totalNum: ofBrand }])
  }),
  /** Nobody has learned anything there for a month. */
  route('get', 'university/report/store/notNormal', boardPage, (call) => {
    const period = { from: momentOf(dayAfter(-30)), until: '' }
    const silent = openStores(call).filter(
      ({ store }) => !studyOf(call, { people: staffIds(call, store.id), period }).length,
    )
    return ok(silent.map(({ store }) => ({ storeId: store.id, storeName: store.name })))
  }),
  route('post', 'university/report/store/list', boardPage, (call) => {
    const period = periodOf(call.body)
    const stores = openStores(call).map(({ store }) => ({
      storeId: store.id,
      storeName: store.name,
      userName: store.managerName,
      telephone: store.telephone,
    }))
    const page = pageOf(
      filterRows(stores, call.body, { userName: true, storeName: true, telephone: true }),
      call.body,
      'list',
    )
    const list = page.list.map((store) => {
      const people = staffIds(call, store.storeId)
      const studies = studyOf(call, { people, period })
      return {
        ...store,
        courseNum: coursesIn(call, studies).length,
        totalPeriod: minutes(secondsOf(studies)),
        activeNum: new Set(studies.map(({ userId }) => userId)).size,
        empNum: people.size,
      }
    })
    return ok({ ...page, list })
  }),
  route('post', 'university/report/store/detail', boardPage, (call) => {
    const people = staffIds(call, Number(call.body.storeId))
    const courses = coursesIn(call, studyOf(call, { people, period: periodOf(call.body) }))
    const page = pageOf(courses, call.body, 'list')
    const list = page.list.map(({ course, studies }) => {
      const learners = [...new Set(studies.map(({ userId }) => userId))]
      const lessons = passedLessons(call, course.id)
      const parts = learners.flatMap((userId) => lessons.map((lesson) => progressOf(call, userId, lesson).percent))
      return {
        id: course.id,
        courseName: course.courseName,
        watchNum: studies.length,
        userNum: learners.length,
        totalPeriod: minutes(secondsOf(studies)),
        progress: Math.round(sumOf(parts, (part) => part) / (parts.length || 1)),
      }
    })
    return ok({ ...page, list })
  }),
]
