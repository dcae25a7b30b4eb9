import { ElCascader } from 'element-plus'
import { expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import { settled } from '@test/page'
import { openScreen } from '@test/screen'

test('Enter opens a tree of choices, and sends no form', async () => {
  await openScreen(
    defineComponent(() => () => h('form', h(ElCascader, { options: [{ value: 1, label: '礼服租赁' }] }))),
  )
  const input = document.querySelector<HTMLInputElement>('.el-cascader input')!
  const enter = new KeyboardEvent('keydown', { key: 'Enter', code: 'Enter', bubbles: true, cancelable: true })
  input.dispatchEvent(enter)
  await settled()
  expect([enter.defaultPrevented, input.getAttribute('aria-expanded')]).toEqual([true, 'true'])
})
