import { expect, test } from 'vitest'
import { links } from '@/common/links'
import { handOver } from '@/common/order-lists'
import { orderRowsOf } from '@test/orders'
import { choose, click, dialog, press, pressInBox, rowOf, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { stageScreens } from '../routes'

const route = '/design'

test('一册两本 needs designed pages in the cloud, and leads to a new album or to the one there is', async () => {
  const studio = openStudio()
  const row = orderRowsOf(studio).find((one) => one.storeId === 1 && one.allGrowNum === 1 && one.designImgCount)!
  const photos = studio.records.collection('photos')
  studio.records.collection('activities').removeWhere({ preOrderId: row.orderId })
  function setInCloud(inCloud: boolean) {
    for (const { id } of photos.where({ orderId: row.orderId, status: 4 })) photos.patch(id, { inCloud })
  }
  handOver(row)
  const editor = { path: links.albumEditor, component: { render: () => null } }
  const { at, go, answer } = await openScreen([...stageScreens, editor], { route })

  setInCloud(false)
  await press('一册两本', rowOf(row.orderNum))
  expect(document.querySelector('.el-message-box')!.textContent).toContain('请先将照片上传至云端')
  await pressInBox('确定')

  setInCloud(true)
  await press('一册两本', rowOf(row.orderNum))
  expect(at()).toBe(`/twovolumesEdit?orderId=${row.orderId}&shootingTimes=1&phone=${row.customerMobile}`)

  await go(route)
  answer('album/activities', { code: 0, data: { ossStatus: 1, activityStatus: 1, activityId: 31 } })
  answer(/albumActivityInfo.31/, { code: 0, data: { id: 31 } })
  await press('一册两本', rowOf(row.orderNum))
  await press('编辑', dialog())
  expect(at()).toBe(`/twovolumesEdit?activityId=31&orderId=${row.orderId}`)
})

test('a work state finds the rounds whose accepted retouch has no designer yet', async () => {
  const studio = openStudio()
  const rounds = studio.records.collection('rounds')
  const row = orderRowsOf(studio).find(
    (one) => one.storeId === 1 && one.refinerStatus === '1' && one.designerStatus === '0',
  )!
  const { stages } = rounds.find(row.arrangeId)!
  const changed = { lookRefiner: { ...stages.lookRefiner, status: 1 }, designer: { ...stages.designer, clerks: [] } }
  rounds.patch(row.arrangeId, { stages: { ...stages, ...changed } })
  await openScreen(stageScreens, { route })

  await choose('工作状态', '精修确版待排设计')
  expect([...document.querySelectorAll('.grid-row')]).toEqual([rowOf(row.orderNum)])
})

test('未排期 is not asked for where none was counted, unless that count was of another search', async () => {
  const { answer, sent } = await openScreen(stageScreens, { route })
  const chooseWithoutDay = () =>
    click([...document.querySelectorAll('[role=tab]')].find((tab) => tab.textContent!.includes('未排期')))
  const asked = () => sent('erpOrder/list').filter(({ needDeal }) => needDeal === 6).length

  await type('关键字', '没有这个人')
  await press('查询')
  await chooseWithoutDay()
  expect(asked()).toBe(1)

  answer('getNeedDealMap', { code: 1, data: { needDealMap: { needDeal6: '0' } } })
  await press('重置')
  await chooseWithoutDay()
  expect([asked(), document.querySelectorAll('.grid-row').length]).toEqual([1, 0])
})
