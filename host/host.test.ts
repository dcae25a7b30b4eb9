import { execFile } from 'node:child_process'
import { mkdir, mkdtemp, readFile, symlink, writeFile } from 'node:fs/promises'
import { type Server, createServer } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { type Browser, type BrowserContext, type Page, chromium } from 'playwright-core'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { freePort } from './freePort'
import { type HostOptions, type RunningHost, startHost } from './host'
import { findBrowser } from './windows/browser'

vi.setConfig({ testTimeout: 30_000, hookTimeout: 30_000 }) // a browser starts slowly on a busy machine

const port = await freePort()
const foreignPort = await freePort()
const foreign = `http://127.0.0.1:${foreignPort}`

let folder: string
let options: HostOptions
let host: RunningHost
let foreignSite: Server
let browser: Browser
let windows: BrowserContext
let main: Page
let plainBrowser: Promise<Browser>

/** Attaches to the running windows. */
async function connect() {
  browser = await chromium.connectOverCDP(await host.debuggingAddress(), { isLocal: true, noDefaults: true })
  windows = browser.contexts()[0]!
  main = windows.pages()[0]!
  windows.on('dialog', () => {}) // the host's to answer
  await main.waitForSelector('h1')
}

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'host-'))
  const page = join(folder, 'page')
  await mkdir(page)
  await writeFile(join(page, 'index.html'), '<title>Sorvane影楼</title><h1>Page</h1><script src="page.js"></script>')
  await writeFile(join(page, 'page.js'), 'document.querySelector("h1").textContent = typeof desktopHost')
  // A sign-in page that goes on by way of the whole window.
  const script = `if (location.pathname === '/sign-in') top.location = '${foreign}/back?code=1'
    if (location.pathname === '/advert') parent.postMessage(open('/') ? 'opened' : 'blocked', '*')`
  foreignSite = createServer((_, response) => {
    response.setHeader('content-type', 'text/html')
    response.end(`<body><script>document.body.append(typeof desktopHost + typeof __hostCall); ${script}</script>`)
  }).listen(foreignPort, '127.0.0.1')
  const settings = join(folder, 'settings.json')
  await writeFile(settings, '{}')
  plainBrowser = findBrowser().then((executablePath) => chromium.launch({ executablePath }))
  options = { port, page, settings, profile: join(folder, 'profile'), headless: true, test: true }
  host = await startHost(options)
  await connect()
})

afterAll(async () => {
  await Promise.all([host.stop(), plainBrowser.then((plain) => plain.close())])
  foreignSite.closeAllConnections()
  foreignSite.close()
})

/** Opens a window through the host and waits until it stands. */
async function openWindow(name: string, route: string, hidden = false) {
  const opened = windows.waitForEvent('page')
  await main.evaluate((order) => window.desktopHost!.openWindow(order), { name, route, hidden })
  const page = await opened
  await page.waitForSelector('h1')
  return page
}

it('stands in every page of the application before its first script, and nowhere else', async () => {
  const second = await openWindow('showcase', '#/orderTaking')
  expect([await main.textContent('h1'), await second.textContent('h1')]).toEqual(['object', 'object'])

  await main.evaluate((address) => {
    for (const src of ['/', address]) document.body.append(Object.assign(document.createElement('iframe'), { src }))
  }, foreign)
  await expect(main.frameLocator('iframe').nth(0).locator('h1').textContent()).resolves.toBe('object')
  await expect(main.frameLocator('iframe').nth(1).locator('body').innerText()).resolves.toBe('undefinedundefined')

  const plain = await (await plainBrowser).newPage()
  await plain.goto(host.address)
  expect(await plain.textContent('h1')).toBe('undefined')
})

it('reads and writes files', async () => {
  const result = await main.evaluate(async (home) => {
    const { joinPath, ...host } = window.desktopHost!
    const file = joinPath(home, '缓存', 'cache-log.js')
    await host.makeFolder(joinPath(home, '缓存'))
    await host.writeText(file, '{"address":"/tmp"}')
    const { isFile, size } = await host.stat(file)
    const read = [await host.readText(file), await (await fetch(await host.localAddress(file))).text()]
    const listed = await host.list(joinPath(home, '缓存'))
    await host.removeFile(file)
    await host.removeFolder(joinPath(home, '缓存'))
    const missing = await host.readText(file).catch(({ code }) => code)
    return { isFile, size, read, listed, missing, exists: await host.exists(file) }
  }, folder)
  expect(result).toEqual({
    isFile: true,
    size: 18,
    read: ['{"address":"/tmp"}', '{"address":"/tmp"}'],
    listed: ['cache-log.js'],
    missing: 'ENOENT',
    exists: false,
  })
})

