import { enableAutoUnmount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { wayBack } from '@/core/router/followed'
import { openScreen } from '@test/screen'
import VersionNotes from './VersionNotes.vue'

enableAutoUnmount(afterEach)

async function open(path = '/editionManage') {
  const { page, go, router, cutOff } = await openScreen(VersionNotes, { route: path })
  const find = (text: string) => page.findAll('button, a').find((item) => item.isVisible() && item.text() === text)!
  return {
    go,
    router,
    cutOff,
    page,
    press: (text: string) => vi.waitFor(() => find(text).trigger('click')),
    async search(text: string) {
      await page.get('input').setValue(text)
      await page.get('form').trigger('submit')
    },
    shows: (...versions: string[]) =>
      vi.waitFor(() => {
        const rows = page.findAll('.grid-row').map((row) => row.get('td').text())
        expect(rows).toEqual(versions)
      }),
    reads: (heading: string) => vi.waitFor(() => expect(page.get('h1').text()).toBe(heading)),
  }
}
const all = ['2.9.4', '2.9.3', '2.9.2', '2.9.1', '2.9.0', '2.8.6']

test('finds a version by its theme and shows its note', async () => {
  const { search, press, shows, reads, page } = await open()
  await shows(...all)
  await search('照片导入')
  await shows('2.9.3')
  await press('详情')
  await reads('照片导入更稳')
  expect(page.findAll('video')).toHaveLength(1)

  await press('版本更新')
  await shows('2.9.3')
  await press('重置')
  await shows(...all)
})

test('opens on the version that the address names, but not on those of other screens', async () => {
  const { go, router, press, reads, page } = await open('/editionManage?customerId=1')
  await reads('短信模板')
  await press('版本更新')
  await go('/other?customerId=2')
  await go(wayBack(router, { path: '/editionManage', query: { customerId: 1 } }))
  expect(page.find('.detail').exists()).toBe(false) // as it was left
  await go('/other')
  await go('/editionManage?customerId=1')
  await reads('短信模板')
})

test('a note that could not be loaded can be asked for again', async () => {
  const { press, shows, reads, cutOff } = await open()
  await shows(...all)
  const reconnect = cutOff()
  await press('详情')
  await vi.waitFor(() => expect(document.body.textContent).toContain('加载失败'))
  reconnect()
  await press('重新加载')
  await reads('首页焕新，今天要做的事一眼看清')
})
