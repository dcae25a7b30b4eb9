import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openScreen } from '@test/screen'
import { useShown } from '.'
import { storedRights } from '../session'

test('a screen shown again reloads, reads the rights again and knows how far it was scrolled', async () => {
  const reload = vi.fn()
  const screen = defineComponent(() => {
    const { can } = useShown(reload)
    return () => h('p', can('takePhotos_import') ? '导入' : '')
  })
  const { go, router } = await openScreen([
    {
      name: 'takePhotos',
      path: '/takePhotos',
      component: screen,
      meta: { keepAlive: true, scrollPosition: { x: 0, y: 0 } },
    },
  ])
  document.documentElement.scrollTop = 300
  window.dispatchEvent(new Event('scroll'))
  await go('/pickUp')
  document.documentElement.scrollTop = 5
  window.dispatchEvent(new Event('scroll'))
  storedRights.set({ takePhotos_import: 1 })
  await go('/takePhotos')
  expect(router.currentRoute.value.meta.scrollPosition).toEqual({ x: 0, y: 300 })
  expect(reload).toHaveBeenCalledTimes(2)
  expect(document.body.textContent).toContain('导入')
})
