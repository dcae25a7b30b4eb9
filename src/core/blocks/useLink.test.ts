import { expect, test, vi } from 'vitest'
import { openState } from '@test/screen'
import { useLink } from '.'
import { wayBack } from '../router/followed'

test('a kept screen follows the links to it, and not those to other screens', async () => {
  const follow = vi.fn()
  const { go } = await openState(() => useLink(follow), { route: '/customers?id=1' })
  for (const address of ['/customers?id=2', '/orders?id=3', '/orders?id=4', '/customers?id=2']) await go(address)
  expect(follow.mock.calls).toEqual([[{ id: '1' }], [{ id: '2' }], [{ id: '2' }]])
})

test('whoever comes back by the tab, or by "back", finds what was shown last', async () => {
  const follow = vi.fn()
  const { go, router } = await openState(() => useLink(follow), { route: '/customers?id=1' })
  await go('/customers?id=2')
  await go('/orders')
  await go(wayBack(router, { path: '/customers', query: { id: '1' } }))
  await go('/orders')
  router.back()
  await vi.waitFor(() => expect(router.currentRoute.value.path).toBe('/customers'))
  expect(follow).toHaveBeenCalledTimes(2)

  await go('/orders')
  await go('/customers?id=1')
  expect(follow.mock.lastCall).toEqual([{ id: '1' }])
  expect(follow).toHaveBeenCalledTimes(3)
})
