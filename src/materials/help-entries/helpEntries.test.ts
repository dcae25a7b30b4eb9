import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, field, flip, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { usePlainEditor } from '@test/plainEditor'
import { openScreen, openStudio } from '@test/screen'
import HelpEntries from './HelpEntries.vue'

usePlainEditor()

test('the content team keeps the questions and their types', async () => {
  const studio = openStudio({ as: '平台运营' })
  const { sent, records } = studio
  // the code doesn't tell whether an entry is stored
  studio.answer('helpCenter/create', async ({ url, method, headers, text }) => {
    const reply = await studio.app.request(url, { method, headers, body: text })
    return Response.json({ ...(await reply.json()), code: 0 })
  })
  await openScreen(HelpEntries)
  await press('添加帮助中心')
  await press('保存')
  await expect.poll(formErrors).toEqual(['请选择类型', '请输入帮助中心标题'])

  await press('添加', dialog())
  const input = document.querySelector<HTMLInputElement>('.el-message-box input')!
  const answer = async (text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
    await pressInBox('确定')
  }
  await answer('打印 A4')
  expect(document.querySelector('.el-message-box')!.textContent).toContain('请输入汉字')
  await answer('打印问题')
  await choose('类型：', '打印问题', dialog())
  await type('名称：', '怎样打印', dialog())
  await press('保存')
  expect(cellsOf('怎样打印')).toMatchObject({ 类型: '打印问题', 对应产品: '' })

  await flip(rowOf('怎样打印'))
  expect(records.collection('typedHelpEntries').all().at(-1)).toMatchObject({ status: 0 })
  await press('编辑', rowOf('怎样打印'))
  await type('名称：', '怎样打印订单', dialog())
  await press('保存')
  expect(sent('helpCenter/create').at(-1)).toMatchObject({ status: 0, helpTitle: '怎样打印订单' })
  await press('删除', rowOf('怎样打印订单'))
  expect(document.body.textContent).toContain('此操作将永久删除该文件, 是否继续?')
  await pressInBox('确定')
  expect(() => rowOf('怎样打印')).toThrow()
  expect(toasts().at(-1)).toBe('删除成功')
})

test('leaders read an entry whole, others see the list', async () => {
  const { close, signIn } = await openScreen(HelpEntries)
  expect(document.body.textContent).not.toContain('添加帮助中心')
  await press('查看', rowOf('打印机没有反应'))
  expect(field('名称：', dialog())).toMatchObject({ value: '打印机没有反应', disabled: true })
  expect(dialog()!.textContent).not.toContain('确定')
  close()
  signIn('前台')
  await openScreen(HelpEntries)
  expect(cellsOf('打印机没有反应')).not.toHaveProperty('操作')
})
