import { utils, write } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { settled } from '@test/page'
import { openScreen } from '@test/screen'
import ImportedOrders from './ImportedOrders.vue'

test('a file whose import got no answer is not told as a failure, and the list shows what has come', async () => {
  const { loseAnswer } = await openScreen(ImportedOrders)
  loseAnswer('importNew')
  const sheet = utils.aoa_to_sheet([['订单号'], ['OLD-2019-1']])
  const file = new File([write(utils.book_new(sheet), { type: 'array' }) as ArrayBuffer], '旧订单.xlsx')
  const input = document.querySelector<HTMLInputElement>('input[type=file]')!
  Object.defineProperty(input, 'files', { value: [file], configurable: true })
  input.dispatchEvent(new Event('change'))
  await settled()
  expect(document.querySelector('.el-message-box')!.textContent).toContain('旧订单.xlsx：没有收到服务器的回应')
  expect(document.body.textContent).toContain('OLD-2019-1')
})
