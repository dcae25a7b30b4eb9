import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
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
