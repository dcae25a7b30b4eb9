import { beforeEach, expect, test, vi } from 'vitest'
import { openPlatform } from '@/common/apis'
import { field, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio, type Studio } from '@test/screen'
import SpotDialog from './SpotDialog.vue'

let studio: Studio
beforeEach(() => void (studio = openStudio()))

const spotNamed = (scenicName: string) => studio.records.collection('spots').where({ scenicName })[0]!

const open = (props: object = {}) => openScreen(SpotDialog, { props: { visible: true, ...props } })
const buttonsOf = (name: string) => [...rowOf(name).querySelectorAll('button')].map(({ textContent }) => textContent)

test('a spot that the shooting has or just got is not offered again', async () => {
  const { page } = await open({ taken: [{ scenicId: spotNamed('奶油客厅').id }] })
  expect(buttonsOf('奶油客厅')).toEqual(['编辑', '删除'])
  await press('添加至套系', rowOf('云朵摇篮'))
  expect(buttonsOf('云朵摇篮')).toEqual(['编辑', '删除'])
  const { id } = spotNamed('云朵摇篮')
  expect(page.emitted('choose')).toMatchObject([[{ id, scenicId: id, scenicType: '棚内实景', isInSery: false }]])
  expect(page.emitted('close')).toBeUndefined()
})

test('a refused save keeps the dialog with what was typed; an edit keeps what the form does not show', async () => {
  await open({ service: openPlatform })
  await press('编辑', rowOf('云朵摇篮'))
  await type('请输入名称', '奶油客厅')
  await type('请输入级别', '35a')
  expect(field('请输入级别').value).toBe('35')
  await press('确定')
  await vi.waitFor(() => expect(toasts()).toContain('景点“奶油客厅”已存在'))
  expect(field('请输入名称').value).toBe('奶油客厅')

  const { id, scenicTypeId } = spotNamed('云朵摇篮')
  await type('请输入名称', '云朵秋千')
  await press('确定')
  await vi.waitFor(() => expect(buttonsOf('云朵秋千')).toHaveLength(3))
  expect(studio.sent('scenic/save').at(-1)).toEqual({
    id,
    scenicTypeId,
    scenicType: '棚内实景',
    scenicName: '云朵秋千',
    level: '35',
    type: '内景',
  })
})

test('a new spot needs a name, a category and a level', async () => {
  await open()
  await press('点击添加')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请输入名称', '请选择景点分类', '请输入级别'])
  expect(studio.sent('scenic/save')).toEqual([])
})

test('deleting a spot asks nothing', async () => {
  await open()
  await press('删除', rowOf('云朵摇篮'))
  await vi.waitFor(() => expect(() => rowOf('云朵摇篮')).toThrow())
  expect(toasts()).toContain('删除成功')
})

test('categories are added under names of 1 to 20 characters; only the own ones can be deleted', async () => {
  await open()
  await press('点击添加')
  await press('设置')
  const prompt = await vi.waitFor(() => document.querySelector<HTMLInputElement>('.el-message-box input')!)
  for (const wrong of ['  ', '一'.repeat(21)]) {
    prompt.value = wrong
    prompt.dispatchEvent(new Event('input'))
    await pressInBox('确定')
    expect(document.querySelector('.el-message-box__errormsg')!.textContent).toBe('请输入有效的景点分类')
  }
  prompt.value = ` ${'一'.repeat(20)}`
  prompt.dispatchEvent(new Event('input'))
  await pressInBox('确定')
  await vi.waitFor(() => expect(toasts()).toContain('添加成功'))

  const mark = (name: string) => document.querySelector<HTMLElement>(`[aria-label="删除${name}"]`)
  document.querySelectorAll<HTMLElement>('.el-select__wrapper')[1]!.click()
  await vi.waitFor(() => expect(mark('主题场景')).not.toBeNull())
  expect(mark('棚内实景')).toBeNull()
  mark('主题场景')!.click()
  await vi.waitFor(() => expect(toasts()).toContainEqual(expect.stringMatching(/^该分类下还有 \d+ 个景点，不能删除$/)))
  expect(studio.sent(/type\/delete/)).toEqual([])
})
