import { expect, test } from 'vitest'
import { choose, optionsOf, press } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import OfflineCourseList from './OfflineCourseList.vue'

test('staff find the runs on the shelf, by tab and month', async () => {
  const { records } = openStudio()
  const runs = records.collection('courseSchedules').where({ isGrounding: 1 })
  const { sent, go } = await openScreen(OfflineCourseList)
  const titles = () => [...document.querySelectorAll('li h3')].map(({ textContent }) => textContent)
  expect(titles()).toHaveLength(runs.length)
  expect(sent('findCurriculum')).toEqual([{ id: 2254, childId: 0, storeId: 1, type: 2, classType: 3 }])

  await press('摄影课')
  expect(new Set(titles())).toEqual(new Set(['儿童引导大课', '影棚布光工作坊']))
  const months = await optionsOf('请选择')
  expect([months.length, months.toSorted().toReversed()]).toEqual([6, months])
  await choose('请选择', months[5]!)
  expect(sent('findCurriculum')).toHaveLength(2)
  await go('/elsewhere')
  await go('/screen')
  expect(sent('findCurriculum')).toHaveLength(3)
  expect(sent('findCurriculum').at(-1)).not.toHaveProperty('time')
  await press('搜索')
  expect(sent('findCurriculum').at(-1)).toMatchObject({ childId: expect.any(Number), time: months[5] })
  expect(titles()).toEqual([])
})
