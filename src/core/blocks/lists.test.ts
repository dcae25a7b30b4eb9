import { flushPromises, mount } from '@vue/test-utils'
import { expect, expectTypeOf, onTestFinished, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { openStudio } from '@test/studio'
import { useList, usePagedList, type Page, type PageRequest } from '.'
import { mapData, withLists, type CallResult } from '../request'
import { workPlaceKey } from '../unsavedWork'
import { retryFailedLoads } from './failedLoads'

const done = <T>(data: T): CallResult<T> => ({ ok: true, data, msg: '' })
const refused: CallResult<never> = { ok: false, why: 'refused', msg: '不行' }

function inScreen<T>(setup: () => T) {
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  return scope.run(setup)!
}

interface Query {
  tab: string
  name: string
}

/** A list of the numbers from 1 to `service.count`. */
function numbers(
  options: {
    ready?: () => Promise<CallResult<unknown>>
    when?: () => unknown
    remembersSize?: boolean
    check?: (query: Query) => string | false
  } = {},
) {
  const echo = vi.fn(async ({ tab, name }: Query) => done(tab + name))
  const service = { count: 21, refuses: false, delay: undefined as Promise<unknown> | undefined }
  const load = vi.fn(async ({ pageNumber, pageSize }: Query & PageRequest): Promise<CallResult<Page<number>>> => {
    const { count, refuses, delay } = service
    await delay
    const all = Array.from({ length: count }, (_, index) => index + 1)
    return refuses
      ? refused
      : done({ content: all.splice((pageNumber - 1) * pageSize, pageSize), totalElements: count })
  })
  const list = inScreen(() =>
    usePagedList({
      load,
      defaults: (): Query => ({ tab: 'a', name: '' }),
      about: ({ tab }) => tab,
      figures: { echo },
      ...options,
    }),
  )
  return { list, load, service, echo }
}

test('a list loads by itself, once, with what its screen put into the query', async () => {
  const [left, loaded] = [numbers(), numbers()]
  Object.assign(left.list.query, { tab: 'b', name: '王' })
  void loaded.list.refresh()
  expect(left.list.loading).toBe(true)
  await flushPromises()
  expect(left.load.mock.calls).toEqual([[{ tab: 'b', name: '王', pageNumber: 1, pageSize: 10 }]])
  expect(loaded.load).toHaveBeenCalledOnce()
  expect([left.list.rows.length, left.list.total, left.list.figures.echo]).toEqual([10, 21, 'b王'])

  left.list.query.tab = 'c'
  void left.list.search()
  const unsound = numbers({ check: () => '请输入姓名' })
  void unsound.list.search()
  await flushPromises()
  expect([left.load.mock.calls.length, unsound.load.mock.calls.length]).toEqual([2, 1])
})

test('the newest answer counts, and a page that is gone leads to the last one', async () => {
  const { list, service } = numbers()
  await flushPromises()
  await list.changePage(3)
  service.count = 20
  await list.reload()
  expect([list.page, list.rows.length]).toEqual([2, 10])

  let release!: (value?: unknown) => void
  service.delay = new Promise((resolve) => (release = resolve))
  const slow = list.search()
  Object.assign(service, { count: 2, delay: undefined })
  await list.search()
  release()
  await slow
  expect([list.rows, list.loading]).toEqual([[1, 2], false])
})

test('after a failure the pager stays with the rows; rows about something else go', async () => {
  const { list, service } = numbers()
  await flushPromises()
  await list.changePage(2)
  service.refuses = true
  await list.changePage(3)
  await list.changeSize(50)
  expect([list.page, list.size, list.rows[0], list.failed]).toEqual([2, 10, 11, true])

  list.query.tab = 'b'
  await flushPromises()
  expect([list.page, list.rows, list.total, list.failed]).toEqual([1, [], 0, true])
})

test('figures change with the rows that they are about', async () => {
  const { list, service, echo } = numbers()
  await flushPromises()
  service.refuses = true
  list.query.name = '王'
  await list.search()
  await flushPromises()
  expect([list.rows.length, list.figures.echo]).toEqual([10, 'a'])
  service.refuses = false
  await list.search()
  await flushPromises()
  expect(list.figures.echo).toBe('a王')

  echo.mockReturnValueOnce(new Promise(() => {}))
  list.query.name = '李'
  await list.search()
  await expect.poll(() => list.figures.echo).toBeUndefined()
})

test('a file is of what stands in the search fields: that is searched for first, or there is none', async () => {
  const { list, load, service } = numbers({ check: ({ name }) => name === '?' && '请输入姓名' })
  let release!: (value?: unknown) => void
  service.delay = new Promise((resolve) => (release = resolve))
  const early = list.asked()
  release()
  expect([await early, await list.asked(), load.mock.calls.length]).toEqual([list.searched, list.searched, 1])

  list.query.name = '王'
  await list.changePage(2)
  list.query.name = '李'
  expect([(await list.asked())?.name, list.searched?.name, list.page]).toEqual(['李', '李', 1])

  // somebody searches on while a file waits
  service.delay = new Promise((resolve) => (release = resolve))
  list.query.name = '张'
  const waiting = list.asked()
  list.query.name = '赵'
  const searching = list.search()
  release()
  await searching
  expect((await waiting)?.name).toBe('赵')

  service.refuses = true
  list.query.name = '周'
  expect([await list.asked(), list.searched?.name]).toEqual([undefined, '赵'])
  list.query.name = '?'
  const before = load.mock.calls.length
  expect([await list.asked(), load.mock.calls.length]).toEqual([undefined, before])
  // the rows that are still shown can be had
  list.query.name = '赵'
  expect((await list.asked())?.name).toBe('赵')
})

test('a chosen page size stays after a reset, and is that of all lists of a screen', async () => {
  openStudio()
  const tab = ref('a')
  const open = (own: string) => numbers({ remembersSize: true, when: () => tab.value === own }).list
  const [list, other] = [open('a'), open('b')]
  await expect.poll(() => list.rows.length).toBe(10)
  await list.changeSize(20)
  await list.reset()
  expect([list.size, list.rows.length]).toEqual([20, 20])
  tab.value = 'b'
  await expect.poll(() => other.rows.length).toBe(20)
  tab.value = 'a'
  await expect.poll(() => list.rows.length).toBe(20)

  const later = open('a')
  await expect.poll(() => later.rows.length).toBe(20)
})

test('a screen’s list comes with the page size that its user chose, that of a dialog goes its own way', async () => {
  const { sent } = openStudio()
  const open = (isInDialog: boolean) => {
    let list!: ReturnType<typeof numbers>['list']
    const provided = isInDialog ? { [workPlaceKey as symbol]: {} } : {}
    const setup = () => {
      list = numbers().list
      return () => null
    }
    mount({ setup }, { global: { provide: provided } })
    return list
  }
  await open(false).changeSize(50)
  await open(true).changeSize(100)
  const [later, inDialog] = [open(false), open(true)]
  await expect.poll(() => [later.rows.length, inDialog.rows.length]).toEqual([21, 10])
  expect(sent('config/change')).toMatchObject([{ tableCount: 50 }])
})

test('a page size that comes late still counts while the rows are on their way', async () => {
  location.hash = '#/late'
  onTestFinished(() => void (location.hash = ''))
  const { answer, hold } = openStudio()
  answer('config/info', () => Response.json({ code: 1, msg: '', data: '20' }))
  const release = hold('config/info')
  const { list, load, service } = numbers({ remembersSize: true })
  service.delay = new Promise(() => {})
  await expect.poll(() => load.mock.calls.length).toBe(1)
  service.delay = undefined
  await release()
  await expect.poll(() => list.rows.length).toBe(20)
  expect(list.size).toBe(20)
})

test('a refresh has no mask, leaves out what was only typed, and is the same view', async () => {
  const { list, load } = numbers()
  await flushPromises()
  const { view } = list
  list.query.name = '王'
  const refreshing = list.refresh()
  expect(list.loading).toBe(false)
  await refreshing
  expect([load.mock.lastCall![0].name, list.view]).toEqual(['', view])
  await list.search()
  expect(list.searched?.name).toBe('王')
  expect(list.view).not.toBe(view)
})

test('a list waits for its dialog and for what its first query needs; 重新加载 tries that again', async () => {
  const isOpen = ref(false)
  let tabs: CallResult<unknown> = refused
  const { list, load } = numbers({
    when: () => isOpen.value,
    async ready() {
      if (tabs.ok) list.query.tab = 'b'
      return tabs
    },
  })
  await flushPromises()
  expect([list.loading, list.failed]).toEqual([false, false])
  isOpen.value = true
  await flushPromises()
  expect([list.failed, load.mock.calls]).toEqual([true, []])

  tabs = done(null)
  retryFailedLoads()
  await flushPromises()
  expect(load.mock.calls).toMatchObject([[{ tab: 'b' }]])
  expect(list.failed).toBe(false)
})

test('null is an empty list', async () => {
  const lists = inScreen(() => [
    useList<number>(async () => done(null)),
    usePagedList({ load: async () => done<Page<number> | null>(null) }),
    usePagedList({ load: async () => done({ content: null as never, totalElements: 0 }) }),
  ])
  await flushPromises()
  for (const list of lists) expect(list).toMatchObject({ rows: [], loading: false, failed: false })
  expect(withLists(done([{ name: null, children: [{ children: null }] }]), 'children')).toEqual(
    done([{ name: null, children: [{ children: [] }] }]),
  )
  expect(withLists(done<object>({ name: null }), 'lines')).toEqual(done({ name: null, lines: [] }))
})

test('other services name their pages differently, and the compiler knows which', async () => {
  const load = vi.fn(async (_query: object) => done({ list: ['甲'], total: 1 }))
  const list = inScreen(() => usePagedList({ load, paging: 'list' }))
  await flushPromises()
  expect([load.mock.lastCall, list.rows]).toEqual([[{ pageNum: 1, pageSize: 10 }], ['甲']])
  expectTypeOf(list.rows).toEqualTypeOf<string[]>()
  // @ts-expect-error this reply has no `content`
  inScreen(() => usePagedList({ load }))
})

test('a service that sends nothing instead of a page has no rows; a reply that makes no sense is a failure', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => log.mockRestore())
  const load = (data: unknown) => async () =>
    mapData(done(data as { rows: { id: number }[] }), ({ rows }) => rows.map(({ id }) => id))
  const [empty, missing, broken] = [null, undefined, {}].map((data) => inScreen(() => useList(load(data))))
  await flushPromises()
  expect([empty!.failed, empty!.rows, missing!.failed, broken!.failed]).toEqual([false, [], false, true])
})
