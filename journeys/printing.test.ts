import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { demoPrinters } from '../peers/print-service/records'
import { openClient } from './harness'
import { userOf } from './user'

async function openPrinting(by: 'service' | 'browser') {
  const client = await openClient({
    as: '店长',
    in: by === 'service' ? 'window' : 'browser',
    dist: '.cache/pages/widgets',
    route: '#/Printing',
    expectedErrors: /404.*(printService|gone)/,
  })
  const { collection } = client.records
  const printers = { printerA4: demoPrinters.a4, printerTriplicate: demoPrinters.voucher }
  const settings = { ...collection('storeSettings').find(2)!, ...printers, printerType: Number(by === 'service') }
  collection('storeSettings').remove(1)
  collection('storeSettings').insert({ ...settings, id: 1, storeId: 1 })
  const jobs = () => collection('printJobs').all()
  const user = await userOf(client.page)
  return {
    ...client,
    ...user,
    jobs,
    changeService: (change: object) => collection('printService').patch(1, change),
    /** Presses a button and gives the calls of the job that it sends. */
    async printed(button: string) {
      const count = jobs().length
      await user.press(button)
      await expect.poll(() => jobs().length, { timeout: 20_000 }).toBe(count + 1)
      await client.page.locator('.el-button.is-loading').waitFor({ state: 'detached' })
      return jobs().at(-1)!.calls
    },
    /** The pages of the newest job, as the stand-in draws them. */
    async sheets() {
      const prints = await client.context.newPage()
      await prints.goto(`${client.host.address}kestrow_open_platform/demo/prints`)
      const pages = await prints.locator('section').first().locator('.page').count()
      await prints.close()
      return pages
    },
  }
}

test('a voucher goes to the printer of three-part forms, in the size that the workstation has set', async () => {
  const { page, press, type, sees, printed, sheets, records, dialog } = await openPrinting('service')
  await type('流水', '1,2')
  await press('收款凭证')
  await dialog('打印凭证').getByText('合计人民币(大写)：壹仟贰佰捌拾元整').waitFor()
  expect(await printed('确认打印')).toEqual([
    ['PRINT_INITA', 0, 0, '217mm', '97mm', '凭证打印'],
    ['SET_PRINT_PAGESIZE', 1, '217mm', '97mm', 'CreateCustomPage'],
    [
      'ADD_PRINT_HTM',
      '6mm',
      '6mm',
      '205mm',
      'BottomMargin:5mm',
      expect.stringMatching(/^<style>[^]+订单尾款.+&nbsp;<\/td>/),
    ],
    ['SET_PRINT_STYLEA', 0, 'Offset2Top', '-5mm'],
    ['SET_PRINT_MODE', 'FULL_WIDTH_FOR_OVERFLOW', true],
    ['SET_PRINT_MODE', 'FULL_HEIGHT_FOR_OVERFLOW', true],
    ['SET_PRINTER_INDEX', demoPrinters.voucher],
    ['SET_PRINT_COPIES', 1],
  ])
  await sees('已添加到打印机队列')
  expect(await sheets()).toBe(1)
  await press('关闭')

  // that of a recharge is printed unseen
  expect(await page.evaluate(() => localStorage.getItem('SLSize'))).toBe('{"w":2170,"h":970}')
  await page.evaluate(() => localStorage.setItem('SLSize', '{"w":2410,"h":930}'))
  await type('流水', String(records.collection('flows').where({ storeId: 1, status: 4 })[0]!.id))
  const [start, , item] = await printed('充值凭证')
  expect([start![3], start![4], item![3]]).toEqual(['241mm', '93mm', '229mm'])
  expect(item![5]).toMatch(/会员卡号：.+会员充值/)
  expect(await sheets()).toBe(1)
})

