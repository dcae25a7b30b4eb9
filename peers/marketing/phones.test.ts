import { expect, test } from 'vitest'
import { askStudio } from '../../test/askStudio'
import { demoActivity } from './activities/seedActivities'

const manager = 1
const marketing = '/kestrow_open_platform/renren-fast'

test('whoever may not read phones reads none in any list of marketing', async () => {
  const { records, ask } = askStudio()
  const { id: activityId } = demoActivity(records, 'groupBuy')
  const order = records.collection('signUps').where({ activityId })[0]!
  records.collection('clerks').patch(manager, { isRead: 0 })
  const requests: [string, object?][] = [
    [`post ${marketing}/jia/activity/exchangeList`, {}],
    [`post ${marketing}/data/table/customer`, { dateType: 4, startTime: '2000-01-01' }],
    ['post /kestrow_open_platform/product/goodOrder/orderList/', {}],
    [`post ${marketing}/blacklist/getAllBlackList`, {}],
    [`get ${marketing}/app/activityinfo/list?activityId=${activityId}&pageSize=100`],
    [`get ${marketing}/app/activityinfo/detail/${order.id}`],
  ]
  for (const [path, body] of requests) {
    const answer = JSON.stringify(await ask(manager, path, body))
    expect([path, /\*{4}/.test(answer), /\D1[3-9]\d{9}\D/.test(answer)]).toEqual([path, true, false])
  }
})
