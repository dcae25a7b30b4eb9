import { expect, test } from 'vitest'
import { refusalOf } from '@/common/uploads'
import { encodePictures } from '@test/pictures'
import { openStudio } from '@test/screen'
import { findCases } from './showcase.api'
import { chosenName, showcaseRules, showcaseUpload } from './showcaseUpload'

const megabytes = (count: number, more = 0) => new Uint8Array(count * 1024 ** 2 + more)
const identifier = /[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}/.source

test('large pictures become smaller, moving ones stay as they are, and each has a name of its own', async () => {
  encodePictures('smaller')
  const { sent, user } = openStudio()
  const upload = showcaseUpload('pictures')
  const files = [
    new File([megabytes(2)], '刚好.png', { type: 'image/png' }),
    new File([megabytes(2, 1)], '太大.png', { type: 'image/png' }),
    new File([megabytes(3)], '会动.gif', { type: 'image/gif' }),
  ]
  const stored = []
  for (const file of files) stored.push(await upload(file))
  const posted = sent<{ file: File; key: string }>('cloudStorage')
  expect(posted.map(({ file }) => file.size)).toEqual([2 * 1024 ** 2, 'smaller'.length, 3 * 1024 ** 2])
  expect(posted[0]).toMatchObject({
    key: expect.stringMatching(new RegExp(`^${user.storeId}/showcase/${identifier}-\\$\\{filename\\}$`)),
    'x:upload_type': '0',
    'x:store_id': String(user.storeId),
    'x:clerk_id': String(user.clerkId),
  })
  expect(stored.map((result) => result.ok && chosenName(result.data.url))).toEqual(['刚好.png', '太大.png', '会动.gif'])

  const film = await showcaseUpload('video')(new File(['film'], 'our.summer.mp4', { type: 'video/mp4' }))
  expect(film.ok && film.data.url).toMatch(new RegExp(`/${identifier}\\.mp4$`))
})

test('says why a file is not taken', () => {
  const icon = (bytes: number) => new File([new Uint8Array(bytes)], 'icon.png', { type: 'image/png' })
  expect(refusalOf(icon(40_959), showcaseRules('icon'))).toBeUndefined()
  expect(refusalOf(icon(40_960), showcaseRules('icon'))).toBe('图标大小需要小于40kb')
  const text = new File(['text'], 'text.txt', { type: 'text/plain' })
  expect(refusalOf(text, showcaseRules('videos'))).toBe('上传视频只能是 mp4 格式!')
  expect(refusalOf(text, showcaseRules('video'))).toBe('请上传正确的视频格式')
})

test("a folder's pictures go into one case of its name", async () => {
  encodePictures()
  const { answer } = openStudio({
    beyond: ['orderModule/getFirstList data(*)', 'orderCase/getCaseList data(list(pictureUrls))'],
  })
  const upload = showcaseUpload('folder', '小满百天')
  for (const name of ['1.jpg', '2.jpg']) {
    const result = await upload(new File([name], name, { type: 'image/jpeg' }))
    expect(result.ok && result.data.name).toBe('小满百天')
  }
  const found = await findCases({ keyword: '小满百天', pageNumber: 1, pageSize: 10 })
  expect(found.ok && found.data.list.map(({ pictureUrls }) => pictureUrls.map(chosenName))).toEqual([
    ['1.jpg', '2.jpg'],
  ])
  answer(/cloudStorage/, () => Response.json({ data: { caseName: '小满百天', cloudFileSize: '1.5' } }))
  expect(await upload(new File(['3'], '3.jpg', { type: 'image/jpeg' }))).toMatchObject({
    ok: true,
    data: { size: 1.5 },
  })
})
