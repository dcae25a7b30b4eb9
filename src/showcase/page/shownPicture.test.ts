import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import ShownPicture from './ShownPicture.vue'

test('a picture that can’t be loaded leaves its place plain, and is tried again', async () => {
  vi.useFakeTimers()
  const picture = mount(ShownPicture, { props: { url: '/a.jpg' }, slots: { default: '<p>无法显示</p>' } })
  await picture.get('img').trigger('error')
  expect([picture.find('img').exists(), picture.text()]).toEqual([false, '无法显示'])
  await vi.advanceTimersByTimeAsync(30_000)
  expect(picture.find('img').exists()).toBe(true)
  await picture.get('img').trigger('error')
  await picture.setProps({ url: '/b.jpg' })
  expect(picture.get('img').attributes('src')).toBe('/b.jpg')
  vi.useRealTimers()
})
