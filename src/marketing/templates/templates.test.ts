import { expect, test } from 'vitest'
import { marketingPagesToken } from '@/common/marketing-account'
import { opens, press, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import ActivityTemplates from './ActivityTemplates.vue'

test('whoever accepts the statement and has the right begins a new activity', async () => {
  const { answer, at } = await openScreen(ActivityTemplates)
  const allow = answer('common/auth/11', { code: 10, msg: '' })
  const invitation = [...document.querySelectorAll('li')].find(({ textContent }) => textContent.includes('呼朋唤友'))!
  await press('立即制作', invitation)
  await opens('活动制作声明')
  await press('确定')
  expect(toasts().at(-1)).toBe('您的权限不足，请联系管理员开通')
  allow()
  await press('确定')
  expect(at()).toBe('/hupeng')
})

test('an account can be bound while there is none', async () => {
  marketingPagesToken.remove()
  await openScreen(ActivityTemplates)
  await press('绑定账号')
  await opens('密码')
  await type('账号', '13800000001')
  await press('确定')
  expect(toasts().at(-1)).toBe('请补全信息再提交')
  await type('密码', 'demo2026')
  await press('确定')
  await expect.poll(() => document.body.textContent).not.toContain('还没有绑定营销账号')
  expect(marketingPagesToken.get()).toBeTruthy()
})
