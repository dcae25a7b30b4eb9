import { expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import { button, click, dialog, field, formErrors, opens, press, settled, toasts, type } from '@test/page'
import { encodePictures } from '@test/pictures'
import { openScreen } from '@test/screen'
import { counterShowcase, siteShowcase, type Showcase } from '../counterAndSite'
import PanelForm from '../designer/PanelForm.vue'
import CaseForm from './CaseForm.vue'
import { useCaseForm } from './useCaseForm'

/** As a designer has it, beside the page of one of its modules. */
async function openPanel(showcase: Showcase, moduleName: string) {
  encodePictures()
  const editor = { current: undefined as ReturnType<typeof useCaseForm> | undefined }
  const Panel = defineComponent(() => {
    const form = useCaseForm([showcase])
    editor.current = form
    return () => h(PanelForm, { dialog: form }, () => h(CaseForm, { editor: form }))
  })
  const screen = await openScreen(Panel)
  const [module] = screen.records.collection('showcaseModules').where({ moduleName, storeId: 1 })
  await editor.current!.add({ [showcase.case.modules]: [{ moduleId: module!.id, moduleName }] })
  await settled()
  return screen
}

async function choose(within: ParentNode, ...files: File[]) {
  const input = within.querySelector<HTMLInputElement>('input[type=file]')!
  Object.defineProperty(input, 'files', { value: files, configurable: true })
  input.dispatchEvent(new Event('change'))
  await settled()
}
const jpeg = (name: string, size = 1) => new File([new Uint8Array(size)], name, { type: 'image/jpeg' })
const save = () => press('保存', document.querySelector('.panel-form')!)

test.each([
  [counterShowcase, '最新客照', 16],
  [siteShowcase, '客照', 10],
])('a new case needs a cover, a title that fits and a module (%#)', async (showcase, moduleName, longest) => {
  const { sent } = await openPanel(showcase, moduleName)
  await save()
  expect(toasts()).toContain('请选择封面图！')
  await choose(document.querySelector('.covers')!, jpeg('封面.jpg'))
  await save()
  expect(toasts()).toContain('请输入案例标题！')
  await type('请输入案例标题', '长'.repeat(longest + 1))
  await save()
  expect(toasts()).toContain(`案例标题限制${longest}位`)
  await type('请输入案例标题', '长'.repeat(longest))
  await press('清空模块')
  await save()
  await expect.poll(formErrors).toEqual(['请至少选择一个展示模块'])
  expect(sent('orderCase/add')).toEqual([])
})

test('modules are chosen by keys, and the user goes on in their field', async () => {
  await openPanel(counterShowcase, '最新客照')
  const modules = field('展示模块')
  modules.focus()
  modules.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  await settled()
  expect(document.activeElement!.getAttribute('role')).toBe('treeitem')
  const picker = document.querySelector<HTMLElement>('.picker')!
  button('确定', picker).focus()
  await press('确定', picker)
  expect(document.activeElement).toBe(modules)
})

test('pictures that are refused or broken are named, and tried again before the list is taken', async () => {
  const { sent, cutOff } = await openPanel(counterShowcase, '最新客照')
  await choose(document.querySelector('.covers')!, jpeg('封面.jpg'))
  await type('请输入案例标题', '夏天')
  await press('上传图片')
  const list = await opens('编辑图片详情')
  await choose(list, jpeg('一.jpg'), new File(['text'], '说明.txt', { type: 'text/plain' }))
  expect(toasts()).toContain('未上传 说明.txt：上传图片只能是 JPG、PNG或GIF 格式')

  const repair = cutOff(/cloudStorage/)
  await choose(list, jpeg('二.jpg'), jpeg('三.jpg'), jpeg('broken.jpg', 3 * 1024 ** 2))
  expect(list.textContent).toContain('请重试或删除后再保存：二.jpg、三.jpg、broken.jpg')
  await press('保存', list)
  expect(dialog()).toBe(list)
  repair()
  await press('全部重试', list)
  expect(list.textContent).toContain('请重试或删除后再保存：broken.jpg')
  await click(list.querySelector('[title=取消上传]'))
  await press('保存', list)
  expect(dialog()).toBeUndefined()
  await save()
  const names = [/%E4%B8%80\.jpg$/, /%E4%BA%8C\.jpg$/, /%E4%B8%89\.jpg$/]
  expect(sent('orderCase/add')).toMatchObject([{ pictureUrls: names.map((name) => expect.stringMatching(name)) }])
})

test('of a whole album only a few pictures are on their way at once', async () => {
  const { sent, hold } = await openPanel(counterShowcase, '最新客照')
  await press('上传图片')
  const list = await opens('编辑图片详情')
  const arrivals = Array.from({ length: 4 }, () => hold(/cloudStorage/))
  await choose(list, ...Array.from({ length: 9 }, (_, place) => jpeg(`${place}.jpg`)))
  expect(sent(/cloudStorage/)).toHaveLength(4)
  for (const arrive of arrivals) await arrive()
  await press('保存', list)
  expect(dialog()).toBeUndefined()
  expect(sent(/cloudStorage/)).toHaveLength(9)
})
