import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toasts } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import { directUpload, loadUploadPolicy, postToStorage } from './cloud'
import { pictureRules, refusalOf } from './fileRules'
import { editorReply, uploadTo, uploadToMarketing } from './upload'

let studio: Studio
beforeEach(() => void (studio = openStudio()))

afterEach(() => {
  vi.useRealTimers()
})

const picture = new File(['bytes'], '全家福.合影.jpg', { type: 'image/jpeg' })
const upload = directUpload('t_sorvane_remarks', 'img_url')

test('a file goes straight to the cloud storage and is served from there', async () => {
  const result = await upload(picture)
  expect(result).toMatchObject({ ok: true, data: { url: expect.stringMatching(/t_sorvane_remarks\/\w{10}\.jpg$/) } })
  const stored = await studio.app.request((result as { data: { url: string } }).data.url)
  expect(await stored.text()).toBe('bytes')
  expect(stored.headers.get('content-type')).toBe('image/jpeg')
  expect(studio.requests.map(({ headers }) => headers.has('erptoken'))).toEqual([true, false]) // the storage isn't ours
})

test('the storage refuses what its policy does not cover, and the user hears of it', async () => {
  const policy = await loadUploadPolicy('t_sorvane_remarks', 'img_url')
  if (!policy.ok) throw new Error(policy.msg)
  const { host, fields } = policy.data
  const key = `${fields.dir}a.jpg`
  const wider = btoa(JSON.stringify({ expiration: '2099-01-01T00:00:00Z', conditions: [] }))
  const refused = { ok: false, msg: expect.stringContaining('403') }
  expect(await postToStorage(host, { ...fields, key: 'elsewhere/a.jpg' }, picture)).toMatchObject(refused)
  expect(await postToStorage(host, { ...fields, key, policy: wider }, picture)).toMatchObject(refused)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 60 * 60 * 1000 })
  expect(await postToStorage(host, { ...fields, key }, picture)).toMatchObject(refused)
  expect(toasts().at(-1)).toContain('403')
})

test('nothing but a stored address counts as a success', async () => {
  const answers = [
    new Response('<Error><Code>CallbackFailed</Code></Error>', { status: 203 }),
    Response.json({ code: 1, msg: 'ok', data: null }),
    Response.json({ code: 0, msg: '空间已满' }),
  ]
  for (const reply of answers) {
    studio.answer(/cloudStorage/, () => reply)
    expect(await upload(picture)).toMatchObject({ ok: false, msg: expect.stringMatching(/上传失败|空间已满|无法识别/) })
  }
  studio.requests.length = 0
  studio.refuse(/./, '没有权限')
  expect(await upload(picture)).toMatchObject({ ok: false, msg: '没有权限' })
  expect(studio.requests).toHaveLength(1) // without a policy nothing is posted
  expect(await upload(picture, { signal: AbortSignal.abort() })).toMatchObject({ ok: false })
})

test('upload paths name the file as their service reads it and answer in its way', async () => {
  const fields: string[] = []
  const uploads = [uploadTo('sorvane/file/img/2'), uploadTo('sorvane/file/uploadImgs/1'), uploadToMarketing('upload')]
  for (const send of uploads) {
    expect(await send(picture)).toMatchObject({
      ok: true,
      data: { url: expect.stringContaining('/uploadFile/stored/') },
    })
    fields.push(Object.keys(studio.requests.at(-1)!.data).join())
  }
  expect(fields).toEqual(['upfile', 'file', 'file'])
})

test('pictures of another type or of the full limit are refused in the words of the screen', () => {
  const rules = { ...pictureRules, what: '头像图片', maxMb: 3 }
  const sized = (size: number) => ({ type: 'image/png', size }) as File
  expect(refusalOf(new File(['bytes'], 'a.gif', { type: 'image/gif' }), rules)).toBe(
    '上传头像图片只能是 JPEG或PNG 格式!',
  )
  expect(refusalOf(sized(3 * 1024 ** 2), rules)).toBe('上传头像图片大小不能超过 3MB!')
  expect(refusalOf(sized(3 * 1024 ** 2 - 1), rules)).toBeUndefined()
  const film = new File(['bytes'], 'A.AVI', { type: 'video/x-msvideo' }) // as some systems name it
  expect(refusalOf(film, { ...rules, types: ['.avi'] })).toBeUndefined()
  expect(refusalOf(new File([], 'a.png', { type: 'image/png' }), rules)).toBe('a.png 是空文件，不能上传')
})

test('the storage answers with an address, whatever else its service says', async () => {
  for (const code of [undefined, 200, 0, 500]) {
    const reply = { code, msg: 'ok', data: { url: '/a.jpg' } }
    studio.answer(/cloudStorage/, () => Response.json(reply))
    expect(await upload(picture)).toMatchObject({ ok: true, data: { url: '/a.jpg' } })
  }
  studio.answer(/cloudStorage/, () => Response.json({ code: 500, msg: '空间已满', data: null }))
  expect(await upload(picture)).toMatchObject({ ok: false, msg: '空间已满' })
})

test('an upload ends when its reply can’t be read', async () => {
  const asText = uploadTo('sorvane/file/img/10', { envelope: (body) => JSON.parse(String(body)) })
  studio.answer(/./, () => new Response('<html>'))
  expect(await asText(picture)).toMatchObject({ ok: false, why: 'failed', msg: expect.stringContaining('无法识别') })
})

const forTexts = uploadTo('sorvane/file/img/100', { envelope: editorReply })
const toMarketing = uploadToMarketing('upload')
test.each([
  ['a picture for a text', forTexts, { code: 1, data: '/a.jpg' }, '/a.jpg'],
  ['a picture for a text', forTexts, { code: 200, data: ['/a.jpg', '/b.jpg'] }, '/a.jpg'],
  ['a picture for a text', forTexts, { errno: 0, data: [{ url: '/a.jpg' }] }, '/a.jpg'],
  ['a picture for a text', forTexts, { uploaded: 1, fileName: 'a.jpg', url: '/a.jpg' }, '/a.jpg'],
  ['a picture for a text', forTexts, { code: 0, msg: '空间已满' }, '空间已满'],
  ['a picture for a text', forTexts, { uploaded: 0, error: { message: '空间已满' } }, '空间已满'],
  ['a cover', toMarketing, { ossPath: '/a.jpg', width: 600, height: 800 }, '/a.jpg'],
  ['a film', toMarketing, { code: 0, data: '/a.mp4' }, '/a.mp4'],
  ['a cover', toMarketing, { code: 500, msg: '空间已满' }, '空间已满'],
  ['a cut picture', toMarketing, { code: 401, msg: '请重新登录', data: 'invalid token' }, '请重新登录'],
])('%s is stored where its reply says', async (_what, send, reply, outcome) => {
  studio.answer(/./, () => Response.json(reply))
  const result = await send(picture, { quiet: true })
  expect(result.ok ? result.data.url : result.msg).toBe(outcome)
})
