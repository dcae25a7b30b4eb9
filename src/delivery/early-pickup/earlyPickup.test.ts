import { expect, test } from 'vitest'
import { click, formErrors, press } from '@test/page'
import { openScreen } from '@test/screen'
import EarlyPickUp from './EarlyPickUp.vue'

test('only its pager loads, and its factory form only checks', async () => {
  const { requests } = await openScreen(EarlyPickUp)
  await press('查询')
  await press('重置')
  expect(requests).toEqual([])
  await click(document.querySelector('.el-pagination .el-select__wrapper'))
  await click([...document.querySelectorAll('[role=option]')].find(({ textContent }) => textContent?.includes('50')))
  expect(document.querySelector('.grid-row')).not.toBeNull()

  await press('厂家管理')
  await press('添加')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请选择厂家名称', '请输入厂家地址', '请输入联系人姓名', '请输入联系人电话'])
})
