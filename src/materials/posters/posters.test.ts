import { expect, test } from 'vitest'
import { choose, dialog, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import PosterList from './PosterList.vue'

test('a poster passes its review, or fails and waits again once it was changed', async () => {
  const { sent, records } = await openScreen(PosterList)
  expect(document.body.textContent).not.toContain('海报分类')
  expect(sent('findByParams')).toEqual([{ auditStatus: '0', selectedCategory: [], pageNumber: 1, pageSize: 10 }])
  const [first] = records.collection('posters').where({ storeId: 1, auditStatus: 0 }).toReversed()

  await press('不通过', rowOf(first!.posterName))
  expect(sent('updateAuditStatus')).toEqual([{ id: first!.id, auditStatus: '2', selectedCategory: [] }])
  expect(() => rowOf(first!.posterName)).toThrow()
  await choose('审核状态', '审核未通过')
  await press('查询')
  await press('编辑', rowOf(first!.posterName))
  await type('海报名称', '改好的海报', dialog())
  await press('保存')
  await press('通过', rowOf('改好的海报'))
  await choose('审核状态', '审核通过')
  await press('查询')
  expect(rowOf('改好的海报').textContent).toMatch(/审核通过\s*编辑\s*删除$/)
  await press('删除', rowOf('改好的海报'))
  await pressInBox('确定')
  expect(() => rowOf('改好的海报')).toThrow()
})

test('the operator searches by category and files a poster under one', async () => {
  const { sent, records } = await openScreen(PosterList, { as: '平台运营' })
  await press('添加海报')
  await type('海报名称', '开学季', dialog())
  await press('保存')
  expect(sent('poster/save')).toEqual([{ posterName: '开学季', selectedCategory: [] }])
  expect(rowOf('开学季').textContent).toContain('未审核')

  // its category has got others below it since
  const [above] = records.collection('contentCategories').where({ categoryName: '节日海报' })
  const [poster] = records.collection('posters').where({ posterName: '开学季' })
  records.collection('posters').patch(poster!.id, { categoryId1: above!.id })
  await press('查询')
  await press('编辑', rowOf('开学季'))
  expect(dialog()!.querySelector<HTMLInputElement>('.el-cascader input')!.placeholder).toBe('节日海报')
})

test('a picture that is too large and of the wrong kind is refused for both', async () => {
  await openScreen(PosterList)
  await press('添加海报')
  const input = dialog()!.querySelector<HTMLInputElement>('input[type=file]')!
  const file = new File([new Uint8Array(3 * 1024 ** 2)], 'wave.gif', { type: 'image/gif' })
  Object.defineProperty(input, 'files', { value: [file] })
  input.dispatchEvent(new Event('change'))
  await expect.poll(toasts).toEqual(['上传图片只能是 PNG/JPG 格式!上传图片大小不能超过 2MB!'])
})
