import { expect, test } from 'vitest'
import { choose, opens, press, pressInBox, rowOf, toasts, type, dialog } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import FeedbackList from './feedback/FeedbackList.vue'
import ImageServers from './image-servers/ImageServers.vue'
import GroupAccounts from './store-groups/GroupAccounts.vue'

// The service would do whatever is sent here.
const as = '平台运营'

test('a store gets the points for its feedback once', async () => {
  const { records, sent, answer } = openStudio({ as })
  await openScreen(FeedbackList)
  const reading = '选片时不能把两张照片放在一起对比'
  await press('通过', rowOf(reading))
  await opens('奖励积分')
  await type('原因', '很有用', dialog())
  await type('奖励积分', '50', dialog())
  const feedback = records.collection('storeFeedback')
  feedback.patch(feedback.all().find(({ question }) => question.includes(reading))!.id, { status: '4' })
  answer('hrandFeedBack', { code: 1, msg: '成功' })
  await press('确定')
  await press('确定')
  expect([toasts().at(-1), sent('hrandFeedBack')]).toEqual(['同事已经处理过该反馈：已采纳', []])
})

test('a group that has stores goes after a question', async () => {
  const { sent, answer } = openStudio({ as, beyond: ['storeGroup/list data(*)'] })
  answer(/storeGroup\/delete/, { code: 1, msg: '成功' })
  await openScreen(GroupAccounts)
  await type('请选择门店名称', '晨光影像')
  await press('查询')
  await press('删除', rowOf('晨光影像'))
  await expect.poll(() => document.body.textContent).toMatch(/还有 \d+ 家门店/)
  await pressInBox('取消')
  expect(sent(/storeGroup\/delete/)).toEqual([])
})

test('a second image server for a store takes the place of its first after a question', async () => {
  const { sent, answer } = openStudio({ as })
  answer('saveServerStores', { code: 1, msg: '成功' })
  await openScreen(ImageServers)
  await press('添加图片服务器')
  await choose('门店', '晨光影像滨江店', dialog())
  await type('服务器地址', '192.168.0.9:8088', dialog())
  for (const name of ['服务版本号', '安装包路径', '上传文件路径', '初始配置人', '更新配置人'])
    await type(name, '1', dialog())
  for (const name of ['线程数', '同时导入个数', '升级服务端口', '上传路径个数', '当前路径序号'])
    await type(name, '1', dialog())
  const first = { id: 3, storeId: 3, imgServer: '192.168.0.7:8088' }
  answer('getServerStores', { code: 1, data: { content: [first], totalPage: 1 } })
  await press('确定')
  await expect.poll(() => document.body.textContent).toContain('已登记图片服务器 192.168.0.7:8088')
  await pressInBox('取消')
  expect(sent('saveServerStores')).toEqual([])

  // no rows yet, or the same one again: nobody loses their place
  answer('saveServerStores', { code: 0, msg: '稍后再试' })
  for (const found of [{}, { content: [{ ...first, imgServer: '192.168.0.9:8088' }] }]) {
    answer('getServerStores', { code: 1, data: { ...found, totalPage: 1 } })
    await press('确定')
  }
  expect(sent('saveServerStores')).toHaveLength(2)
})
