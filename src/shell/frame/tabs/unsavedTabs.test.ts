import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { hasUnsavedWork, useUnsavedWork } from '@/core/unsavedWork'
import { pressInBox } from '@test/page'
import { openScreen } from '@test/screen'
import { settled } from '@test/settled'
import { useTabs } from './useTabs'

test('changed orders survive a change of tab without a question, and end with their own tab only', async () => {
  let tabs!: ReturnType<typeof useTabs>
  const Order = defineComponent(() => {
    tabs ??= useTabs() // the first order stays to the end
    const note = ref('')
    useUnsavedWork(() => note.value !== '')
    return () => h('button', { onClick: () => (note.value = '加急') }, note.value)
  })
  const order = (name: string) => ({
    name,
    path: `/${name}`,
    component: Order,
    meta: { title: `订单${name}`, isTab: true, keepAlive: true },
  })
  const { page, go } = await openScreen([order('A'), order('B'), order('C')])
  const note = () => page.find('button')
  for (const path of ['/B', '/C']) {
    await go(path)
    await note().trigger('click')
  }

  for (const [answer, left] of [
    ['取消', '加急'],
    ['确定', ''],
  ] as const) {
    await go('/A')
    const closing = tabs.close('B')
    await expect.poll(() => document.body.textContent).toContain('「订单B」的修改尚未保存')
    await pressInBox(answer)
    await closing
    await go('/B')
    expect(note().text()).toBe(left)
  }
  await go('/C')
  expect(note().text()).toBe('加急')

  await go('/A')
  const closing = tabs.closeOthers()
  await pressInBox('确定')
  await closing
  await settled()
  expect(hasUnsavedWork()).toBe(false)
})
