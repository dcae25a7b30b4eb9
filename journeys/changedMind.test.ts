import { expect, test } from 'vitest'
import { photoStages } from '../facts/photos'
import { balanceOf } from '../peers/common/payments/balances'
import { addCopies } from '../peers/common/selection/copies'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { addDemoPhotos } from '../peers/stages/demoPhotos'
import { openClient } from './harness'
import { findSelection, startSelection } from './selectionList'
import { selectorOf } from './selectionWindow'
import { openSettlement } from './settleSteps'

test('three photos beyond the package, an upgrade and a product are charged; what is given up is owed no more', async () => {
  const { page: main, records } = await openClient({
    as: '前台',
    route: '#/choosePhotosList',
    beyond: [
      'selectedFilm/addPickProducts data',
      'selectedFilm/upgradeProduct',
      'selectedFilm/getSelectedFilmInfo data(uncharged(*))',
    ],
  })
  const { id: orderId, orderNum } = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[7, -5]] })
  const key = { orderId, growNum: 1 }
  addDemoPhotos(records, key, photoStages.beginner, 33)
  addCopies(records, key, photoStages.beginner)
  const [album] = records.collection('orderProducts').where(key)
  records.collection('orderProducts').patch(album!.id, { productNum: 2 })
  const due = () => balanceOf(records, orderId, 1).late.due

  await findSelection(main, orderNum)
  const page = await startSelection(main, orderNum)
  const { tiles, fromMenu } = selectorOf(page)
  await tiles.first().locator('p').first().click()
  await fromMenu(album!.productName)
  await page.keyboard.press('Escape')
  // keys count again once the pick is stored
  await tiles.first().getByText(album!.productName, { exact: true }).waitFor()
  await page.keyboard.press('3')
  await page.getByText('已标记 33 个').waitFor()
  await fromMenu('入底')
  await tiles.nth(1).getByText('入底', { exact: true }).waitFor()

  const desk = await openSettlement(page)
  const { settlement, press, pressInBox, tick, type, dialog, cellsOf } = desk
  async function take(productName: string) {
    await type('请输入产品名称进行搜索', productName)
    await press('查询')
    await dialog('产品查询').getByText(productName).dblclick()
    await press('确定', dialog('产品查询'))
    await dialog('产品查询').waitFor({ state: 'hidden' })
  }
  await press('关闭', settlement)
  await page.getByText('加挑照片（3张）尚未添加加挑记录').waitFor()
  await pressInBox('取消')

  await press('产品')
  await tick(album!.productName)
  await press('产品升级')
  await take('星空圣经册')
  // the other of the two pieces keeps its photo
  await expect.poll(() => cellsOf(album!.productName, settlement)).toMatchObject({ 数量: '1' })
  await press('加挑产品')
  await take('月亮水晶灯')
  await press('加挑与收款')
  await press('添加加挑记录')
  await expect.poll(due).toBe(680 - album!.productPrice + 268)

  await press('产品')
  await tick('加挑')
  await press('删除')
  await expect.poll(due).toBe(680 - album!.productPrice)

  await desk.close()
})
