import { expect, test } from 'vitest'
import { cellsOf, chooseFiles, dialog, formErrors, press, pressInBox, rowOf, type } from '@test/page'
import { encodePictures } from '@test/pictures'
import { openScreen } from '@test/screen'
import StudioVideos from './StudioVideos.vue'

test('a film proposes its name, and comes with a cover and its small copy', async () => {
  encodePictures()
  const { sent, refuse } = await openScreen(StudioVideos)
  await press('添加视频')
  await press('保存')
  await expect.poll(formErrors).toEqual(['请上传视频', '请输入视频名称', '请上传封面图'])
  await chooseFiles('上传视频', new File(['film'], 'summer.party.mp4', { type: 'video/mp4' }))
  await chooseFiles('封面图片', new File(['cover'], 'cover.jpg', { type: 'image/jpeg' }))
  const allow = refuse('video/save', '视频库已满')
  await press('保存')
  await pressInBox('确定')
  allow()
  await press('保存')
  expect(sent('video/save').at(-1)).toMatchObject({
    videoName: 'summer.party',
    mimeType: 'mp4',
    fileSize: 4,
    thumbnailUrl: expect.stringContaining('/stored/'),
  })
  expect(cellsOf('summer.party')).toMatchObject({ 状态: '未发布' })
})

test('publishes, takes down and deletes', async () => {
  await openScreen(StudioVideos)
  await press('发布', rowOf('新主题预告'))
  expect(cellsOf('新主题预告')).toMatchObject({ 状态: '已发布' })
  await press('下架', rowOf('新主题预告'))
  expect(cellsOf('新主题预告')).toMatchObject({ 状态: '已下架' })
  await type('请输入视频名称', '预告')
  await press('查询')
  await press('删除', rowOf('新主题预告'))
  await pressInBox('确定')
  expect(() => rowOf('新主题预告')).toThrow()
})

test('an edit keeps what a colleague has changed since it was opened', async () => {
  const { records } = await openScreen(StudioVideos)
  const video = () => records.collection('studioVideos').where({ storeId: 1 }).at(-1)!
  const { id, videoName } = video()
  await press('编辑', rowOf(videoName))
  records.collection('studioVideos').patch(id, { sources: '同事拍摄' })
  await type('视频名称：', '新的名称', dialog())
  await press('保存')
  expect(video()).toMatchObject({ videoName: '新的名称', sources: '同事拍摄' })
})
