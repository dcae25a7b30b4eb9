import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openScreen } from '@test/screen'
import { useShown } from '.'
import { storedRights } from '../session'

test('a screen shown again reloads and reads the rights again', async () => {
  const reload = vi.fn()
  const screen = defineComponent(() => {
    const { can } = useShown(reload)
    return () => h('p', can('takePhotos_import') ? '导入' : '')
  })
  const { go } = await openScreen([
    {
      name: 'takePhotos',
      path: '/takePhotos',
      component: screen,
      meta: { keepAlive: true },
    },
  ])
  await go('/pickUp')
  storedRights.set({ takePhotos_import: 1 })
  await go('/takePhotos')
  expect(reload).toHaveBeenCalledTimes(2)
  expect(document.body.textContent).toContain('导入')
})
