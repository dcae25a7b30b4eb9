import { access, constants, mkdir, writeFile } from 'node:fs/promises'
import { delimiter, join } from 'node:path'
import { DevTools } from './cdp'

export interface BrowserOrder {
  executable: string
  /** Folder of the browser's profile: the application's own, never the one the user browses with. */
  profile: string
  address: string
  engineVersion: number
  headless: boolean
  /** Opens a debugging port for journeys; anyone on this computer could use it. */
  test: boolean
}

const names = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'microsoft-edge-stable']

const usualPlaces = () => {
  if (process.platform === 'darwin') {
    return ['Google Chrome', 'Microsoft Edge', 'Chromium'].map((app) => `/Applications/${app}.app/Contents/MacOS/${app}`)
  }
  if (process.platform === 'win32') {
    const { ProgramFiles, 'ProgramFiles(x86)': ProgramFiles86, LocalAppData } = process.env
    const folders = [ProgramFiles, ProgramFiles86, LocalAppData].filter((folder) => folder !== undefined)
    return ['Google\\Chrome\\Application\\chrome.exe', 'Microsoft\\Edge\\Application\\msedge.exe'].flatMap((file) =>
      folders.map((folder) => join(folder, file)),
    )
  }
  const folders = (process.env.PATH ?? '').split(delimiter).filter(Boolean)
  return names.flatMap((name) => folders.map((folder) => join(folder, name)))
}

/** The browser named in the settings, or else the first one found on this computer. */
export async function findBrowser(named?: string): Promise<string | undefined> {
  for (const place of named ? [named] : usualPlaces()) {
    const runs = await access(place, constants.X_OK).then(
      () => true,
      () => false,
    )
    if (runs) return place
  }
  return undefined
}

const platforms: Partial<Record<NodeJS.Platform, string>> = {
  win32: 'Windows NT 10.0; Win64; x64',
  darwin: 'Macintosh; Intel Mac OS X 10_15_7',
}

/**
 * Work with the studio's image server is refused in browsers from engine version 115 on. That is meant for browsers
 * without the host, so its own windows report an earlier version.
 */
const userAgent = (engineVersion: number) =>
  `Mozilla/5.0 (${platforms[process.platform] ?? 'X11; Linux x86_64'}) AppleWebKit/537.36 (KHTML, like Gecko) ` +
  `Chrome/${engineVersion}.0.0.0 Safari/537.36`

export async function startBrowser(order: BrowserOrder) {
  await prepareProfile(order.profile)
  return new DevTools(
    order.executable,
    [
      ...(order.headless ? ['--headless', '--window-size=1366,768', order.address] : [`--app=${order.address}`]),
      `--user-data-dir=${order.profile}`,
      `--user-agent=${userAgent(order.engineVersion)}`,
      '--lang=zh-CN',
      '--no-first-run',
      '--no-default-browser-check',
      '--hide-crash-restore-bubble',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--disable-quic',
      // Imports go on in a window that is out of sight.
      '--disable-background-timer-throttling',
      '--disable-backgrounding-occluded-windows',
      '--disable-renderer-backgrounding',
      ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
      ...(order.test ? ['--remote-debugging-port=0'] : []),
    ],
    { ...process.env, LANGUAGE: 'zh_CN' },
  )
}

/** Spares the user the browser's own questions. They are read at its first start only. */
async function prepareProfile(profile: string) {
  const folder = join(profile, 'Default')
  await mkdir(folder, { recursive: true, mode: 0o700 })
  const preferences = {
    credentials_enable_service: false,
    profile: {
      password_manager_enabled: false,
      default_content_setting_values: { automatic_downloads: 1, popups: 1 },
    },
    autofill: { profile_enabled: false, credit_card_enabled: false },
    translate: { enabled: false },
    download: { prompt_for_download: false },
    intl: { accept_languages: 'zh-CN,zh', selected_languages: 'zh-CN,zh' },
    browser: { app_window_placement: firstPlacement },
  }
  await writeFile(join(folder, 'Preferences'), JSON.stringify(preferences), { flag: 'wx' }).catch(
    (error: NodeJS.ErrnoException) => {
      if (error.code !== 'EEXIST') throw error
    },
  )
}

/** The first window fills the screen; afterwards the browser remembers. It splits the key "127.0.0.1_/" at its dots. */
const firstPlacement = {
  127: { 0: { 0: { '1_/': { left: 40, top: 30, right: 1320, bottom: 738, maximized: true } } } },
}