test('no service, a renamed printer, no paper: each is told, and the voucher is printed in the end', async () => {
  const { page, press, choose, sees, dialog, jobs, printed, changeService } = await openPrinting('service')
  await press('收款凭证')
  changeService({ isInstalled: false })
  await press('确认打印')
  await dialog('下载安装打印控件').getByRole('button', { name: '关闭此对话框' }).click()
  await sees('已取消下载')

  // With a printer of its own, a workstation doesn't fall back on the store's.
  const renamed = `${demoPrinters.voucher} (副本)`
  const printers = (hasPaper: boolean) => [demoPrinters.voucher, renamed].map((name) => ({ name, hasPaper }))
  changeService({ isInstalled: true, printers: printers(false) })
  await page.evaluate(() => localStorage.setItem('localPrinterA4', '别的打印机'))
  await press('确认打印')
  await sees('请重新设置本地打印机')
  await press('确定', dialog('设置本地打印机'))
  await sees('请设置三联单打印机')
  await choose('本地三联单打印机', renamed)
  expect(jobs()).toEqual([])
  await printed('确定')
  await sees('打印失败')

  changeService({ printers: printers(true) })
  await printed('确认打印')
  await sees('已添加到打印机队列')
  expect(jobs().map(({ printer, isPrinted }) => [printer, isPrinted])).toEqual([
    [renamed, false],
    [renamed, true],
  ])

  changeService({ printers: [{ name: `${renamed} `, hasPaper: true }] })
  await press('确认打印')
  await sees('请重新设置本地打印机')
  await press('取消', dialog('设置本地打印机'))
  expect(jobs()).toHaveLength(2)
})

test('A4: a signed sheet is placed item by item, cards page by page, a plain table in one piece', async () => {
  const { page, press, type, printed, sheets } = await openPrinting('service')
  await page.getByText('王晓雯').click()
  await type('客户姓名', '王<b>改')
  const signed = await printed('打印')
  expect(signed.slice(0, 4)).toEqual([
    ['PRINT_INITA', '', '', '', '', 'A4打印'],
    ['SET_PRINT_PAGESIZE', 1, 0, 0, 'A4'],
    ['SET_PRINT_MODE', 'POS_BASEON_PAPER', true],
    ['ADD_PRINT_TEXT', '9mm', '5mm', 'RightMargin:5mm', expect.stringMatching(/px$/), '晨光儿童摄影样张'],
  ])
  const across = (text: string) => signed.find((call) => call.at(-1) === text)?.slice(2, 4)
  expect(['王<b>改', '收 款', '2026-05-01 10:00', '1-7'].map(across)).toEqual([
    ['35mm', '70mm'],
    ['105mm', '30mm'],
    ['135mm', '70mm'],
    ['177mm', '28mm'],
  ])
  const [seal, signature] = signed.filter(([name]) => name === 'ADD_PRINT_IMAGE')
  expect(signature!.slice(3, 5), 'as it lies, before the service turns it').toEqual(['28px', '72px'])
  expect(seal!.slice(1)).toEqual(['-35mm', '83mm', '150px', '150px', expect.stringContaining('src="http://127.0.0.1')])
  expect(JSON.stringify(signed)).toContain('取件时请带上本单')
  expect(JSON.stringify(signed)).not.toMatch(/请手动输入|保存注意事项|textarea/)
  expect(await sheets()).toBe(1)

  await type('行数', '26')
  const long = await printed('打印')
  expect(await sheets()).toBe(2)
  // both lines of pictures, 32 mm each, have moved to the second page, and the text after them with them
  expect(Number.parseFloat(String(long.find((call) => call.at(-1) === '调修要求:')![1]))).toBeGreaterThan(68)

  await press('只有表格')
  await type('行数', '50')
  expect((await printed('打印'))[3]!.slice(0, 5)).toEqual(['ADD_PRINT_HTM', '9mm', '5mm', '200mm', 'BottomMargin:8mm'])
  expect(await sheets()).toBe(2)

  await press('工作单')
  await type('行数', '16')
  const cards = (await printed('打印')).slice(3, -2)
  expect(cards.map((call) => call.slice(0, 2).join())).toEqual(['ADD_PRINT_HTM,12mm', 'NEWPAGE', 'ADD_PRINT_HTM,12mm'])
  expect(await sheets()).toBe(2)
})

