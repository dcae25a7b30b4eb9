import { expect, test } from 'vitest'
import { signedInUser, storedUser } from '@/common/session'
import { cellsOf, click, dialog, press, pressInBox, rowOf, settled, tick, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import FileLibrary from './FileLibrary.vue'
import { sizeText } from './sizeText'

test.each([
  [500, '0KB'],
  [1536, '2KB'],
  [1023.6 * 1024, '1024KB'],
  [1536 * 1024, '1.5MB'],
  [2.345 * 1024 ** 3, '2.35GB'],
  [3 * 1024 ** 4, '3.000TB'],
])('%d bytes are %s', (bytes, text) => expect(sizeText(bytes)).toBe(text))

const trail = () => [...document.querySelectorAll('nav button')].map(({ textContent }) => textContent.trim())

async function upload(...files: File[]) {
  const input = document.querySelector<HTMLInputElement>('input[type=file]')!
  Object.defineProperty(input, 'files', { value: files, configurable: true })
  input.dispatchEvent(new Event('change'))
  await settled()
}

test('folders are made, entered, renamed and left, and take files', async () => {
  const { sent, refuse } = await openScreen(FileLibrary)
  expect(cellsOf('活动海报')).toMatchObject({ 大小: '-', 操作: '重命名删除' })
  expect(cellsOf('新员工入职资料.zip')).toMatchObject({ 大小: '1.5MB', 操作: '下载删除' })

  await press('新建文件夹')
  await type('名称：', '春季样片', dialog())
  await press('保存')
  await press('春季样片')
  expect(trail()).toEqual(['全部文件', '春季样片'])

  storedUser.set({ ...signedInUser(), id: 77 })
  const allow = refuse('file/uploadfile', '空间不足')
  await upload(new File(['film'], '花絮.mp4', { type: 'video/mp4' }))
  expect(toasts().at(-1)).toBe('上传失败！')
  allow()
  await press('重试')
  expect(sent('file/uploadfile').at(-1)).toMatchObject({ userId: '77' })
  expect(cellsOf('花絮.mp4')).toMatchObject({ 大小: '0KB' })

  await press('全部文件')
  expect(trail()).toEqual(['全部文件'])
  await press('重命名', rowOf('春季样片'))
  await type('名称：', '夏季样片', dialog())
  await press('保存')
  expect(cellsOf('夏季样片')).toMatchObject({ 大小: '-' })
})

test('a file whose answer got lost is there once', async () => {
  const { loseAnswer, records } = openStudio()
  await openScreen(FileLibrary)
  loseAnswer('file/uploadfile')
  await upload(new File(['plan'], '方案.docx'), new File(['more'], '方案二.docx'))
  await expect.poll(() => document.querySelector('.uploads')).toBeNull()
  const names = records
    .collection('libraryFiles')
    .all()
    .map(({ fileName }) => fileName)
  expect(names.filter((name) => name.startsWith('方案'))).toEqual(['方案.docx', '方案二.docx'])
})

test('ticked items are deleted together, once that is confirmed', async () => {
  const { sent } = await openScreen(FileLibrary)
  await tick('门店宣传片.mp4', '活动海报')
  await press('删除', document.querySelector('.list-page .row')!)
  await pressInBox('取消')
  expect([toasts().at(-1), sent('deleteSelectedFile')]).toEqual(['已取消删除', []])
  await press('删除', document.querySelector('.list-page .row')!)
  await pressInBox('确定')
  expect(() => rowOf('活动海报')).toThrow()
  expect(document.querySelector('.list-page .row')!.textContent).not.toContain('删除')
  await click(document.querySelector('nav button'))
})
