import { mount } from '@vue/test-utils'
import { useZIndex } from 'element-plus'
import { expect, test, vi } from 'vitest'
import { ImageViewer } from '.'

const onClose = vi.fn()
const show = (urls: string[], options: object = {}) =>
  mount(ImageViewer, { props: { urls, onClose, ...options }, attachTo: document.body })
const find = (selector: string) => document.querySelector<HTMLElement>(selector)

test('the viewer counts its pictures and steps through them, also while they are deleted', async () => {
  const { nextZIndex } = useZIndex()
  while (nextZIndex() < 20_000); // a week of dialogs
  const viewer = show(['a.png', 'b.png', 'c.png'], { startAt: 1, deletable: true })
  const counter = () => find('.el-image-viewer__progress')!.textContent
  expect([counter(), Number(find('.el-image-viewer__wrapper')!.style.zIndex) > 20_000]).toEqual(['2/3', true])
  viewer.vm.next()
  await viewer.vm.$nextTick()
  find('[aria-label="删除图片"]')!.click()
  expect([counter(), viewer.emitted('switch'), viewer.emitted('delete')]).toEqual(['3/3', [[2]], [[2]]])

  await viewer.setProps({ urls: ['a.png', 'b.png'] })
  expect([counter(), find('.el-image-viewer__img')!.getAttribute('src')]).toEqual(['2/2', 'b.png'])
  await viewer.setProps({ urls: [] })
  expect([onClose.mock.calls.length, find('.el-image-viewer__wrapper')]).toEqual([1, null])
  viewer.unmount()

  const single = show(['a.png'])
  expect([counter(), find('.el-image-viewer__next'), find('[aria-label="删除图片"]')]).toEqual(['1/1', null, null])
  find('.el-image-viewer__close')!.click()
  expect(onClose).toHaveBeenCalledTimes(2)
  single.unmount()
})
