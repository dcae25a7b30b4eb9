import { access, constants, readFile, rm, writeFile } from 'node:fs/promises'
import { delimiter, join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { prepareFolder } from '../startError'
import { DevTools } from './cdp'

export interface BrowserOrder {
  /** A path; without it the first browser found on this computer. */
  browser?: string
  /** Folder of the browser's profile: the application's own, never the one the user browses with. */
  profile: string
  address: string
  headless: boolean
  /** Opens a debugging port for journeys; anyone on this computer could use it. */
  test: boolean
}

const names = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'microsoft-edge-stable']

const usualPlaces = () => {
  if (process.platform === 'darwin') {
    return ['Google Chrome', 'Microsoft Edge', 'Chromium'].map(
      (app) => `/Applications/${app}.app/Contents/MacOS/${app}`,
    )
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

export async function findBrowser(named?: string) {
  for (const place of named ? [named] : usualPlaces()) {
    const runs = await access(place, constants.X_OK).then(
      () => true,
      () => false,
    )
    if (runs) return place
  }
  throw new Error(
    `${named ? `There is no ${named}` : 'There is no browser'} to open the window in. Install Google Chrome, Microsoft Edge or Chromium ` +
      '(Debian, Ubuntu: apt-get install chromium), or name the browser\'s path as "host.browser" in settings.json.',
  )
}

const without = (...features: string[]) => `--disable-features=${features.join()}`
/** Without a screen the browser loads pages for its address bar, which take longer than ours. */
const addressBar = ['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup']
export const withoutAddressBar = without(...addressBar)
/** By it the browser compiles the page's scripts anew at each start, although it has kept them compiled. */
const backgroundFetch = 'BackgroundResourceFetch'

export async function startBrowser(order: BrowserOrder) {
  const [executable] = await Promise.all([
    findBrowser(order.browser),
    prepareProfile(order.profile),
    rm(portFile(order.profile), { force: true }),
  ])
  return new DevTools(
    executable,
    [
      ...(order.headless
        ? ['--headless', '--window-size=1366,768', without(backgroundFetch, ...addressBar), order.address]
        : [without(backgroundFetch), `--app=${order.address}`]),
      `--user-data-dir=${order.profile}`,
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
      // The browser's sandbox can't run for root, and the browser would warn of that in each window.
      ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
      ...(order.test ? ['--remote-debugging-port=0'] : []),
    ],
    { ...process.env, ...fileNameLocale(process.env), LANGUAGE: 'zh_CN' },
  )
}

/** In a locale without Unicode the browser can't open files with Chinese names. */
const fileNameLocale = ({ LC_ALL, LC_CTYPE, LANG }: NodeJS.ProcessEnv) =>
  /utf-?8/i.test(LC_ALL || LC_CTYPE || LANG || '') ? {} : { LC_ALL: 'C.UTF-8' }

const portFile = (profile: string) => join(profile, 'DevToolsActivePort')

/** Where journeys connect to a browser started with `test`. It writes its port down when it listens. */
export async function debuggingAddress(profile: string) {
  for (let tries = 0; tries < 100; tries++) {
    const [port] = (await readFile(portFile(profile), 'utf8').catch(() => '')).split('\n')
    if (port) return `http://127.0.0.1:${port}`
    await sleep(50)
  }
  throw new Error('The browser opened no debugging port.')
}

interface Preferences {
  profile?: { default_content_setting_values?: { popups?: number } }
  browser?: { app_window_placement?: Record<string, unknown> & { 127?: { 0: { 0: { '1_/': unknown } } } } }
}

/** Spares the user the browser's own questions; the first window fills the screen. */
const firstPreferences = {
  credentials_enable_service: false,
  profile: {
    password_manager_enabled: false,
    default_content_setting_values: { automatic_downloads: 1 },
  },
  autofill: { profile_enabled: false, credit_card_enabled: false },
  translate: { enabled: false },
  download: { prompt_for_download: false },
  download_bubble: { partial_view_enabled: false },
  intl: { accept_languages: 'zh-CN,zh', selected_languages: 'zh-CN,zh' },
  browser: {
    app_window_placement: {
      '127.0.0.1_/': {
        left: 40,
        top: 30,
        right: 1320,
        bottom: 738,
        maximized: true,
        work_area_left: 0,
        work_area_top: 0,
        work_area_right: 1366,
        work_area_bottom: 768,
      },
    },
  },
}

async function prepareProfile(profile: string) {
  const file = join(profile, 'Default', 'Preferences')
  const preferences: Preferences = await readFile(file, 'utf8')
    .then(JSON.parse)
    .catch(() => structuredClone(firstPreferences)) // none yet, or broken
  // The browser writes the window's place under the address split at its dots, and looks for it under the whole one.
  const placements = preferences.browser?.app_window_placement
  if (placements) placements['127.0.0.1_/'] = placements[127]?.[0][0]['1_/'] ?? placements['127.0.0.1_/']
  // Whatever an earlier release or the user allowed: it would hold for foreign pages too.
  delete preferences.profile?.default_content_setting_values?.popups
  await prepareFolder(join(profile, 'Default'))
  await writeFile(file, JSON.stringify(preferences))
}
