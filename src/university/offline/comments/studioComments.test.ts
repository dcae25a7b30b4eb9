import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, field, press, pressInBox, rowOf, type } from '@test/page'
import { openScreen } from '@test/screen'
import StudioComments from './StudioComments.vue'

test('a comment is shown or hidden, and its writer rewarded as the last one was', async () => {
  const { sent, refuse, records, at } = await openScreen(StudioComments, { as: '平台运营' })
  expect(sent('comment/list')).toEqual([{}])
  const [hidden, other] = records.collection('studioComments').where({ status: 0 })
  await press('审核', rowOf(hidden!.comment_info))
  await press('展示', dialog()!)
  await type('奖励积分', '50', dialog()!)
  const allow = refuse('comment/update', '评论已锁定')
  await press('确定')
  expect(dialog()).toBeTruthy()
  allow()
  await press('确定')
  expect(sent('comment/update').at(-1)).toEqual({ id: hidden!.id, status: '1', safflowerNum: 50 })
  expect(cellsOf(hidden!.comment_info)).toMatchObject({ 是否展示: '展示' })

  await press('审核', rowOf(other!.comment_info))
  expect(field('奖励积分', dialog()!).value).toBe('50')
  await press('确定')
  expect(sent('comment/update').at(-1)).toEqual({ id: other!.id, status: '0', safflowerNum: 50 })

  await choose('选择课程', '店长训练营')
  await press('查询')
  expect(document.querySelectorAll('.grid-row')).toHaveLength(1)
  await press('图片视频')
  expect(at()).toMatch(/^\/commentMedia\?commentId=\d+$/)
})

test('nobody is rewarded twice since an answer got lost', async () => {
  const { sent, loseAnswer, records } = await openScreen(StudioComments, { as: '平台运营' })
  const [comment, other] = records.collection('studioComments').where({ status: 0 })
  await press('审核', rowOf(comment!.comment_info))
  await type('奖励积分', '20', dialog()!)
  loseAnswer('comment/update')
  await press('确定')
  await press('确定')
  await pressInBox('取消')
  expect(sent('comment/update')).toHaveLength(1)

  // nor after another one was looked at
  await press('取消', dialog())
  await pressInBox('确定')
  for (const { comment_info } of [other!, comment!]) {
    await press('审核', rowOf(comment_info))
    await press('确定')
  }
  await pressInBox('取消')
  expect(sent('comment/update').map(({ id }) => id)).toEqual([comment!.id, other!.id])
})
