import { expect, test } from 'vitest'
import { press } from '@test/page'
import { openScreen } from '@test/screen'
import ClerkNames from './ClerkNames.vue'

test('who took an order is listed, also where the row tells their names alone', async () => {
  await openScreen(ClerkNames, { props: { row: { clerkName: '周慧敏,林晓棠' } } })
  await press('周慧敏,林晓棠')
  const listed = [...document.querySelectorAll('.el-popover > div')].map(({ textContent }) => textContent.trim())
  expect(listed).toEqual(['接单人', '周慧敏', '林晓棠'])
})
