import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { useDownloadFolder } from '@/common/downloads/useDownloadFolder'
import {
  failedImport,
  handedFiles,
  queuedUploads,
  runningUploads,
  uploadProgress,
  type UploadProgress,
} from '@/common/imports/imports'
import type { DesktopHost } from '@/core/host'
import { changeElsewhere, pressInBox, toasts } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import ImportPanel from './ImportPanel.vue'
import UploadPanel from './UploadPanel.vue'

enableAutoUnmount(afterEach)

const closes = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }))

let user: Studio['user']
let sent: unknown[][]
let files: Map<string, string>
let chosen: string[]

/** A disk on which only the folder /photos can be written to. */
const host = {
  joinPath: (...parts) => parts.join('/'),
  send: (...message: unknown[]) => void sent.push(message),
  openWindow: async (order) => void sent.push(['openWindow', order]),
  openDialog: async () => ({ filePaths: chosen.splice(0, 1) }),
  writeText: async (path, text) => {
    if (!path.startsWith('/photos/')) throw new Error('EACCES')
    files.set(path, text)
  },
  removeFile: async (path) => void files.delete(path),
} as Partial<DesktopHost> as DesktopHost

beforeEach(() => {
  user = openStudio().user
  sent = []
  files = new Map()
  chosen = []
  vi.stubGlobal('desktopHost', host)
  vi.stubGlobal('requestIdleCallback', () => 0)
})
afterEach(() => {
  vi.unstubAllGlobals()
})

test('uploads of the stage lists: newest first, and the window stays open while any is queued', async () => {
  queuedUploads('design').set([{ timestamp: 'from before a reload' }])
  const panel = mount(UploadPanel, { props: { always: true }, attachTo: document.body })
  expect(queuedUploads('design').get()).toEqual([])
  await panel.find('button').trigger('click')
  const drawer = await vi.waitFor(() => document.querySelector('.el-drawer__body')!)
  expect(drawer.textContent).toBe('上传进度:暂无导入')
  expect(closes()).toBe(true)

  const batch: UploadProgress = {
    id: '1700000000001',
    processName: '初修-照片',
    customerName: '王梓涵',
    customerMobile: '13900001111',
    orderNum: 'SN1',
    uploadSuccessNum: 3,
    realNumber: 8,
    percent: 37,
    validPercent: 20,
  }
  runningUploads.set(batch.id, async () => {})
  uploadProgress('takePhotos').set([batch])
  uploadProgress('design').set([{ ...batch, id: '1700000000002', processName: '设计-照片' }])
  await flushPromises()
  const batches = [...drawer.querySelectorAll('article')].map(({ textContent }) => textContent)
  expect(batches).toEqual([
    '设计-照片\u2003王梓涵\u200313900001111\u2003SN1已上传：3/837%文件校验：20%',
    '初修-照片\u2003王梓涵\u200313900001111\u2003SN1已上传：3/837%文件校验：20%',
  ])
  expect(panel.find('button').classes()).toContain('busy')
  expect(closes()).toBe(false)

  runningUploads.clear()
  expect(closes()).toBe(true)
})

async function openImportPanel() {
  const screen = { render: () => null }
  const router = createRouter({
    history: createMemoryHistory(),
    routes: ['/', '/import'].map((path) => ({ path, component: screen })),
  })
  // a dialog reports its end by its transition
  const global = { plugins: [router], stubs: { transition: false } }
  const panel = mount(ImportPanel, { global, attachTo: document.body })
  await flushPromises()
  return panel
}

test('the import window opens out of sight, and the window stays open while it has work', async () => {
  const running = `${user.storeId}_${user.clerkId}-import` as const
  handedFiles.takePhotos.set([])
  failedImport.set('7')
  localStorage.setItem(running, '2')
  const panel = await openImportPanel()
  expect(sent).toEqual([
    ['isClose', true],
    ['openWindow', { route: '#/import', name: 'import', hidden: true, reload: false, width: 440, height: 640 }],
  ])
  expect([handedFiles.takePhotos.get(), failedImport.get()]).toEqual([undefined, undefined])
  expect(document.body.textContent).not.toContain('失败记录')

  const button = panel.find('button')
  expect(button.classes()).toContain('busy')
  expect(closes()).toBe(false)
  changeElsewhere(running, null)
  await flushPromises()
  expect(button.classes()).not.toContain('busy')
  expect(closes()).toBe(true)
})

test('failures that the import window reports are shown over its panel', async () => {
  const panel = await openImportPanel()
  await panel.find('button').trigger('click')
  expect(sent.at(-1)).toEqual(['isOnShow', true])
  expect(panel.find('.catcher').exists()).toBe(true)

  changeElsewhere('errorShow', '1')
  const dialogWith = (text: string) =>
    vi.waitFor(() => {
      const found = document.querySelector('.el-dialog')
      expect(found?.textContent).toContain(text)
      return found!
    }, 10_000)
  const first = await dialogWith('文件已损坏，无法读取')
  changeElsewhere('errorShow', '2')
  await flushPromises()
  first.querySelector<HTMLElement>('.el-dialog__headerbtn')!.click()
  const second = await dialogWith('暂无数据')
  expect(panel.find('.catcher').exists()).toBe(false)
  second.querySelector<HTMLElement>('.el-dialog__headerbtn')!.click()
  await vi.waitFor(() => expect(panel.find('.catcher').exists()).toBe(true))
  expect(failedImport.get()).toBeUndefined()

  await panel.find('.catcher').trigger('click')
  expect(sent.at(-1)).toEqual(['isOnShow', false])
  expect(panel.find('.catcher').exists()).toBe(false)
})

test('only a folder that can be written to is taken, and no file in it is touched', async () => {
  const taken = vi.fn()
  const chooseFolder = useDownloadFolder(host, taken)
  files.set('/photos/output.txt', 'mine')
  chosen = ['/locked', '/photos']
  const choosing = chooseFolder()
  await pressInBox('确定')
  await choosing
  expect(taken.mock.calls).toEqual([['/photos']])
  expect([...files]).toEqual([['/photos/output.txt', 'mine']])

  chosen = ['/locked']
  const declining = chooseFolder()
  await pressInBox('取消')
  await declining
  expect(toasts().at(-1)).toBe('已取消')
  await chooseFolder() // nothing chosen
  expect(taken).toHaveBeenCalledTimes(1)
})
