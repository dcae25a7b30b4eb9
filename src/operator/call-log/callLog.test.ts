import { expect, test } from 'vitest'
import { cellsOf, press, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { loadFunction } from '../whitelist/whitelist.api'
import CallLog from './CallLog.vue'

test('a store’s calls are found, also after a load that failed', async () => {
  const { signIn, sent, cutOff } = openStudio()
  await loadFunction(1)
  signIn('平台运营')
  const reconnect = cutOff()
  await openScreen(CallLog)
  expect(document.body.textContent).toContain('加载失败')
  reconnect()
  await type('门店/员工名称查询', '周慧敏')
  await type('方法名', 'whitelist')
  await press('查询')
  expect(sent('fingByParams').at(-1)).toEqual({
    pageNumber: 1,
    pageSize: 10,
    searchParam: '周慧敏',
    method: 'whitelist',
  })
  expect(cellsOf('whitelist/edit')).toMatchObject({
    门店名称: '晨光儿童摄影湖滨店',
    员工名称: '周慧敏',
    参数: '{"id":"1"}',
  })
})
