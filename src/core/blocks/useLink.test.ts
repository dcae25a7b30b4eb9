import { expect, test, vi } from 'vitest'
import { openState } from '@test/screen'
import { useLink } from '.'

test('a kept screen follows the links to it, and not those to other screens', async () => {
  const follow = vi.fn()
  const { go } = await openState(() => useLink(follow), { route: '/customers?id=1' })
  for (const address of ['/customers?id=2', '/orders?id=3', '/orders?id=4', '/customers?id=2']) await go(address)
  expect(follow.mock.calls).toEqual([[{ id: '1' }], [{ id: '2' }], [{ id: '2' }]])
})
