import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('an activity is made, its page follows on the phone, and friends sign up by an invitation', async () => {
  const { page, context, records, told } = await openClient({ as: '店长', route: '#/hupeng' })
  const { press, type, dialog, sees, addPicture } = await userOf(page)
  const phone = page.frameLocator('iframe')
  await phone.getByText('呼朋唤友：三人成团送相框').first().waitFor()

  await type('分享标题', '寒假带上小伙伴')
  await phone.getByRole('heading', { name: '寒假带上小伙伴' }).waitFor()
  await press('添加商品', page.locator('.tier').first())
  await press('新增商品', dialog('选择商品'))
  await type('商品名称', '雪人公仔', dialog('新增商品'))
  await type('商品数量', '30', dialog('新增商品'))
  await addPicture(dialog('新增商品').getByRole('button', { name: '上传头像图片' }))
  await expect.poll(() => dialog('新增商品').locator('.picture').count()).toBe(1)
  await press('立即创建', dialog('新增商品'))
  await sees('已添加成功！')
  await press('添加至权益', page.locator('tbody tr', { hasText: '雪人公仔' }))
  await press('确定', dialog('选择商品'))
  await phone.getByRole('button', { name: '查看福利' }).click()
  await phone.getByText('雪人公仔').waitFor()
  await press('立即创建')
  await sees('保存成功')

  const customer = await context.newPage()
  const signUp = async (address: string, name: string, mobile: string) => {
    await customer.goto(address)
    await customer.getByLabel('姓名').fill(name)
    await customer.getByLabel('手机号').fill(mobile)
    await customer.getByRole('button', { name: '立即报名' }).click()
    await customer.getByText(`${name}，报名成功`).waitFor()
  }
  const address = told.findLast((line) => line.includes('寒假带上小伙伴'))!.replace(/^.*?http/, 'http')
  await signUp(address, '顾盼', '13900002001')
  const invitation = await customer.getByRole('link', { name: '打开邀请页面' }).getAttribute('href')
  await signUp(invitation!, '沈小满', '13900002002')
  const [inviter, friend] = records.collection('signUps').all().slice(-2)
  expect(friend).toMatchObject({ name: '沈小满', inviterId: inviter!.id, clerkId: 1, auditStatus: 0 })
})
