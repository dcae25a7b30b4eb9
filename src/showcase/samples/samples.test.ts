import { expect, test } from 'vitest'
import { cellsOf, choose, chooseFiles, dialog, press, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import SampleEditor from './SampleEditor.vue'
import SampleStore from './SampleStore.vue'

const picture = (name: string) => new File([name], `${name}.png`, { type: 'image/png' })

test('a new sample keeps each picture with its copies, in the order shown', async () => {
  const { sent } = openStudio({ as: '平台运营' })
  await openScreen(SampleEditor)
  await press('添加客片')
  await press('确定')
  expect(toasts().at(-1)).toBe('请补全信息')
  await choose('客片风格', '孕妇照', dialog())
  await type('标题', '晨雾', dialog())
  await chooseFiles('视频组', new File(['film'], '花絮.mov'))
  expect(toasts().at(-1)).toBe('请上传正确的视频格式')
  await chooseFiles('视频组', new File(['film'], '花絮.flv')) // a type that browsers don't know
  await chooseFiles('图片组', picture('first'), picture('second'))
  const stored = () => [...dialog()!.querySelectorAll('.view img')].map((shown) => shown.getAttribute('src'))
  const [first, second] = stored()
  const places = dialog()!.querySelectorAll('.view:has(img)')
  places[1]!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft' }))
  await press('确定')

  const lists = ['urls', 'thumbnailUrls', 'waterUrls', 'videoUrls', 'buyLinks'].map(
    (name) => JSON.parse(String(sent('createSampleLibrary')[0]![name])) as string[],
  )
  const [urls, thumbnails, marked, videos, links] = lists
  expect(urls).toEqual([second, first])
  expect(thumbnails).toEqual(urls!.map((url) => `${url}?small`))
  expect(marked).toEqual(urls!.map((url) => `${url}?marked`))
  expect([videos!.length, links]).toEqual([1, []])
  expect(cellsOf('晨雾')).toMatchObject({ 样片风格: '孕妇照' })
})

test('a store takes a sample into its own photos once, also where the answer gets lost', async () => {
  const { records, loseAnswer } = openStudio()
  await openScreen(SampleStore)
  loseAnswer('createSampleShare')
  await press('去使用', rowOf('锦鲤抓周'))
  expect(cellsOf('锦鲤抓周').操作).toBe('查看已使用')
  expect(records.collection('sampleShares').where({ storeId: 1, sampleTitle: '锦鲤抓周' })).toHaveLength(1)
  expect(() => rowOf('霓虹街角')).toThrow() // hidden
})
