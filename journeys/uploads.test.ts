import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Locator, Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { openClient } from './harness'

let client: Awaited<ReturnType<typeof openClient>>
let page: Page
beforeEach(async () => {
  client = await openClient({
    as: '店长',
    in: 'browser',
    dist: '.cache/pages/widgets',
    expectedErrors: /ERR_FAILED|404|inline event handler/,
  })
  page = client.page
})

type Chosen = { name: string; mimeType: string; buffer: Buffer }[] | string[]
async function choose(button: Locator, ...files: Chosen) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()])
  await chooser.setFiles(files)
}

/** The path of a file of a certain size: quicker than handing its content to the browser. */
function large(name: string, size: number, beginning = Buffer.from('film')) {
  writeFileSync(join(client.folder, name), Buffer.concat([beginning, Buffer.alloc(size - beginning.length, 'film')]))
  return join(client.folder, name)
}

/** A picture with a red square in the middle of a clear ground. */
async function picture(name: string, mimeType: string, size = 1000) {
  const content = await page.evaluate(
    ([type, side]) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: side, height: side })
      const surface = canvas.getContext('2d')!
      surface.fillStyle = 'red'
      surface.fillRect(side / 4, side / 4, side / 2, side / 2)
      return canvas.toDataURL(type).split(',')[1]!
    },
    [mimeType, size] as const,
  )
  return { name, mimeType, buffer: Buffer.from(content, 'base64') }
}

const paste = (editor: Locator, html: string) =>
  editor.evaluate((element, markup) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', markup)
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  }, html)

const form = async () =>
  JSON.parse((await page.getByTestId('form').textContent())!) as Record<string, string & string[]>

test('pictures of a remark: chosen, put in order, refused, tried again, removed', async () => {
  await page.goto(`${client.host.address}#/Uploads`)
  const field = page.getByTestId('pictures')
  const pictures = field.getByRole('button', { name: /^查看第/ })
  const add = field.getByRole('button', { name: '上传图片' })
  const jpeg = await picture('全家福.jpg', 'image/jpeg')
  await choose(add, jpeg, jpeg)
  await expect.poll(async () => (await form()).pictures).toHaveLength(2)
  const [first, second] = (await form()).pictures!
  await pictures.first().press('ArrowRight')
  expect((await form()).pictures).toEqual([second, first])

  await choose(add, { ...jpeg, mimeType: 'image/gif', name: 'a.gif' })
  await page.getByText('上传图片只能是 JPEG或PNG 格式!').waitFor()

  await choose(add, ...Array.from({ length: 8 }, () => jpeg))
  await page.getByText('图片最多上传9张').waitFor()
  expect(await pictures.count()).toBe(2)

  await page.route('**/cloudStorage', (route) => route.abort())
  await choose(add, jpeg)
  await field.getByText('请重试或删除后再保存').waitFor()
  expect((await form()).pictures).toHaveLength(2)
  await page.unroute('**/cloudStorage')
  await field.getByTitle('重试').click()
  await expect.poll(async () => (await form()).pictures).toHaveLength(3)

  await pictures.first().focus()
  await field.getByTitle('删除').first().click()
  expect((await form()).pictures![0]).toBe(first)
})

test('a clear picture made smaller gets a white ground, and is cut at twice the size of its frame', async () => {
  await page.goto(`${client.host.address}#/Uploads`)
  await choose(
    page.getByTestId('small').getByRole('button', { name: '上传图片' }),
    await picture('标志.png', 'image/png'),
  )
  await expect.poll(async () => (await form()).small).toBeTruthy()
  const look = (url: string) =>
    page.evaluate(async (address) => {
      const image = await createImageBitmap(await (await fetch(address)).blob())
      const canvas = Object.assign(document.createElement('canvas'), { width: image.width, height: image.height })
      const surface = canvas.getContext('2d')!
      surface.drawImage(image, 0, 0)
      return { size: [image.width, image.height], corner: [...surface.getImageData(0, 0, 1, 1).data] }
    }, url)
  expect(await look((await form()).small!)).toEqual({ size: [1000, 1000], corner: [255, 255, 255, 255] })

  await page.getByText('裁剪后尺寸：624 × 832 像素').waitFor()
  await page.getByRole('button', { name: '剪 裁' }).click()
  const cut = await page.getByTestId('cut').getAttribute('src')
  expect((await look(cut!)).size).toEqual([624, 832])
})

