import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  chooseFiles,
  dialog,
  flip,
  formErrors,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { usePlainEditor } from '@test/plainEditor'
import { openScreen } from '@test/screen'
import AppVersions from './AppVersions.vue'
import { loadNotes } from './releaseNotes.api'
import ReleaseNotes from './ReleaseNotes.vue'

usePlainEditor()
const as = '平台运营'

test('a note is written with its film, and stores read it until it is switched off', async () => {
  const { sent, refuse, close, signIn, records } = await openScreen(ReleaseNotes, { as })
  await press('添加版本信息')
  await press('保存')
  await expect.poll(formErrors).toEqual(['请选择产品类型', '请输入版本号', '请输入版本主题', '请添加版本内容'])
  await choose('产品类型', '影楼管理', dialog())
  await type('版本号', '3.1.0', dialog())
  await type('版本主题', '更快的列表', dialog())
  await type('正文', '<p><img src="a.png"></p>', dialog())
  await press('保存')
  await expect.poll(formErrors).toEqual(['请添加版本内容'])
  await type('正文', '<p>列表打开更快</p>', dialog())
  await chooseFiles('视频', new File(['film'], '演示.mp4'))
  await press('保存')
  expect(toasts().at(-1)).toBe('请先完成视频上传，或移除未完成的视频')
  await press('开始上传')
  await expect.poll(() => dialog()!.textContent).toContain('100%')

  const allow = refuse('version/save', '版本号已存在')
  await press('保存')
  expect(toasts()).toContain('版本号已存在')
  allow()
  await press('保存')
  const [film] = records.collection('media').where({ name: '演示' })
  expect(sent('version/save').at(-1)).toMatchObject({ videos: JSON.stringify([{ imgUrl: '', videoId: film!.id }]) })
  expect(cellsOf('更快的列表')).toMatchObject({ 对应产品: '影楼管理', 版本号: '3.1.0' })
  close()

  const readAsStore = async () => {
    signIn('店长')
    return JSON.stringify(await loadNotes({ versionTitle: '', pageNumber: 1, pageSize: 50 }))
  }
  expect(await readAsStore()).toContain('更快的列表')
  signIn(as)
  await openScreen(ReleaseNotes)
  await flip(rowOf('更快的列表'))
  expect(await readAsStore()).not.toContain('更快的列表')
})

test('an edit shows the films of the note and saves it without the removed one', async () => {
  const { records } = await openScreen(ReleaseNotes, { as })
  await press('编辑', rowOf('首页焕新'))
  expect(dialog()!.textContent).toMatch(/两分钟看懂新首页100%.*怎样整理快捷方式100%/)
  dialog()!.querySelector<HTMLElement>('.films-field li button')!.click()
  await press('保存')
  const [note] = records.collection('versionNotes').where({ versionNum: '2.9.4' })
  expect(JSON.parse(note!.videos)).toHaveLength(1)
  await press('删除', rowOf('首页焕新'))
  await pressInBox('确定')
  expect(() => rowOf('首页焕新')).toThrow()
})

test('an edit keeps films that the service can’t name yet, and a product whose id it tells as text', async () => {
  const { sent, answer, records } = await openScreen(ReleaseNotes, { as })
  const [note] = records.collection('versionNotes').where({ versionNum: '2.9.4' })
  const videos = '[{"imgUrl":"","videoId":901},{"imgUrl":"","videoId":902}]'
  const videoList = [{ videoId: 902, name: '新首页' }]
  answer('getVersionById', { code: 1, data: { ...note, productType: String(note!.productType), videos, videoList } })
  await press('编辑', rowOf('首页焕新'))
  expect(dialog()!.textContent).toMatch(/产品类型影楼管理.*暂时无法播放的视频100%.*新首页100%/)
  await type('版本号', '2.9.5', dialog())
  await press('保存')
  expect(sent('version/save')).toMatchObject([{ versionNum: '2.9.5', videos }])
})

test('releases of the app are registered, changed and deleted', async () => {
  const { records, sent } = await openScreen(AppVersions, { as })
  await press('添加版本')
  expect(dialog()!.textContent).toContain('添加产品')
  const save = press('保存')
  await pressInBox('取消')
  await save
  expect(sent('studio/version/save')).toEqual([])
  await type('版本号', '5.0.0', dialog())
  await type('资源地址', 'https://a.example/4', dialog())
  await choose('选择设备', '安卓', dialog())
  await press('保存')
  expect(cellsOf('5.0.0')).toMatchObject({ 设备: '安卓', 状态: '已发布' })
  const { id } = records.collection('appVersions').where({ versionNmber: '5.0.0' })[0]!
  records.collection('appVersions').patch(id, { type: '7', status: '7', content: '<p>新</p>' })
  await press('编辑', rowOf('5.0.0'))
  await type('资源地址', 'https://a.example/5', dialog())
  await press('保存')
  expect(cellsOf('5.0.0')).toMatchObject({ 资源地址: 'https://a.example/5', 设备: '', 状态: '' })
  expect(records.collection('appVersions').find(id)).toMatchObject({ content: '<p>新</p>' })
  await press('删除', rowOf('5.0.0'))
  await pressInBox('取消')
  expect(toasts().at(-1)).toBe('已取消删除')
  await press('删除', rowOf('5.0.0'))
  await pressInBox('确定')
  expect(() => rowOf('5.0.0')).toThrow()
})
