import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { createMarketSite } from '../../marketSite'
import { demoActivity } from './seedActivities'

const manager = 1

test('a shared activity takes nothing of its customer along', async () => {
  const { records, ask } = askStudio()
  const activities = records.collection('activities')
  const [film, groupBuy] = [demoActivity(records, 'film'), demoActivity(records, 'groupBuy')]
  const path = 'post /kestrow_open_platform/renren-fast/jia/activity/share'
  await ask(manager, path, { storeKinds: [0, 1, 2], ids: [film.id, groupBuy.id] })
  const copyOf = ({ shareTitle }: { shareTitle: string }) =>
    activities.where({ shareTitle }).find(({ storeId }) => storeId !== 1)!
  expect(copyOf(film)).toMatchObject({ userPhone: '', shareIco: '' })
  expect(copyOf(film).form).not.toHaveProperty('bannerInfos')
  expect(copyOf(film).form).toHaveProperty('luckBagRightsUrl')
  expect(copyOf(groupBuy).shareIco).toBe(groupBuy.shareIco)
})

test('of a flash sale no more are sold than there are', async () => {
  const { records } = askStudio()
  const activities = records.collection('activities')
  const { id } = activities.insert({
    ...demoActivity(records, 'flashSale'),
    ...{ id: undefined, activityStime: '2020-01-01 00:00:00', activityEtime: '2999-01-01 00:00:00' },
    form: { astrictNum: '1', payPrice: '99' },
  })
  const site = createMarketSite(records)
  const buy = (phone: string) => {
    const body = new URLSearchParams({ name: '顾盼', phone })
    return site.request(`http://localhost/activity/${id}`, { method: 'POST', body })
  }
  expect((await buy('13900002001')).status).toBe(303)
  expect(await (await buy('13900002002')).text()).toContain('已经抢完了')
  expect(records.collection('signUps').where({ activityId: id })).toHaveLength(1)
})