it('tells links from what they lead to', async () => {
  await symlink(options.settings!, join(folder, 'link'))
  await symlink(join(folder, 'nowhere'), join(folder, 'broken'))
  const paths = [options.settings!, join(folder, 'link'), join(folder, 'broken')]
  expect(await main.evaluate((all) => Promise.all(all.map(window.desktopHost!.stat)), paths)).toMatchObject([
    { isFile: true, isLink: false },
    { isFile: true, isLink: true },
    { isFile: false, isLink: true },
  ])
})

it('lets its own pages open a window without a click, and no foreign one', async () => {
  const opened = windows.waitForEvent('page')
  const advert = await main.evaluate(async (src) => {
    // for the browser, this very call was a click
    while (navigator.userActivation.isActive) await new Promise((resolve) => setTimeout(resolve, 100))
    document.body.append(Object.assign(document.createElement('iframe'), { src }))
    const { data } = await new Promise<MessageEvent<string>>((resolve) => window.addEventListener('message', resolve))
    window.open('/#/export', '_blank', 'noopener')
    return data
  }, `${foreign}/advert`)
  expect(advert).toBe('blocked')
  await (await opened).waitForURL(/export/)
})

it('knows where a chosen file lies', async () => {
  await main.evaluate(() => document.body.append(Object.assign(document.createElement('input'), { type: 'file' })))
  await main.setInputFiles('input', options.settings!)
  const path = await main.evaluate(() => window.desktopHost!.pathOf(document.querySelector('input')!.files![0]!))
  expect(path).toBe(options.settings)
})

it('lets the user choose a folder', async () => {
  const choice = main.evaluate(() => window.desktopHost!.openDialog(['openDirectory']))
  await main.getByLabel('路径').fill(join(folder, 'nowhere'))
  await main.getByRole('button', { name: '确定' }).click()
  await main.getByText('该路径不存在').waitFor()
  await main.getByLabel('路径').fill(folder)
  await main.getByLabel('路径').press('Enter')
  await main.getByRole('button', { name: 'page', exact: true }).click()
  await main.getByRole('button', { name: '确定' }).click()
  expect(await choice).toEqual({ filePaths: [options.page] })
})

it('goes on with a download that broke off', async () => {
  const file = join(folder, 'package.zip')
  const whole = await readFile(join(options.page!, 'index.html'))
  await writeFile(file, whole.subarray(0, 10))
  const order = { address: `${host.address}index.html`, path: file, resume: true }
  const last = await main.evaluate(async (asked) => {
    let progress = {}
    await window.desktopHost!.downloadFile(asked, (now) => (progress = now)).finished
    return progress
  }, order)
  expect(last).toEqual({ received: whole.length, total: whole.length })
  expect(await readFile(file)).toEqual(whole)

  const missing = { address: `${host.address}missing.zip`, path: join(folder, 'missing.zip') }
  const refused = main.evaluate((asked) => {
    return window.desktopHost!.downloadFile(asked).finished.catch(({ code, status }) => [code, status])
  }, missing)
  expect(await refused).toEqual(['HTTP', 404])
})

it('keeps the application in its window: what would take its place opens beside it', async () => {
  for (const address of [`${foreign}/article`, `${host.address}uploadFile/article`]) {
    const opened = windows.waitForEvent('page')
    await main.evaluate((href) => {
      const link = Object.assign(document.createElement('a'), { href, textContent: 'link' })
      document.body.append(link)
      link.click()
    }, address)
    const beside = await opened
    await beside.waitForURL(address)
    // that window is nobody's: it goes wherever its pages lead
    await beside.evaluate((next) => (location.href = next), `${foreign}/next`)
    await beside.waitForURL(`${foreign}/next`)
    await beside.close()
    expect(await main.evaluate(() => location.href)).toBe(host.address)
  }
  await main.evaluate(() => (location.href = '/?again'))
  await main.waitForURL(`${host.address}?again`)
  await main.goto(host.address)
})

it('keeps the window when an embedded page wants to take it along', async () => {
  const address = await main.evaluate((signIn) => {
    const frame = document.createElement('iframe')
    frame.sandbox.value = 'allow-scripts allow-same-origin allow-top-navigation'
    document.body.append(frame)
    // Watching begins a moment later: a first visit that is reported tells when.
    const visiting = setInterval(() => (frame.src = new URL('/first', signIn).href), 100)
    return new Promise((resolve) => {
      window.desktopHost!.watchFrame(frame, (next) => {
        clearInterval(visiting)
        if (next.endsWith('/first')) frame.src = signIn
        if (next.includes('code=')) resolve(next)
      })
    })
  }, `${foreign}/sign-in`)
  expect(address).toBe(`${foreign}/back?code=1`)
  expect(main.url()).toBe(host.address)
})