test('a video whose upload broke off goes on where it stopped', async () => {
  await page.goto(`${client.host.address}#/Uploads`)
  const video = large('第一课.mp4', 12 * 1024 ** 2)
  let sent = 0
  page.on('request', (request) => void (sent += Number(request.url().endsWith('uploadchunk'))))
  const start = async () => {
    await choose(page.getByRole('button', { name: '选择视频' }), video)
    await page.getByRole('button', { name: '开始上传' }).click()
  }
  // the second chunk waits for its turn until the window is closed
  await page.evaluate(() => {
    const { send } = XMLHttpRequest.prototype
    XMLHttpRequest.prototype.send = function (body) {
      if (!(body instanceof FormData && body.get('chunk') === '1')) send.call(this, body)
    }
  })
  await start()
  await expect
    .poll(() => client.records.collection('mediaUploads').all()[0]?.chunkSizes, { timeout: 20_000 })
    .toMatchObject({ 0: 5242880, 2: 2097152 })
  await page.reload()

  sent = 0
  await start()
  await page.getByText('上传成功').waitFor()
  expect(sent).toBe(1)
  expect(await page.getByTestId('events').textContent()).toContain('stored')
})

test('formatted text stays as it was stored until it is changed, and takes nothing harmful in', async () => {
  await page.goto(`${client.host.address}#/Editors`)
  const text = page.getByTestId('light').locator('[contenteditable=true]')
  await text.getByText('套系说明').click()
  expect(await page.getByTestId('state').textContent()).toBe('未改动')
  await page.keyboard.press('End')
  await page.keyboard.type('（新）')
  expect(await page.getByTestId('state').textContent()).toBe('已改动')

  await paste(
    text,
    '<i style="color: blue">贴入</i><img src="x" onerror="window.harmed = true"><iframe src="/#/home"></iframe><script>harmed = true</script>',
  )
  const shown = page.locator('.safe-html')
  expect(await shown.getByText('贴入').getAttribute('style')).toBe('color: blue')
  expect(await text.innerHTML()).not.toMatch(/onerror|iframe|script/)
  expect(await page.evaluate(() => 'harmed' in window)).toBe(false)

  const full = page.getByTestId('full')
  await full.locator('[contenteditable=true]').click()
  await paste(full.locator('[contenteditable=true]'), '<img src="x.jpg" width="500" style="height: 20px">')
  expect(await page.getByTestId('full-text').textContent()).toContain('<img src="x.jpg">')
})

test('formatted text stays in its box, and pasted pictures are uploaded within the limit', async () => {
  await page.goto(`${client.host.address}#/Editors`)
  const text = page.getByTestId('light').locator('[contenteditable=true]')
  const shown = page.locator('.safe-html')
  await text.click()
  const embedded = (bytes: Buffer) => `<img src="data:image/png;base64,${bytes.toString('base64')}">`
  await paste(text, embedded((await picture('a.png', 'image/png', 40)).buffer) + embedded(Buffer.alloc(6 * 1024 ** 2)))
  expect(await shown.innerHTML()).not.toContain('data:')
  await page.getByText('图片大小不能超过 5MB!').waitFor()
  await shown.locator('img[src*="/uploadFile/stored/"]').waitFor()
  expect([await shown.locator('img').count(), await text.locator('img').count()]).toEqual([1, 1])
  await page.getByTestId('light').getByRole('button', { name: '撤销' }).click()
  await expect.poll(() => shown.locator('img').count()).toBe(0)

  await paste(text, '<div class="cover" style="position: fixed; inset: 0; z-index: 99999; background: red">盖住</div>')
  await shown.locator('.cover').waitFor()
  await page.getByTestId('state').click() // nothing lies over it
})

test('a picture over 5 MB is refused by the editor, one of exactly 5 MB is taken', async () => {
  await page.goto(`${client.host.address}#/Editors`)
  const light = page.getByTestId('light')
  const { buffer } = await picture('a.jpg', 'image/jpeg', 40)
  const insert = async (size: number) => {
    await light.locator('[contenteditable=true]').click()
    await light.getByRole('button', { name: '图片' }).click()
    await page.locator('.jodit-popup input[type=file]').setInputFiles(large('a.jpg', size, buffer))
  }
  await insert(5 * 1024 ** 2 + 1)
  await page.getByText('图片大小不能超过 5MB!').waitFor()
  expect(await light.locator('img').count()).toBe(0)
  await page.keyboard.press('Escape')
  await insert(5 * 1024 ** 2)
  await light.locator('img[src*="/uploadFile/stored/"]').waitFor()
})
