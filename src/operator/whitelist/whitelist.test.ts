import { expect, test } from 'vitest'
import { dialog, field, press, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import WhitelistPage from './WhitelistPage.vue'

test('the form begins with the last function’s texts; only a success counts as one', async () => {
  const { sent, refuse, records } = await openScreen(WhitelistPage, { as: '平台运营' })
  await press('新增')
  await type('接口名', '门店海报', dialog())
  await type('接口路径', '/poster/one', dialog())
  await press('接口', dialog())
  await press('保存')
  await press('新增')
  expect([field('接口名', dialog()).value, field('接口路径', dialog()).value]).toEqual(['门店海报', '/poster/one'])
  await type('接口路径', '/poster/two', dialog())
  await press('保存')
  expect(sent('whitelist/save').at(-1)).toEqual({
    interfaceName: '门店海报',
    interfaceAddress: '/poster/two',
    type: '0',
  })

  const { createTime } = records.collection('whitelist').where({ interfaceAddress: '/poster/two' })[0]!
  await press('编辑', rowOf('/poster/two'))
  await press('页面', dialog())
  await press('保存')
  expect(sent('whitelist/save').at(-1)).toMatchObject({ createTime, type: '1' })

  const allow = refuse(/whitelist\/delete/, '该功能正在使用')
  await press('删除', rowOf('/poster/two'))
  expect(toasts()).toContain('该功能正在使用')
  allow()
  await press('删除', rowOf('/poster/two'))
  expect(() => rowOf('/poster/two')).toThrow()
})
