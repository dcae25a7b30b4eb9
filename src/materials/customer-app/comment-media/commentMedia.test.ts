import { expect, test } from 'vitest'
import { dialog, press, settled } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import CommentMedia from './CommentMedia.vue'

const at = '/commentMedia'

test('pictures and the film of a comment are shown or hidden, also when the screen opens without naming it', async () => {
  const { records, sent, refuse } = openStudio({ as: '平台运营' })
  const comments = records.collection('studioComments')
  const { id, pictures, video } = comments.all().find((comment) => comment.pictures.length && comment.video)!
  const commentId = String(id)

  const named = await openScreen(CommentMedia, { route: `${at}?commentId=${id}` })
  const buttons = () => [...document.querySelectorAll<HTMLElement>('.grid-row button')].filter(isReview)
  const isReview = ({ textContent }: Element) => textContent === '审核'
  buttons()[0]!.click()
  await settled()
  await press('不展示', dialog()!)
  const allow = refuse('comment/url/save', '评论已锁定')
  await press('确定')
  expect(dialog()).toBeTruthy()
  allow()
  await press('确定')
  expect(sent('comment/url/save').at(-1)).toEqual({
    id: pictures[0]!.id,
    url: pictures[0]!.url,
    status: '1',
    commentId,
  })
  expect(document.querySelector('.grid-row')!.textContent).toContain('不展示')
  named.close()

  await openScreen(CommentMedia, { route: at })
  buttons().at(-1)!.click()
  await settled()
  await press('展示', dialog()!)
  await press('确定')
  expect(sent('comment/fileUrl/save')).toEqual([
    { id: video!.id, videoUrl: video!.videoUrl, url: '/studio', status: '0', commentId },
  ])
  expect(comments.find(id)!.video!.status).toBe(0)
})
