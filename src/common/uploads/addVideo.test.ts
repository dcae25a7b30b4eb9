import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { toasts } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import AddVideo, { type VideoEntry } from './AddVideo.vue'

enableAutoUnmount(afterEach)

let studio: Studio
beforeEach(() => void (studio = openStudio()))

function open(entries: VideoEntry[] = []) {
  const list = reactive(entries)
  const page = mount(AddVideo, { props: { entries: list }, attachTo: document.body })
  const press = (text: string) =>
    page
      .findAll('button')
      .find((button) => button.text() === text)!
      .trigger('click')
  return {
    list,
    press,
    events: (name = 'stored') => page.emitted(name)?.flat() ?? [],
    async choose(name: string) {
      const input = page.get('input[type=file]')
      Object.defineProperty(input.element, 'files', { value: [new File([name], name)], configurable: true })
      await input.trigger('change')
    },
    async upload() {
      await press('开始上传')
      await vi.waitFor(() => expect(page.get('.el-button--primary').classes()).not.toContain('is-loading'))
      await flushPromises()
    },
    remove: (place: number) => page.findAll('li button')[place]!.trigger('click'),
  }
}

test('a stored video is reported, and reported again when it is removed', async () => {
  const { list, events, press, choose, upload, remove } = open()
  await press('开始上传')
  expect(toasts()).toEqual(['请选择文件'])
  for (const name of ['一.mp4', '二.mp4', '三.mp4']) await choose(name)
  const allow = studio.refuse('register', '不支持的视频')
  await upload()
  allow()
  await upload()
  // whatever fails doesn't keep the next waiting
  expect(list.map(({ name, percentage }) => [name, percentage])).toEqual([
    ['一.mp4', 0],
    ['二.mp4', 100],
    ['三.mp4', 0],
  ])
  const [stored] = studio.records.collection('media').where({ name: '二' })
  expect(events()).toEqual([stored!.id])
  await remove(1)
  // the screen holds the stored videos alone, so the second entry is its first
  expect(events('removed')).toEqual([0])
  await upload()
  expect(list.map(({ percentage }) => percentage)).toEqual([0, 100])
  await upload()
  expect(list.map(({ percentage }) => percentage)).toEqual([100, 100])
})

test('the same video twice is refused; after a failure it goes on in its own entry', async () => {
  const { list, events, choose, upload } = open([{ id: 7, name: '一', percentage: 100 }])
  await choose('一.mp4')
  await upload()
  expect(toasts().at(-1)).toBe('该视频重复上传!')
  expect(list).toHaveLength(1)

  for (const [step, text] of [
    ['register', '服务器的话'],
    ['checkchunk', '分块上传失败'],
    ['mergechunks', '上传失败'],
  ]) {
    const allow = studio.refuse(step!, '服务器的话')
    await choose('二.mp4')
    await upload()
    expect(toasts().at(-1)).toBe(text)
    expect(list[1]!.percentage).toBeLessThan(100)
    allow()
  }
  await choose('二.mp4')
  await upload()
  expect(list.map(({ percentage }) => percentage)).toEqual([100, 100])
  expect(events()).toHaveLength(1)

  for (const expected of ['上传成功', '该视频重复上传!']) {
    await choose('歌.mp3')
    await upload()
    expect(toasts().at(-1)).toBe(expected)
  }
  expect(list).toHaveLength(3)
})
