import { expect, test, vi } from 'vitest'
import { h, onMounted, useTemplateRef } from 'vue'
import { useOwnStores } from '@/common/stores'
import { field, press, type } from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import OperationLog from './OperationLog.vue'
import { useOperationLog } from './useOperationLog'

test('filters count from the next search on; a reset keeps the page', async () => {
  const { state, records } = await openState(useOperationLog)
  const { log, ...dialog } = state
  const total = records.collection('operationLog').where({ storeId: 1 }).length
  dialog.open()
  await vi.waitFor(() => expect([log.total, dialog.modules.value.length]).toEqual([total, 3]))
  expect(dialog.stores.value.map(({ label }) => label)).toContain('晨光婚纱摄影城西店')

  await log.changePage(3)
  await dialog.chooseModule(8)
  expect(dialog.actions.value.map(({ actionName }) => actionName)).toContain('导入原片')
  dialog.chooseOperators([{ clerkId: 6, name: '何嘉树' }])
  dialog.keyword.value = '导入'
  expect([log.page, log.total]).toEqual([3, total])
  await dialog.search()
  expect(log.page).toBe(1)
  const found = log.rows.map(({ clerkName, content }) => clerkName + content.replace(/\d+/, ''))
  expect(new Set(found)).toEqual(new Set(['何嘉树导入原片张']))

  dialog.chooseOperators([])
  Object.assign(log.query, { startTime: '2001-01-01 00:00:00', endTime: '2001-01-02 23:59:59' })
  await dialog.search()
  expect(log.total).toBe(0)

  await dialog.reset()
  await log.changePage(2)
  await dialog.reset()
  expect([log.page, log.total, dialog.keyword.value]).toEqual([2, total, ''])
})

test('a period that can’t be read is gone after a reset', async () => {
  await openScreen({
    setup() {
      const log = useTemplateRef<InstanceType<typeof OperationLog>>('log')
      onMounted(() => log.value!.open())
      return () => h(OperationLog, { ref: 'log' })
    },
  })
  await type('开始日期', '年后')
  await press('重置')
  expect(field('开始日期').value).toBe('')
})

test('whoever works in several stores finds what was done in each', async () => {
  const { answer } = openStudio({ as: '前台' })
  const stores = [
    { storeId: 1, storeName: '湖滨店' },
    { storeId: 2, storeName: '城西店' },
  ]
  answer('findUserAllStore', { code: 1, data: stores })
  await useOwnStores().reload() // another test may have had them a moment ago
  const { state } = await openState(useOperationLog)
  const names = () => state.stores.value.map(({ label }) => label)
  await expect.poll(names, { timeout: 5000 }).toEqual(['湖滨店', '城西店'])
})
