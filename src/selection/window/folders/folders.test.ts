import { expect, test, vi } from 'vitest'
import { button, click, dialog, doubleClick, field, press, pressInBox, settled, toasts, type } from '@test/page'
import { openStudio } from '@test/screen'
import { addSelection, callMenu, key, label, markedNames, markOnly } from '@test/selectionWindow'

const folder = (name: string, within: ParentNode = document) =>
  within.querySelector(`.folder-tile[aria-label=${name}]`)!
const folderNames = (within: ParentNode = document.querySelector('.folder-shelf')!) =>
  [...within.querySelectorAll('.folder-tile')].map((one) => one.getAttribute('aria-label'))

/** With Enter, after which the box loses the focus too. */
async function name(text: string) {
  await type('文件夹名称', text)
  const box = field('文件夹名称')
  box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  box.dispatchEvent(new FocusEvent('blur'))
  await settled()
}

async function openFolder(folderName: string) {
  folder(folderName).querySelector('button')!.dispatchEvent(new MouseEvent('dblclick'))
  await settled()
}

async function moveTo(place: string, ...names: string[]) {
  await markOnly(...names)
  await callMenu(names[0]!)
  await press('移动到')
  await click(await vi.waitUntil(() => document.querySelector(`[role=menuitem][aria-label=${place}] > *`)))
}

test('a folder is named once, without punctuation; what is typed there is no shortcut', async () => {
  const { open, sent } = addSelection()
  await open()
  await markOnly('1.jpg')
  await press('文件夹选片模式')
  await press('新建文件夹')
  await press('新建文件夹')
  expect(toasts().at(-1)).toBe('请先完成上一个文件夹创建')
  await key('5')
  await name('')
  expect([label(), folderNames()]).toEqual(['根目录(照片:12张)', []])

  await press('新建文件夹')
  await name('外 景！')
  expect(sent('saveSelectedFolder')).toMatchObject([{ folderName: '外景' }])
  expect(document.querySelector('.comparison')).toBeNull()

  await press('新建文件夹')
  await name('外景')
  expect([toasts().at(-1), field('文件夹名称').value]).toEqual(['文件夹名称已存在', '外景'])
  await name('内景')
  await press('重命名', folder('外景'))
  await name('海边')
  expect(folderNames()).toEqual(['海边', '内景'])
})

test('photos move in and out; a refused pick keeps the marks; a deleted folder takes its photos along', async () => {
  const { open, records, key: round, refuse } = addSelection()
  records.collection('sceneFolders').insert({ ...round, folderName: '外景' })
  await open()
  await key('5')
  await press('文件夹选片模式')
  await moveTo('外景', '1.jpg', '2.jpg', '3.jpg')
  expect(label()).toBe('根目录(照片:9张)')
  await openFolder('外景')
  await moveTo('根目录下', '3.jpg')
  expect(label()).toBe('外景(照片:2张)')

  refuse('addProductImgs', '不能加入')
  await key('3')
  await callMenu('1.jpg')
  await press('入册')
  expect(markedNames()).toEqual(['1.jpg', '2.jpg'])

  await press('返回根目录')
  await press('删除', folder('外景'))
  await pressInBox('确定')
  await press('文件夹选片模式')
  expect(label()).toBe('全部(照片:10张；视频1个)')
  await key('5')
  expect(label()).toBe('已删(照片:2张；视频0个)')
})

test('templates are kept as a whole list, and the ticked ones become folders', async () => {
  const { open, sent, refuse } = addSelection()
  await open()
  await press('文件夹选片模式')
  await press('选择场景文件夹')
  await press('确定')
  expect(toasts().at(-1)).toBe('请至少选择一个文件夹')
  await press('新建场景文件夹模板')
  await name('古风')
  await press('重命名', folder('内景'))
  await name('')
  expect(toasts().at(-1)).toBe('文件夹名称不能为空')
  for (const ticked of ['古风', '内景', '夜景']) await click(folder(ticked).querySelector('input'))
  await doubleClick(() => button('删除', dialog()!.querySelectorAll('.folder-tile')[5])) // 夜景
  refuse('saveSelectedFolderTemplate', '不能保存')
  await press('删除', folder('外景'))
  expect(folderNames(dialog())).toEqual(['古风', '内景', '外景', '全家福', '单人', '花絮'])

  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  await press('选择场景文件夹')
  await press('确定')
  expect(sent('useSelectedFolderTemplate')).toMatchObject([{ folderNameList: ['古风', '内景'] }])
  expect(folderNames()).toEqual(['古风', '内景'])
})

test('without the right, templates can only be ticked', async () => {
  await addSelection(openStudio({ as: '前台' })).open()
  await press('文件夹选片模式')
  await press('选择场景文件夹')
  expect(dialog()!.textContent).not.toContain('新建')
  expect([dialog()!.querySelector('.tools'), dialog()!.querySelectorAll('.el-checkbox').length]).toEqual([null, 6])
})

test('a folder whose deletion got no answer is gone once the service is back', async () => {
  const { open, records, key: round, cutOff } = addSelection()
  const { id } = records.collection('sceneFolders').insert({ ...round, folderName: '外景' })
  await open()
  await press('文件夹选片模式')
  cutOff('delSelectedFolder')
  await press('删除', folder('外景'))
  await pressInBox('确定')
  records.collection('sceneFolders').remove(id)
  await expect.poll(folderNames, { timeout: 10_000 }).toEqual([])
})
