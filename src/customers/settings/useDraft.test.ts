import { expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { useList } from '@/core/blocks'
import { settled, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import { useDraft } from './useDraft'

test('what the service makes of one’s own save is no colleague’s change', async () => {
  interface Setting {
    name: string
    code?: string
  }
  let stored: Setting = { name: '甲', code: '甲-1' }
  let setting!: ReturnType<typeof useDraft<Setting, Setting>>
  await openScreen(
    defineComponent(() => {
      const list = useList(async () => ({ ok: true as const, data: [stored], msg: '' }))
      setting = useDraft(list, ([row]) => ({ ...row! }), { labels: { '': '设置' } })
      return () => null
    }),
  )
  await settled()
  for (const name of ['乙', '丙']) {
    setting.draft.value.name = name
    await setting.save(async (whole) => {
      stored = { ...whole, code: `${whole.name}-1` }
      return { ok: true, data: null, msg: '' }
    })
  }
  expect(stored).toEqual({ name: '丙', code: '丙-1' })
  expect(toasts().filter((text) => text.includes('同事'))).toEqual([])
  expect(setting.isChanged.value).toBe(false)
})
