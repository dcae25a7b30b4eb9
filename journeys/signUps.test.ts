import { expect, test } from 'vitest'
import { goodRow } from '../peers/marketing/rewards/records'
import type { Settings } from '../src/core/settings'
import { openClient } from './harness'
import { userOf } from './user'

test('friends sign up by an invitation, the store audits them, and the gift is fetched for its code', async () => {
  const title = '呼朋唤友：三人成团送相框'
  const { page, context, host, records } = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/activityList',
    beyond: ['activity/signUpList data(list(exchangeStatus))'],
  })
  const { press, type, dialog, sees, rowOf, cellsOf } = await userOf(page)
  const [good] = records.collection('rewardGoods').where({ storeId: 1, name: '亲子帆布袋' })
  const leftBefore = goodRow(records, good!).elseCount
  const { marketSiteBaseUrl } = (await (await page.request.get(`${host.address}settings.json`)).json()) as Settings
  const { id } = records.collection('activities').where({ shareTitle: title })[0]!
  const customer = await context.newPage()
  const signUp = async (at: string, name: string, mobile: string) => {
    await customer.goto(at)
    await customer.getByLabel('姓名').fill(name)
    await customer.getByLabel('手机号').fill(mobile)
    await customer.getByRole('button', { name: '立即报名' }).click()
    await customer.getByText(`${name}，报名成功`).waitFor()
  }
  await signUp(`${marketSiteBaseUrl}activity/${id}?clerk=1`, '顾盼', '13900002001')
  const ownPage = customer.url()
  const invited = (await customer.getByRole('link', { name: '打开邀请页面' }).getAttribute('href'))!
  const friends = ['沈小满', '许知夏', '叶知秋']
  for (const [place, name] of friends.entries()) await signUp(invited, name, `1390000210${place}`)

  await page.goto(`${host.address}#/activityList`)
  await press('报名表', rowOf(title))
  for (const name of friends) {
    await press('审核', rowOf(name))
    await press('确定', dialog('审核'))
    await sees('审核成功')
    await expect.poll(async () => (await cellsOf(name))?.审核状态).toBe('有效')
  }
  await customer.goto(ownPage)
  const code = await customer.locator('.code').innerText()

  await type('请输入姓名/手机号', '顾盼')
  await press('查询')
  await press('兑换', rowOf('13900002001'))
  await type('输入兑换码', code, dialog('兑换'))
  await dialog('兑换').getByText('亲子帆布袋').waitFor()
  await press('确定', dialog('兑换'))
  await sees('兑换成功!')
  await expect.poll(async () => (await cellsOf('13900002001'))?.好礼兑换).toBe('已兑换')

  await page.goto(`${host.address}#/exchangeList`)
  await type('请输入兑换人姓名/手机号', '顾盼')
  await press('查询')
  await expect
    .poll(() => cellsOf('顾盼'))
    .toMatchObject({ 兑换产品: '亲子帆布袋', 邀请人数: '3', 累计邀请人数: '3', 状态: '已兑换' })
  await page.goto(`${host.address}#/giftGoods`)
  await expect.poll(async () => (await cellsOf('亲子帆布袋'))?.剩余数量).toBe(String(leftBefore - 1))
})
