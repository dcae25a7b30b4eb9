import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { elImageViewer } from '.'

const show = (urlList: string[], options: object = {}) =>
  mount(elImageViewer, { props: { urlList, ...options }, attachTo: document.body })
const find = (selector: string) => document.querySelector<HTMLElement>(selector)

test('the viewer counts its pictures and steps through them', async () => {
  const viewer = show(['a.png', 'b.png', 'c.png'], { initialIndex: 1, isDelShow: true, zIndex: 3000 })
  const counter = () => find('.el-image-viewer__progress')!.textContent
  expect([counter(), find('.el-image-viewer__wrapper')!.style.zIndex]).toEqual(['2/3', '9999'])
  viewer.vm.next()
  await viewer.vm.$nextTick()
  find('[aria-label="删除图片"]')!.click()
  expect([counter(), viewer.emitted('switch'), viewer.emitted('delete')]).toEqual(['3/3', [[2]], [[2]]])
  viewer.unmount()

  const single = show(['a.png'])
  expect([counter(), find('.el-image-viewer__next'), find('[aria-label="删除图片"]')]).toEqual(['1/1', null, null])
  find('.el-image-viewer__close')!.click()
  expect(single.emitted('close')).toHaveLength(1)
  single.unmount()
})
