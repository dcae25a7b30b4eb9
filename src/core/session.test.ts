import { expect, test } from 'vitest'
import { computed } from 'vue'
import { can, isDenied, storedRights } from './session'

test('what is open follows rights that come late, and those that are taken back', () => {
  storedRights.remove()
  const offered = computed(() => [can('orderManage_delete'), isDenied('case_delete')])
  expect(offered.value).toEqual([false, false])
  storedRights.set({ orderManage_delete: 1, case_delete: 0 })
  expect(offered.value).toEqual([true, true])
  storedRights.set({ orderManage_delete: 0 })
  expect(offered.value).toEqual([false, false])
})
