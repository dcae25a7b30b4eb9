import type { OpenDialogKind } from '../../src/core/host/bridge'

/**
 * The host's own file dialog, laid over the page; null when the user cancels. Runs in the page and travels as text: it
 * can use nothing from outside itself.
 */
export async function chooseInPage(kinds: OpenDialogKind[]): Promise<string | null> {
  const { desktopHost } = window
  if (!desktopHost) throw new Error('the page has no desktop host')
  const { homeFolder, joinPath, list, stat } = desktopHost
  const takesFiles = kinds.includes('openFile')
  const takesFolders = kinds.includes('openDirectory')

  const cover = document.createElement('div')
  const root = cover.attachShadow({ mode: 'open' })
  root.innerHTML = `
    <style>
      dialog { width: 560px; box-sizing: border-box; padding: 20px; border: 0; border-radius: 4px; color: #1f2329;
        font: 14px/1.5 'PingFang SC', 'Microsoft YaHei', 'Noto Sans CJK SC', sans-serif; box-shadow: 0 8px 32px #0003 }
      dialog::backdrop { background: #0006 }
      h2 { margin: 0 0 12px; font-size: 16px }
      form, footer { display: flex; gap: 12px }
      input { flex: 1; min-width: 0 }
      input, button { height: 32px; box-sizing: border-box; padding: 0 12px; border: 1px solid #d0d3d6;
        border-radius: 4px; background: #fff; color: inherit; font: inherit }
      :focus-visible { outline: 2px solid #8bc048; outline-offset: -1px }
      ul { height: 300px; margin: 12px 0; padding: 4px; overflow: auto; border: 1px solid #e6e8eb; border-radius: 4px;
        list-style: none }
      li button { width: 100%; overflow: hidden; border: 0; text-align: left; text-overflow: ellipsis; white-space: nowrap }
      li button::before { content: ''; display: inline-block; width: 14px; height: 11px; margin-right: 8px;
        border: 1px solid #c2c7cc; border-radius: 2px }
      li button.folder::before { border-color: #d9a93a; background: #f2cf73 }
      li button:hover { background: #f3f4f5 }
      li button[aria-pressed='true'] { background: #e8f2db }
      [role='alert'] { flex: 1; margin: 0; align-self: center; color: #d9363e }
      .main { border-color: #4f7f1a; background: #4f7f1a; color: #fff }
    </style>
    <dialog aria-labelledby="title">
      <h2 id="title"></h2>
      <form><input aria-label="路径" spellcheck="false"><button type="button" id="up">上一级</button></form>
      <ul></ul>
      <footer>
        <p role="alert"></p><button id="cancel">取消</button><button id="ok" class="main">确定</button>
      </footer>
    </dialog>`
  const part = <T extends HTMLElement>(selector: string) => root.querySelector(selector) as T
  const dialog = part<HTMLDialogElement>('dialog')
  const path = part<HTMLInputElement>('input')
  const problem = part('[role=alert]')
  const offered = [takesFolders && '文件夹', takesFiles && '文件'].filter(Boolean)
  part('h2').textContent = `选择${offered.join('或')}`

  const entryButton = (folder: string, name: string, isFile: boolean) => {
    const button = document.createElement('button')
    button.textContent = name
    button.className = isFile ? 'file' : 'folder'
    button.onclick = () => {
      part('[aria-pressed=true]')?.setAttribute('aria-pressed', 'false')
      button.setAttribute('aria-pressed', 'true')
      path.value = joinPath(folder, name)
    }
    button.ondblclick = () => void (isFile ? confirm() : open(joinPath(folder, name)))
    const item = document.createElement('li')
    item.append(button)
    return item
  }

  let opened = ''
  const open = async (folder: string) => {
    problem.textContent = ''
    opened = path.value = folder // at once: the user may type on
    try {
      const names = (await list(folder)).filter((name) => !name.startsWith('.'))
      const entries = await Promise.all(
        names.map(async (name) => {
          const file = await stat(joinPath(folder, name)).catch(() => undefined) // not this user's, say
          return { name, isShown: file && (takesFiles || !file.isFile), isFile: file?.isFile === true }
        }),
      )
      if (folder !== opened) return // a large folder, which the user has left again
      const shown = entries.filter(({ isShown }) => isShown)
      shown.sort((a, b) => Number(a.isFile) - Number(b.isFile) || a.name.localeCompare(b.name, 'zh'))
      part('ul').replaceChildren(...shown.map(({ name, isFile }) => entryButton(folder, name, isFile)))
    } catch {
      problem.textContent = '无法打开该文件夹'
    }
  }

  const confirm = async () => {
    const chosen = await stat(path.value).catch(() => undefined)
    if (chosen && (chosen.isFile ? takesFiles : takesFolders)) dialog.close(path.value)
    else problem.textContent = chosen ? '请选择文件' : '该路径不存在'
  }

  part('form').onsubmit = (event) => {
    event.preventDefault()
    void open(path.value)
  }
  part('#up').onclick = () => {
    const above = path.value.replace(/[\\/]+[^\\/]*[\\/]*$/, '')
    void open(/^(\w:)?$/.test(above) ? `${above}/` : above) // the top of a disk
  }
  part('#cancel').onclick = () => dialog.close()
  part('#ok').onclick = () => void confirm()

  document.body.append(cover)
  dialog.showModal()
  void open(homeFolder)
  await new Promise((resolve) => dialog.addEventListener('close', resolve))
  cover.remove()
  return dialog.returnValue || null
}
