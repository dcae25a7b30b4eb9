import { contentAudits } from '../../../facts/content'
import { staffAtWork } from '../../common/organisation/presence'
import { demoAccounts } from '../../common/organisation/records'
import { dayOf } from '../../kernel/days'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { Lesson } from './records'

const day = 1440
const said = ['讲得很清楚，今天就用上了。', '声音有点小。', '希望多讲几个例子。', '适合新人看。', '灯位图能下载吗？']

/** By the names of courses, how the demo accounts have come along in them: the states of their plans follow. */
export const demoProgress = { done: '一盏灯拍全家福', begun: '新生儿安全摆姿', untouched: '第一通电话怎么打' }

/** Three months in which twenty people and the demo accounts watched, and said something now and then. */
export function seedStudies({ collection }: Studio) {
  const lessonsOf = (course: string) =>
    collection('courses')
      .all()
      .filter(({ courseName }) => courseName === course)
      .flatMap(({ id }) => collection('lessons').where({ categoryId3: id, verifyStatus: contentAudits.passed }))
  function watch(userId: number, lesson: Readonly<Lesson>, daysAgo: number, part = 1) {
    const lastTime = minutesAgo(daysAgo * day + 90)
    const key = { userId, day: dayOf(lastTime) }
    const seconds = Math.round(lesson.totalPeriod * part)
    const finishedTime = part === 1 ? lastTime : ''
    const credit = finishedTime ? lesson.credit : 0
    collection('studies').insert({ ...key, courseId: lesson.id, seconds, finishedTime, credit, lastTime })
    if (!collection('learnerDays').where(key).length)
      collection('learnerDays').insert({ ...key, firstTime: minutesAgo(daysAgo * day + 100) })
  }

  const accounts = demoAccounts.map(({ account }) => collection('clerks').where({ account })[0]!.id)
  for (const userId of accounts) {
    lessonsOf(demoProgress.done).forEach((lesson) => watch(userId, lesson, 20))
    lessonsOf(demoProgress.begun).forEach((lesson) => watch(userId, lesson, 2, 0.5))
  }

  const lessons = collection('lessons').where({ verifyStatus: contentAudits.passed })
  const people = [1, 2, 3]
    .flatMap((storeId) => staffAtWork({ collection }, { storeId }).slice(0, 12))
    .filter(({ id }) => !accounts.includes(id))
    .slice(0, 20)
  people.forEach(({ id: userId, storeId }, person) => {
    const offered = lessons.filter(({ categoryId3 }) => {
      const owner = collection('courses').find(categoryId3)!.storeId
      return owner === storeId || owner > 3
    })
    offered.slice(0, 3 + ((person * 5) % offered.length)).forEach((lesson, place) => {
      watch(userId, lesson, (person * 7 + place * 13) % 88, (person + place) % 4 === 3 ? 0.4 : 1)
    })
    const comment = said[person]
    if (!comment) return
    collection('courseComments').insert({
      courseId: lessons[person % 2]!.id,
      userId,
      score: person === 4 ? null : 5 - (person % 2),
      comment,
      verifyStatus: person < 2 ? contentAudits.passed : contentAudits.waiting,
      createTime: minutesAgo((person + 1) * day + 60),
    })
  })
}
