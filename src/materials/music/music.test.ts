import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  flip,
  formErrors,
  press,
  pressInBox,
  rowOf,
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import MusicLibrary from './MusicLibrary.vue'
import MusicSet from './MusicSet.vue'

test('a store uploads music, shows and hides it, and files it elsewhere', async () => {
  const { records, refuse } = await openScreen(MusicSet)
  await press('添加音乐')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请选择音乐类型', '请输入音乐名称', '请点击上传MP3格式音乐'])
  await choose('音乐分类', '欢快', dialog())
  await type('音乐名称', '蹦蹦跳跳', dialog())
  await chooseFiles('上传音乐', new File(['wave'], '蹦.wav', { type: 'audio/wav' }))
  expect(toasts().at(-1)).toBe('请上传MP3格式')
  const allow = refuse('generator/store/upload', '文件过大')
  await chooseFiles('上传音乐', new File(['song'], '蹦.mp3', { type: 'audio/mpeg' }))
  expect(dialog()!.textContent).toContain('上传失败')
  allow()
  await press('重试', dialog())
  await press('确定')
  const stored = () => records.collection('music').where({ storeId: 1 }).at(-1)
  expect(stored()).toMatchObject({ bgmName: '蹦蹦跳跳', status: 1, bgmUrl: expect.stringMatching(/\/stored\/.*mp3$/) })
  expect(cellsOf('蹦蹦跳跳')).toMatchObject({ 音乐类型: '欢快' })

  await flip(rowOf('蹦蹦跳跳'))
  await press('编辑', rowOf('蹦蹦跳跳'))
  await choose('音乐分类', '温馨', dialog())
  await press('确定')
  expect(stored()).toMatchObject({ status: 0, bgmUrl: expect.stringContaining('/stored/') })
  expect(cellsOf('蹦蹦跳跳')).toMatchObject({ 音乐类型: '温馨' })
  await press('删除', rowOf('蹦蹦跳跳'))
  await pressInBox('确定')
  expect(() => rowOf('蹦蹦跳跳')).toThrow()
})

test('a form that was closed in the middle of an upload holds up no other', async () => {
  const { hold, sent } = await openScreen(MusicSet)
  await press('添加音乐')
  const release = hold('generator/store/upload')
  await chooseFiles('上传音乐', new File(['song'], '蹦.mp3', { type: 'audio/mpeg' }))
  await press('取消', dialog())
  await pressInBox('确定') // the song is given up
  await press('编辑', rowOf('生日快乐'))
  await press('确定', dialog())
  expect(sent(/createBgm/)).toMatchObject([{ bgmName: '生日快乐' }])
  await release()
})

test('the library lends its music once, and ticked music goes to other stores', async () => {
  openStudio({ beyond: ['bgm/shareBgm data(*)'] })
  const { records, close, sent } = await openScreen(MusicLibrary)
  expect(cellsOf('毛线团').操作).toBe('已使用')
  await press('立即使用', rowOf('初雪'))
  expect(cellsOf('初雪').操作).toBe('已使用')
  close()

  await openScreen(MusicSet)
  expect(cellsOf('初雪')).toMatchObject({ 音乐类型: '浪漫', 音乐来源: '音乐库添加' })
  await tick('初雪')
  await press('音乐共享')
  await choose('共享门店', '婚纱', dialog())
  await press('确定', dialog())
  expect(sent('shareBgm')).toMatchObject([{ storeTypes: [1] }])
  expect(records.collection('music').where({ storeId: 2 })).toMatchObject([{ bgmName: '初雪' }])
})

test('a category goes at once, but after a question where music is filed under it', async () => {
  const { accept, sent } = await openScreen(MusicSet)
  accept('bgm/deleteData')
  await press('添加音乐')
  await click(field('音乐分类', dialog()))
  await press('删除欢快')
  expect(document.querySelector('.el-message-box')!.textContent).toMatch(/该类型下还有 \d 首音乐/)
  await pressInBox('取消')
  expect(sent('bgm/deleteData')).toEqual([])
})
