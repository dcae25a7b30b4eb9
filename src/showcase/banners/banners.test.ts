import { expect, test } from 'vitest'
import {
  cellsOf,
  chooseFiles,
  click,
  dialog,
  formErrors,
  press,
  pressInBox,
  rowOf,
  settled,
  toasts,
  type,
} from '@test/page'
import { openScreen } from '@test/screen'
import Banners from './Banners.vue'
import TrainingBanners from './TrainingBanners.vue'

const fields = () =>
  [...dialog()!.querySelectorAll('.el-form-item__label')].map(({ textContent }) => textContent).slice(0, 2)
const film = '影棚里的一天'

test('a store has one film: its field is offered to that banner, and once it is gone', async () => {
  const { sent } = await openScreen(Banners)
  await press('添加轮播图')
  expect(fields()).toEqual(['图片', '轮播图类型'])
  await press('保存')
  await expect.poll(formErrors).toEqual(['请选择视频或图片', '请输入轮播图名称'])
  await press('取消')
  await press('编辑', rowOf(film))
  expect(fields()).toEqual(['视频', '轮播图类型'])
  await press('取消')

  await press('删除', rowOf(film))
  await pressInBox('取消')
  expect(toasts().at(-1)).toBe('已取消删除')
  await press('删除', rowOf(film))
  await pressInBox('确定') // asked once
  await press('添加轮播图')
  expect(fields()).toEqual(['视频', '图片'])
  await chooseFiles('图片', new File([new Uint8Array(5 * 1024 ** 2)], 'a.gif', { type: 'image/gif' }))
  expect(toasts().at(-1)).toBe('上传头像图片只能是 JPEG或PNG 格式!上传头像图片大小不能超过 5M!')
  await chooseFiles('视频', new File(['film'], 'new.mp4', { type: 'video/mp4' }))
  expect(fields()).toEqual(['视频', '轮播图类型'])
  await type('名称', '新影片', dialog())
  await press('保存')
  const sentFilm = sent('banner/createPicture')[0]!
  expect(sentFilm).toMatchObject({ url: expect.stringContaining('.mp4'), type: 1, status: 1 })
  expect(sentFilm.imgUrl).toBeTruthy()
  expect(sentFilm).not.toHaveProperty('isFilm')
})

test('banners are moved; a refusal says why, and a film plays', async () => {
  const { refuse } = await openScreen(Banners)
  const order = () => [...document.querySelectorAll('.grid-row')].map((row) => row.textContent)
  await press('下移秋日亲子季')
  expect(toasts().at(-1)).toBe('修改顺序成功')
  expect(order()[1]).toContain('秋日亲子季')
  refuse(/updateSort/, '顺序已被修改')
  await press('上移秋日亲子季')
  expect(toasts().at(-1)).toBe('顺序已被修改')
  await type('名称', '会员')
  await press('查询')
  const up = document.querySelector<HTMLButtonElement>('[aria-label=上移会员商城]')!
  expect([up.disabled, up.parentElement!.title]).toEqual([true, '重置查询条件后可调整顺序'])
  await press('重置')

  expect(cellsOf('会员商城')).toMatchObject({ 轮播图类型: '商城轮播图' })
  await press(`播放${film}`)
  const layer = document.querySelector('.film-layer')
  expect(layer?.querySelector('video')).toBeTruthy()
  await click(layer)
  expect(document.querySelector('.film-layer')).toBeNull()
  await press(`播放${film}`)
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  await settled()
  expect(document.querySelector('.film-layer')).toBeNull()
})

test('the training area’s banners are pictures', async () => {
  const { sent } = await openScreen(TrainingBanners, { as: '平台运营' })
  await press('添加轮播图')
  await chooseFiles('图片', new File(['a'], 'a.png', { type: 'image/png' }))
  await type('名称', '开学季', dialog())
  await press('保存')
  expect(cellsOf('开学季')).toBeTruthy()
  expect(sent('university/banner/list').at(-1)).toEqual({ bannerName: '轮播图', status: '1' })
})