test('a row that would reach into the bottom margin begins the next page', async () => {
  const { type, printed } = await openPrinting('service')
  await type('行数', '40')
  const calls = await printed('打印')
  const firstPage = calls.slice(
    0,
    calls.findIndex(([name]) => name === 'NEWPAGE'),
  )
  const ends = firstPage.filter(([name]) => name === 'ADD_PRINT_LINE').map((line) => Number.parseFloat(String(line[3])))
  expect(Math.max(...ends)).toBeGreaterThan(283)
  expect(Math.max(...ends)).toBeLessThanOrEqual(291)
  // the table is closed below, and opened again above the row
  expect([firstPage.at(-1)!.slice(2, 5), calls[firstPage.length + 1]!.slice(1, 5)]).toEqual([
    ['5mm', `${Math.max(...ends)}mm`, '205mm'],
    ['6mm', '5mm', '6mm', '205mm'],
  ])
})

/** How the pages lie that the browser makes of the print with this text. */
async function browserPages(page: Page, text: string) {
  const paper = await page.context().newPage()
  await paper.goto(new URL('settings.json', page.url()).href)
  await paper.setContent((await page.locator(`iframe[srcdoc*="${text}"]`).getAttribute('srcdoc'))!)
  const pdf = await paper.pdf({ format: 'A4', preferCSSPageSize: true })
  await paper.close()
  return [...pdf.toString('latin1').matchAll(/MediaBox \[0 0 ([\d.]+) ([\d.]+)\]/g)].map(([, width, height]) =>
    Number(width) > Number(height) ? 'landscape' : 'portrait',
  )
}

test('the browser prints from a hidden frame, and what was typed stays', async () => {
  const { page, press, type, field, jobs } = await openPrinting('browser')
  await type('注意事项', '写到一半')
  await press('打印')
  expect(await browserPages(page, '写到一半')).toEqual(['portrait'])
  await press('收款凭证')
  await press('确认打印')
  expect(await browserPages(page, '合计人民币')).toEqual(['landscape'])
  await press('关闭')
  await press('财务报表')
  expect(await browserPages(page, '对应门市')).toEqual(['landscape'])
  expect([await field('注意事项').inputValue(), jobs()]).toEqual(['写到一半', []])
})

test('a picture holds the seal that lies at another address, or says that it does not', async () => {
  // like cloud storage, it gives its permission only to those who ask for it
  const storage = createServer(({ url, headers: { origin } }, response) => {
    const permission = origin ? { 'access-control-allow-origin': origin } : {}
    response
      .writeHead(url === '/gone' ? 404 : 200, {
        'content-type': 'image/svg+xml',
        'cache-control': 'max-age=999',
        ...permission,
      })
      .end(
        url === '/gone'
          ? ''
          : '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M0 0h9v9h-9" fill="#f0f"/></svg>',
      )
  })
  await new Promise<void>((resolve) => storage.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void storage.close())
  const address = `http://127.0.0.1:${(storage.address() as AddressInfo).port}`

  const { page, press, type, sees } = await openPrinting('browser')
  await type('印章', `${address}/seal`)
  await page.locator('.print-seal img').evaluate((seal: HTMLImageElement) => seal.decode())
  const [download] = await Promise.all([page.waitForEvent('download'), press('存为图片')])
  expect(download.suggestedFilename()).toBe('样张.jpeg')
  const sealPixels = await page.evaluate(
    async (bytes) => {
      const picture = await createImageBitmap(await (await fetch(`data:image/jpeg;base64,${bytes}`)).blob())
      const surface = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!
      surface.drawImage(picture, 0, 0)
      const { data } = surface.getImageData(0, 0, picture.width, picture.height)
      return data.filter((red, at) => at % 4 === 0 && red > 240 && data[at + 1]! < 20 && data[at + 2]! > 240).length
    },
    readFileSync(await download.path(), 'base64'),
  )
  expect(sealPixels).toBeGreaterThan(80_000) // 150 × 150 at twice the screen's resolution

  await type('印章', `${address}/gone`)
  await press('存为图片')
  await sees('图片已保存，但单据上有图片未能载入')
})
