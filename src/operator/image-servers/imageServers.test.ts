import { expect, test } from 'vitest'
import { cellsOf, choose, click, dialog, field, formErrors, press, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import ImageServers from './ImageServers.vue'

const as = '平台运营'
const filled = {
  服务版本号: '3.4.0',
  线程数: '8',
  同时导入个数: '3',
  升级服务端口: '8089',
  安装包路径: 'D:\\a.jar',
  上传文件路径: 'E:\\photos',
  上传路径个数: '1',
  当前路径序号: '1',
  初始配置人: '季晓',
  更新配置人: '季晓',
}

test('a store’s server is registered, and its staff import to it from then on', async () => {
  const { records, sent, signIn } = await openScreen(ImageServers, { as })
  await press('添加图片服务器')
  await press('确定')
  await expect.poll(formErrors).toHaveLength(12)
  await choose('门店', '晨光影像滨江店', dialog())
  await type('服务器地址', '192.168.0.9:8088', dialog())
  for (const [name, text] of Object.entries(filled)) await type(name, text, dialog())
  await press('确定')
  expect(sent('saveServerStores').at(-1)).toMatchObject({ storeId: 3, fireWallStatus: 1, upgradeStatus: 0 })
  await type('关键字', '滨江')
  await press('查询')
  expect(cellsOf('192.168.0.9:8088')).toMatchObject({ 门店: '晨光影像滨江店', 服务版本号: '3.4.0', 同时导入个数: '3' })

  const [clerk] = records.collection('clerks').where({ storeId: 3 })
  records.collection('clerks').patch(1, { storeId: clerk!.storeId })
  expect(signIn()).toMatchObject({ imgServer: '192.168.0.9:8088', importCount: 3, freeImport: 1 })
})

test('an edit keeps the address that the demo gives, and a code that isn’t typed', async () => {
  const { records, sent } = await openScreen(ImageServers, { as })
  const setup = () => records.collection('imageServers').find(1)!.setup
  records.collection('imageServers').patch(1, {
    setup: { ...setup(), remoteAccount: '771', remoteCode: 'secret1', fireWallStatus: null as never },
  })
  await press('查询')
  await press('编辑', rowOf('晨光儿童摄影湖滨店'))
  expect(field('门店', dialog()).disabled).toBe(true)
  await type('远程访问码', '', dialog())
  await type('备注', '机房在二楼', dialog())
  await press('确定')
  expect(sent('saveServerStores').at(-1)).toMatchObject({ id: 1, fireWallStatus: 1 })
  expect(setup()).toMatchObject({ imgServer: '', remoteCode: 'secret1', remark: '机房在二楼' })
})

test('finds servers by their free space, and sorts by it', async () => {
  const { sent } = await openScreen(ImageServers, { as })
  const searches = () => sent('getServerStores').length
  const before = searches()
  for (const [least, most] of [
    ['10', ''],
    ['10', '9'],
    ['10', '10'],
  ]) {
    await type('可用空间下限', least!)
    await type('可用空间上限', most!)
    await press('查询')
    expect(toasts().at(-1)).toBe('磁盘可用空间数据填写有误，请重新输入')
  }
  expect(searches()).toBe(before)
  await type('可用空间下限', '9.')
  await type('可用空间上限', '100')
  await choose('最新版本', '否')
  await press('查询')
  expect(sent('getServerStores').at(-1)).toMatchObject({ minSpace: '9', maxSpace: '100', isLatest: 0, pageNumber: 1 })

  const heading = [...document.querySelectorAll('th')].find(({ textContent }) => textContent?.includes('可用空间'))!
  const sort = () => click(heading.querySelector('button, [role=button]'))
  await sort()
  const { sortType, sort: first } = sent('getServerStores').at(-1)!
  expect([sortType, typeof first]).toEqual(['freeSpace', 'number'])
  await sort()
  expect(sent('getServerStores').at(-1)!.sort).toBe(1 - Number(first))
  await sort()
  expect(sent('getServerStores').at(-1)).not.toHaveProperty('sortType')
  await press('导出')
  expect(sent('exportServerStores')).toEqual([sent('getServerStores').at(-1)])
})

test('two people who change the folders of a server don’t mix them', async () => {
  const { records, sent } = await openScreen(ImageServers, { as })
  const { setup } = records.collection('imageServers').find(1)!
  await press('编辑', rowOf('晨光儿童摄影湖滨店'))
  await type('当前路径序号', '2', dialog())
  records.collection('imageServers').patch(1, { setup: { ...setup, pathSize: 5 } })
  await press('确定')
  expect(document.querySelector('.el-message-box')?.textContent).toContain('同事也修改了上传文件路径')
  expect(sent('saveServerStores')).toEqual([])
})
