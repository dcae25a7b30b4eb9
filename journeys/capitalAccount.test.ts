import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('a store adds a bank card and withdraws to it; the operator refuses, and the store reads why', async () => {
  const client = await openClient({ as: '店长', in: 'browser', route: '#/capitalAccount' })
  const { page, told } = client
  const { press, pressInBox, type, choose, field, rowOf, sees, dialog } = await userOf(page)

  await press('添加提现账户')
  await type('姓名', '周慧敏')
  await type('身份证号', '330102198001011234')
  await type('手机号', '13800000001')
  await type('卡号', '6217001540009988776')
  await choose('银行名称', '建设银行')
  await press('下一步')
  await field('省市区').click()
  for (const area of ['浙江省', '杭州市']) await page.getByRole('menuitem', { name: area }).click()
  await choose('开户行', '西湖区支行')
  await press('保存')
  await press('完成')

  await press('提现')
  await type('提现金额', '88.80')
  await choose('提现账户', '建设银行')
  await press('获取验证码')
  await sees('验证码已发送')
  await type('短信验证码', /：(\d{6})/.exec(told.at(-1)!)![1]!)
  await dialog('提现').getByRole('button', { name: '确定' }).dblclick()
  await sees('提现申请已提交')
  await press('提现记录')
  await rowOf('88.80').waitFor()
  expect(await page.getByText('88.80', { exact: true }).count()).toBe(1)

  await client.continueAs('平台运营', '#/capitalAccount')
  await press('提现记录')
  await press('拒绝', rowOf('88.80'))
  await page.getByRole('dialog', { name: '原因' }).getByRole('textbox').fill('户名 & 账号不符')
  await pressInBox('确定')
  await sees('已拒绝提现')

  await client.continueAs('店长', '#/capitalAccount')
  await press('提现记录')
  await rowOf('88.80').getByText('审核失败原因').hover()
  await page.getByText('户名 & 账号不符').waitFor()
})