it("lets its pages read the image server's answers, and nobody else", async () => {
  const { lanes } = (await (await fetch(`${host.address}settings.json`)).json()) as { lanes: Record<string, string> }
  const throughHost = `${lanes[`${host.address}imageServer/`]}/imageServer/${new URL(foreign).host}/`
  const ask = (server: string) =>
    main.evaluate(async (address) => {
      const request = fetch(address, { headers: { erpToken: 'token' } })
      return request.then((reply) => reply.text()).catch(() => 'unreadable')
    }, server)
  expect(await ask(foreign)).toBe('unreadable')
  expect(await ask(throughHost)).toContain('<body>')
  const strangers: Record<string, string>[] = [{}, { origin: foreign }]
  for (const headers of strangers) expect((await fetch(throughHost, { headers })).status).toBe(403)
})

it('makes files of paths; one that is gone fails when it is read', async () => {
  const read = await main.evaluate(
    async (paths) => {
      const files = await window.desktopHost!.filesOf(paths)
      return Promise.all(files.map(async (file) => [file.name, await file.text().catch(() => 'gone')]))
    },
    [join(import.meta.dirname, 'main.ts'), join(import.meta.dirname, '没有.jpg')],
  )
  expect(read).toEqual([
    ['main.ts', expect.stringContaining('import')],
    ['没有.jpg', 'gone'],
  ])
})

it('has one window per name; windows share the local store only', async () => {
  const second = await openWindow('selection', '#/choosePhotos?id=1')
  await main.evaluate(() => {
    localStorage.setItem('shared', '1')
    sessionStorage.setItem('own', '1')
  })
  expect(await second.evaluate(() => [localStorage.getItem('shared'), sessionStorage.getItem('own')])).toEqual([
    '1',
    null,
  ])

  const count = windows.pages().length
  await main.evaluate(() => window.desktopHost!.openWindow({ name: 'selection', route: '#/choosePhotos?id=2' }))
  expect(second.url()).toContain('id=2')
  expect(windows.pages()).toHaveLength(count)
})

it('brings its messages to the pages', async () => {
  await main.evaluate(() => window.desktopHost!.on('message', (text) => (document.title = text)))
  host.send('message', '正在下载')
  await vi.waitFor(async () => expect(await main.title()).toBe('正在下载'))
})

it('does not start twice', async () => {
  await expect(startHost(options)).rejects.toMatchObject({ exitCode: 0 })
  await expect(startHost({ ...options, profile: join(folder, 'other') })).rejects.toThrow(`Port ${port}`)
})

it('says in words when it has no folder to write to', async () => {
  const profile = join(options.settings!, 'profile')
  await expect(startHost({ ...options, profile })).rejects.toThrow(`can't write to the folder ${profile}`)
})

it('says the same of a disk that takes no more bytes', async () => {
  const profile = join(folder, 'full')
  const start = [process.execPath, '--import', 'tsx', 'host/main.ts', '--headless', '--profile', profile]
  // for a program that may write no file of more than 100 blocks, every disk is full
  const ended = promisify(execFile)('sh', ['-c', 'ulimit -f 100; exec "$@"', 'sh', ...start], { timeout: 25_000 })
  await expect(ended).rejects.toMatchObject({
    code: 5,
    stderr: expect.stringContaining(`can't write to the folder ${profile}`),
  })
})

it('opens again when the browser breaks down, and ends with the last window the user can see', async () => {
  const session = await browser.newBrowserCDPSession()
  session.send('Browser.crash').catch(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // the user, who sees the window go, starts the client again and again
  while (browser.isConnected()) await expect(startHost(options)).rejects.toMatchObject({ exitCode: 0 })
  await vi.waitFor(connect, 15_000)
  const panel = await openWindow('import', '#/import', true)

  // A page at work refuses to close, and a panel only goes out of sight.
  await main.click('h1')
  await main.evaluate(() => {
    window.onbeforeunload = (event) => event.preventDefault()
    void window.desktopHost!.closeWindow()
  })
  await panel.evaluate(() => window.desktopHost!.closeWindow())
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(windows.pages()).toHaveLength(2)

  await main.evaluate(() => {
    window.onbeforeunload = null
    void window.desktopHost!.closeWindow()
  })
  await host.ended
})
