import { expect, test } from 'vitest'
import { dayAfter, today } from '../peers/kernel/days'
import { openClient } from './harness'
import { userOf } from './user'

test('an activity is made, its page follows on the phone, and friends sign up by an invitation', async () => {
  const { page, context, records, told } = await openClient({ as: '店长', in: 'browser', route: '#/hupeng' })
  const { press, type, dialog, sees, addPicture } = await userOf(page)
  const phone = page.frameLocator('iframe[title="顾客看到的页面"]')
  await phone.getByText('呼朋唤友：三人成团送相框').first().waitFor()

  await type('分享标题', '寒假带上小伙伴')
  await press('剪裁')
  await dialog('剪裁图片')
    .getByText(/裁剪后尺寸/)
    .waitFor()
  await press('剪裁', dialog('剪裁图片'))
  await sees('剪裁成功!')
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

test('a new group buy is saved in two steps as one activity, previewed, and bought through its link', async () => {
  const { page, context, records, told } = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/activityEdit?activityType=1',
  })
  const { press, type, sees, field, addPicture, cellsOf, rowOf } = await userOf(page)
  const part = (label: string) => page.locator('.el-form-item', { hasText: label }).last()
  await expect.poll(() => field('门店名称').inputValue()).toBe('晨光儿童摄影湖滨店')
  for (const label of ['活动图片', '分享封面']) {
    await addPicture(part(label).getByRole('button', { name: '上传图片' }))
    await part(label).locator('.picture').waitFor()
  }
  for (const [label, text] of Object.entries({
    原价: '599',
    预付金额: '99',
    分享奖励: '10',
    达到多少人: '3',
    每人价格: '399',
    分享标题: '满月照一起拍',
    分享内容: '三人成团更优惠',
    请输入人数: '12',
    请输入浏览人数: '340',
  }))
    await type(label, text)
  await type('开始日期', `${today()} 00:00:00`)
  await type('结束日期', `${dayAfter(20)} 23:59:59`)
  await page.keyboard.press('Enter')

  await press('保存并预览')
  await sees('保存成功')
  const phone = page.frameLocator('iframe[title="顾客看到的页面"]')
  await phone.getByText('满 3 人每人 ¥399').waitFor()
  await type('每人价格', '379')
  await press('保存并预览')
  await phone.getByText('满 3 人每人 ¥379').waitFor()
  const [activity, ...others] = records.collection('activities').where({ shareTitle: '满月照一起拍' })
  expect(others).toEqual([])

  const customer = await context.newPage()
  await customer.goto(told.findLast((line) => line.includes('满月照一起拍'))!.replace(/^.*?http/, 'http'))
  await customer.getByLabel('姓名').fill('顾盼')
  await customer.getByLabel('手机号').fill('13900002001')
  await customer.getByRole('button', { name: '支付 ¥99 并报名' }).click()
  await customer.getByText(records.collection('signUps').where({ activityId: activity!.id })[0]!.salesNum).waitFor()
  await press('返回')
  await rowOf('满月照一起拍').waitFor()
  expect(await cellsOf('满月照一起拍')).toMatchObject({ 报名人数: '1', 进账金额: '99.00', 浏览量: '1' })
})

test('what staff write about an activity runs no script and learns nothing of the session', async () => {
  const { page, host, records, user } = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/home',
    expectedErrors: /sandboxed|Content Security Policy|MIME type/,
  })
  await page.getByText('今日待办').waitFor()
  const script = await page.evaluate(async (erptoken) => {
    const body = new FormData()
    body.append('upfile', new File(['top.postMessage("stolen", "*"); document.body.innerText = "stolen"'], 'x.js'))
    const reply = await fetch('/uploadFile/sorvane/file/upload', { method: 'POST', headers: { erptoken }, body })
    return ((await reply.json()) as { data: string }).data
  }, user!.erpToken)
  const load = `<script src=${script}></script>`
  const activities = records.collection('activities')
  const { id, form } = activities.where({ storeId: 1, activityType: 1, deletedAt: '' })[0]!
  const activityText = `<p>三人同行送相框</p>${load}<iframe srcdoc="${load}"></iframe>`
  activities.patch(id, { form: { ...form, activityText } })

  await page.goto(`${host.address}#/activityEdit?activityType=1&activityId=${id}`)
  const phone = page.frameLocator('iframe[title="顾客看到的页面"]')
  // no locator reaches into a frame without scripts
  const shown = () =>
    phone.locator('iframe[title="活动介绍"]').evaluate((frame: HTMLIFrameElement) => {
      const text = frame.contentDocument!
      return [
        text.readyState,
        text.body.innerText.trim(),
        text.querySelector('iframe')?.contentDocument?.body.innerText,
      ]
    })
  await expect.poll(shown).toEqual(['complete', '三人同行送相框', ''])
  // the site's own page is opened as the user, what it shows isn't
  const told = page.frames().filter((frame) => frame.url().includes(user!.erpToken))
  expect(told.map((frame) => new URL(frame.url()).pathname)).toEqual([expect.stringContaining('/newMarket/')])
})
