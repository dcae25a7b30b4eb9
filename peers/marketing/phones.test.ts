import { expect, test } from 'vitest'
import { askStudio } from '../../test/askStudio'
import { demoActivity } from './activities/seedActivities'

const manager = 1
const marketing = '/kestrow_open_platform/renren-fast'

test('whoever may not read phones reads none in any list of marketing, and corrects and blocks people all the same', async () => {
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

  const { detailList } = (await ask(manager, requests.at(-1)![0])) as unknown as {
    detailList: { columnName: string; columnText: string }[]
  }
  const corrected = detailList.map((entry) =>
    entry.columnName === '姓名' ? { ...entry, columnText: '沈小雨' } : entry,
  )
  expect(await ask(manager, 'post /erpApi/sorvane/activity/updateList', corrected)).toMatchObject({ code: 1 })
  expect(records.collection('signUps').find(order.id)).toMatchObject({ name: '沈小雨', phone: order.phone })

  const phone = order.phone.replace(/\d{4}(?=\d{4}$)/, '****')
  const block = (name: string) => ask(manager, `post ${marketing}/blacklist/addCustomer`, { name, phone })
  expect((await block('没有报名的人')).msg).toContain('正确手机号码')
  await block('沈小雨')
  expect(records.collection('blacklist').where({ name: '沈小雨' })).toMatchObject([{ phone: order.phone }])
})

test('an activity for a customer keeps the whole phone, also where staff see only its ends', async () => {
  const { records, ask } = askStudio()
  const activities = records.collection('activities')
  const { id, userPhone } = activities.where({ storeId: 1, activityType: 10 }).find(({ preOrderId }) => preOrderId)!
  records.collection('clerks').patch(manager, { isRead: 0 })
  const path = `${marketing}/pre/activity`
  const { data } = await ask(manager, `get ${path}/preActivityInfo/${id}`)
  const form = data as { userPhone: string }
  expect(form.userPhone).toContain('****')

  expect(await ask(manager, `post ${path}/save`, form)).toMatchObject({ code: 0 })
  expect(await ask(manager, `post ${path}/save`, { ...form, id: undefined })).toMatchObject({ code: 0 })
  expect([activities.find(id)!.userPhone, activities.all().at(-1)!.userPhone]).toEqual([userPhone, userPhone])
  const ofAnother = { ...form, userPhone: '199****0000' }
  expect((await ask(manager, `post ${path}/save`, ofAnother)).msg).toBe('请输入正确的手机号')
})
