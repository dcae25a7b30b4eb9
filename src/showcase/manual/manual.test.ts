import { expect, test } from 'vitest'
import { choose, dialog, flip, press, rowOf, tick, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import ManualPages from './ManualPages.vue'

test('ticked pages are shared with a kind of stores, which get each one once', async () => {
  const { records } = await openScreen(ManualPages, { beyond: ['orderManual/share data(*)'] })
  await tick('韩式清新', '国风系列')
  await press('接单手册共享')
  const share = async () => {
    await choose('共享门店', '婚纱', dialog())
    await press('确定')
    return dialog()!.textContent
  }
  expect(dialog()!.textContent.match(/拍摄风格/g)).toHaveLength(2)
  expect(await share()).toContain('成功数量：2失败数量：0')
  expect(records.collection('manualPages').where({ storeId: 2 })).toHaveLength(2)
})

test('a page is hidden with a word, and stays as it was after a refusal', async () => {
  const { records, refuse } = await openScreen(ManualPages, { beyond: ['orderManual/share data(*)'] })
  const status = () => records.collection('manualPages').where({ title: '韩式清新' })[0]!.status
  await flip(rowOf('韩式清新'))
  expect([toasts().at(-1), status()]).toEqual(['操作成功', 0])
  refuse(/updateStatus/, '不能修改')
  await flip(rowOf('韩式清新'))
  expect([toasts().at(-1), rowOf('韩式清新').querySelector('.is-checked')]).toEqual(['不能修改', null])
})
