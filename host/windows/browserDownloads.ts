import type { DevTools } from './cdp'
import type { Pages } from './pages'

interface Notice {
  id: string
  name: string
  state: 'inProgress' | 'completed' | 'canceled'
  percent: number
  /** Where it lies, once completed. */
  path?: string
}

/** The browser saves into the user's download folder by itself, but an application window has no place to show it. */
export async function showDownloads(devTools: DevTools, pages: Pages) {
  const running = new Map<string, { name: string; frameId: string }>()

  const show = (notice: Notice, frameId: string) => {
    const frames = pages.all.flatMap((page) => [...page.frames.values()])
    const asker = frames.find(({ id }) => id === frameId)?.page.main ?? frames[0]
    asker?.run(showInPage, notice).catch(() => {}) // the page has gone, the file has not
  }

  devTools.on('Browser.downloadWillBegin', ({ guid, suggestedFilename, frameId }) => {
    running.set(guid, { name: suggestedFilename, frameId })
    show({ id: guid, name: suggestedFilename, state: 'inProgress', percent: 0 }, frameId)
  })
  devTools.on('Browser.downloadProgress', ({ guid, state, receivedBytes, totalBytes, filePath }) => {
    const download = running.get(guid)
    if (!download) return
    const percent = totalBytes > 0 ? Math.floor((receivedBytes / totalBytes) * 100) : 0
    show({ id: guid, name: download.name, state, percent, path: filePath }, download.frameId)
    if (state !== 'inProgress') running.delete(guid)
  })
  await devTools.send('Browser.setDownloadBehavior', { behavior: 'default', eventsEnabled: true })
}

/** Runs in the page and travels as text: it can use nothing from outside itself. */
function showInPage({ id, name, state, percent, path }: Notice) {
  const shelfId = 'host-downloads'
  let shelf = document.getElementById(shelfId)
  if (!shelf) {
    shelf = document.createElement('div')
    shelf.id = shelfId
    shelf.setAttribute('role', 'status')
    shelf.attachShadow({ mode: 'open' }).innerHTML = `
      <style>
        :host { position: fixed; bottom: 20px; left: 50%; transform: translateX(-50%); z-index: 99999;
          font: 14px/1.5 'PingFang SC', 'Microsoft YaHei', 'Noto Sans CJK SC', sans-serif; color: #1f2329 }
        p { display: flex; gap: 12px; margin: 8px 0 0; padding: 8px 16px; border-radius: 4px; background: #fff;
          box-shadow: 0 4px 16px #0003 }
        span { max-width: 420px; overflow: hidden; text-overflow: ellipsis; white-space: nowrap }
        button { padding: 0; border: 0; background: none; color: #4f7f1a; font: inherit; cursor: pointer }
      </style>`
    document.body.append(shelf)
  }
  const root = shelf.shadowRoot as ShadowRoot
  const line = root.getElementById(id) ?? root.appendChild(document.createElement('p'))
  line.id = id
  const text = document.createElement('span')
  const texts = {
    inProgress: `正在下载 ${name}${percent ? ` ${percent}%` : ''}`,
    completed: `已下载 ${name}`,
    canceled: `下载失败 ${name}`,
  }
  text.textContent = texts[state]
  line.replaceChildren(text)
  if (path) {
    const button = document.createElement('button')
    button.textContent = '打开位置'
    button.onclick = () => {
      window.desktopHost?.showInFolder(path).catch((error: Error) => (text.textContent = error.message))
    }
    line.append(button)
  }
  if (state !== 'inProgress') setTimeout(() => line.remove(), 8000)
}
