import { staffAtWork } from '../../common/organisation/presence'
import { demoAccounts, operatorStoreId } from '../../common/organisation/records'
import { dayAfter } from '../../kernel/days'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { demoProgress } from '../courses/seedStudies'
import { blankStudyPlan } from './records'

type Line = [title: string, course: string, daysToEnd: number, credits: number, extendedFor?: number]

/** One in each state, for whoever has come as far as the demo accounts. */
const lines: Line[] = [
  ['电话邀约入门', demoProgress.untouched, 20, 3],
  ['新生儿安全课', demoProgress.begun, 10, 5],
  ['布光基本功', demoProgress.done, -5, 5],
  ['旺季前的安全复习', demoProgress.begun, -5, 2],
  ['全家福布光补课', demoProgress.done, -25, 2],
  ['新生儿摆姿提高', demoProgress.begun, -8, 3, 5],
  ['影棚灯光复训', demoProgress.done, -25, 3, -10],
]

export function seedStudyPlans({ collection }: Studio) {
  const accounts = demoAccounts.map(({ account }) => collection('clerks').where({ account })[0]!)
  const colleagues = staffAtWork({ collection }, { storeId: 1 })
    .filter((one) => !accounts.includes(one))
    .slice(0, 6)
  lines.forEach(([title, course, daysToEnd, credits, extendedFor], place) => {
    const { id: courseId } = collection('courses')
      .all()
      .find(({ courseName }) => courseName === course)!
    const storeId = place % 3 === 2 ? operatorStoreId : 1
    collection('studyPlans').insert({
      ...blankStudyPlan,
      title,
      credits,
      storeId,
      content: `${title}，请在截止日前看完全部课时。`,
      endTimestamp: Date.parse(`${dayAfter(daysToEnd)}T00:00`),
      courseIds: [courseId],
      userIds: [...accounts, ...colleagues.slice(0, 2 + (place % 5))].map(({ id }) => id),
      clerkId: storeId === 1 ? accounts[0]!.id : accounts[2]!.id,
      createTime: minutesAgo((45 - place) * 1440),
      extendedTo: extendedFor === undefined ? '' : dayAfter(extendedFor),
    })
  })
}
