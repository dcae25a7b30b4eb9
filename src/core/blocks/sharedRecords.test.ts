import { describe, expect, test, vi } from 'vitest'
import { erpApi } from '@/common/apis'
import { pressInBox, toasts } from '@test/page'
import { openState, openStudio, type Studio } from '@test/screen'
import { settled } from '@test/settled'
import type { StudioOptions } from '@test/studio'
import { asNow, asSeen, takeInChanges, useFormDialog, useList, usePagedList, useSingleSave, type PageRequest } from '.'
import { copyOf } from '../helpers/copyOf'
import { mergeChanges } from '../helpers/mergeChanges'
import { makeWay } from '../nextUser'
import { mapData, notOffered, notSent, type CallResult } from '../request'

interface Factory {
  id: number
  factoryName: string
  address: string
}

const studioWithFactories = (options?: StudioOptions) => {
  const studio = openStudio(options)
  const named = (factoryName: string) => studio.records.collection('factories').where({ factoryName })
  return { ...studio, named }
}
const blankFactory = ({ records }: Studio) => ({
  ...records.collection('factories').all()[0]!,
  id: undefined,
  factoryName: '甲厂',
})
const add = (factoryName: string) => erpApi.post('factory/add', { factoryName })

const loadFactories = () => erpApi.post<Factory[]>('factory/list')

test('a save without an answer is sent again at once and is done once; so are two at the same time', async () => {
  const { loseAnswer, named, requests } = studioWithFactories({ keepsKeys: true })
  await loadFactories() // its answer tells that the service knows the keys
  loseAnswer('factory/add')
  expect(await add('甲厂')).toMatchObject({ ok: true })
  expect([named('甲厂').length, requests.filter(({ path }) => path.endsWith('/add')).length]).toEqual([1, 2])

  await Promise.all([add('乙厂'), add('乙厂')])
  expect(named('乙厂')).toHaveLength(1)
  await add('乙厂')
  expect(named('乙厂')).toHaveLength(2)
})

interface Step {
  dialog: ReturnType<typeof factoryDialog>
  studio: ReturnType<typeof studioWithFactories>
}
const factoryDialog = (list = useList(loadFactories)) =>
  useFormDialog({
    blank: () => ({ factoryName: '', address: '' }),
    save: (form, row?: Factory) => erpApi.post(`factory/${row ? 'update' : 'add'}`, { ...row, ...form }),
    list,
  })

test.each<[string, (step: Step) => unknown, object[]]>([
  ['the same form', () => {}, [{ address: '一号' }]],
  [
    'a colleague has added the same meanwhile',
    ({ studio }) => studio.records.collection('factories').insert({ ...blankFactory(studio), address: '同事' }),
    [{ address: '一号' }, { address: '同事' }],
  ],
  [
    'a changed form, as the user chooses',
    async ({ dialog }) => {
      dialog.form.address = '二号'
      void dialog.submit()
      await pressInBox('再次保存')
      await settled()
    },
    [{ address: '一号' }, { address: '二号' }],
  ],
  [
    'the dialog closed and opened again',
    async ({ dialog }) => {
      await dialog.close()
      await dialog.add({ factoryName: '甲厂', address: '一号' })
    },
    [{ address: '一号' }],
  ],
  [
    'a second and different form',
    async ({ dialog }) => {
      await dialog.close()
      await dialog.add({ factoryName: '甲厂', address: '三号' })
    },
    [{ address: '一号' }, { address: '三号' }],
  ],
])('after a save without an answer: %s', async (_, next, expected) => {
  const studio = studioWithFactories({ keepsKeys: true })
  const { state: dialog } = await openState(() => factoryDialog())
  await dialog.add({ factoryName: '甲厂', address: '一号' })
  studio.loseAnswer('factory/add', 2)
  expect([await dialog.submit(), dialog.visible]).toEqual([false, true])
  await next({ dialog, studio })
  if (dialog.visible) expect(await dialog.submit()).toBe(true)
  expect(studio.named('甲厂')).toMatchObject(expected)
})

test('what was typed after an addition without an answer changes no other record that has the answered id', async () => {
  const { loseAnswer, records, named } = studioWithFactories()
  const other = records.collection('factories').where({ storeId: 1 })[0]!
  const { state: dialog } = await openState(() => {
    const factories = useList(loadFactories)
    return useFormDialog({
      blank: () => ({ factoryName: '', address: '' }),
      save: async (form, row?: Factory) =>
        mapData(await erpApi.post(`factory/${row ? 'update' : 'add'}`, { ...row, ...form }), () => other.id),
      list: factories,
    })
  })
  await dialog.add({ factoryName: '甲厂' })
  loseAnswer('factory/add', 2)
  await dialog.submit()
  dialog.form.address = '二号'
  void dialog.submit()
  await pressInBox('取消')
  expect([records.collection('factories').find(other.id), named('甲厂').length]).toEqual([other, 1])
})

test('what was saved before the browser was killed can be saved a second time', async () => {
  const { named, hold } = studioWithFactories()
  await loadFactories()
  const answer = hold('factory/add')
  const first = add('甲厂')
  await vi.waitUntil(() => named('甲厂').length)
  const onDisk = Object.entries(localStorage).filter(([key]) => key.startsWith('openSave:'))
  await answer()
  await first
  for (const [key, save] of onDisk) localStorage.setItem(key, save as string) // the browser hadn't written down yet that the answer has come
  vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(Date.now() + 1)
  await add('甲厂')
  expect(named('甲厂')).toHaveLength(2)
})

test('a page that is loaded again knows a save without an answer', async () => {
  const { named, loseAnswer } = studioWithFactories({ keepsKeys: true })
  await loadFactories()
  loseAnswer('factory/add', 2)
  await add('甲厂')
  makeWay()
  vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(Date.now() + 1)
  expect(await add('甲厂')).toMatchObject({ ok: true })
  expect(named('甲厂')).toHaveLength(1)
})

test('a list that the server doesn’t offer says so in its place, and nowhere else', async () => {
  openStudio().answer('factory/list', () => new Response('', { status: 404 }))
  const { state: list } = await openState(() => useList(loadFactories))
  expect(list.failed).toBe(notOffered)
  await expect.poll(toasts).toEqual([])
})

describe('a service that knows no keys', () => {
  test('has its new record looked up, with a call of its own', async () => {
    const studio = studioWithFactories()
    const { state: single } = await openState(() =>
      useSingleSave<string, unknown, Factory>({
        load: loadFactories,
        idOf: ({ id }) => id,
        isSame: ({ factoryName }, wanted) => factoryName === wanted,
        answerOf: () => null,
      }),
    )
    const save = (name: string) => single.save(name, () => add(name))
    studio.records.collection('factories').insert({ ...blankFactory(studio), factoryName: '甲厂' })

    studio.loseAnswer('factory/add')
    expect(await save('甲厂')).toMatchObject({ ok: true })
    expect(studio.named('甲厂')).toHaveLength(2)

    studio.loseAnswer('factory/add')
    const reconnect = studio.cutOff('factory/list')
    expect(await save('乙厂')).toMatchObject({ ok: false })
    reconnect()
    await save('乙厂')
    expect(studio.named('乙厂')).toHaveLength(1)

    const mend = studio.cutOff('factory/add')
    expect(await save('丙厂')).toMatchObject({ ok: false, why: 'failed' })
    mend()
    expect(await save('丙厂')).toMatchObject({ ok: true })
    expect(studio.named('丙厂')).toHaveLength(1)
  })

  test('leaves it to the user to look: the list behind the dialog shows what has arrived', async () => {
    const studio = studioWithFactories()
    const { state } = await openState(() => {
      const factories = useList(loadFactories)
      return { factories, dialog: factoryDialog(factories) }
    })
    const { dialog, factories } = state
    await dialog.add({ factoryName: '甲厂' })
    studio.loseAnswer('factory/add')
    await dialog.submit()
    expect(toasts().at(-1)).toContain('请先核对')
    await expect.poll(() => factories.rows.map(({ factoryName }) => factoryName)).toContain('甲厂')
    void dialog.submit()
    await pressInBox('取消')
    expect([studio.named('甲厂').length, dialog.visible]).toEqual([1, true])
  })
})

test('an edit whose answer got lost is made again, over what a colleague has changed since', async () => {
  const studio = studioWithFactories()
  const factory = studio.records.collection('factories').where({ storeId: 1 })[0]!
  const { state: dialog } = await openState(() =>
    useFormDialog<Factory>({
      blank: () => ({ id: 0, factoryName: '', address: '' }),
      save: (form) => erpApi.post('factory/update', form),
    }),
  )
  await dialog.edit({ id: factory.id, factoryName: '我的', address: '' })
  studio.loseAnswer('factory/update')
  expect(await dialog.submit()).toBe(false)
  studio.records.collection('factories').patch(factory.id, { factoryName: '同事的' })
  expect(await dialog.submit()).toBe(true)
  expect(studio.records.collection('factories').find(factory.id)?.factoryName).toBe('我的')
})

test('a record that was searched by its name can be saved on, after its new name has got no answer', async () => {
  const { records, loseAnswer, named } = studioWithFactories()
  const { factoryName } = records.collection('factories').where({ storeId: 1 })[0]!
  const search = async () =>
    mapData(await loadFactories(), (rows) => rows!.filter((row) => row.factoryName === factoryName))
  const list = await openState(() => useList(search))
  const { state: dialog } = await openState(() => factoryDialog(list.state))
  await dialog.edit(list.state.rows[0]!)
  dialog.form.factoryName = '乙厂'
  loseAnswer('factory/update')
  expect(await dialog.submit()).toBe(false)
  dialog.form.address = '二号'
  expect(await dialog.submit()).toBe(true)
  expect(toasts().join()).not.toContain('同事')
  expect(named('乙厂')).toMatchObject([{ address: '二号' }])
})

describe('an edit keeps what colleagues have changed since its dialog opened', () => {
  const read = (id: number) =>
    erpApi
      .post<Factory[]>('factory/list')
      .then((found) => mapData(found, (rows) => (rows ?? []).find((row) => row.id === id)!))
  test.each([
    ['read from its list', () => ({ list: useList(loadFactories) })],
    ['loaded by itself', () => ({ load: ({ id }: Factory) => read(id) })],
    ['read by a call of its own', () => ({ read: ({ id }: Factory) => read(id) })],
  ])('%s', async (_, source) => {
    const studio = studioWithFactories({ keepsKeys: true })
    const factories = studio.records.collection('factories')
    const factory = factories.where({ storeId: 1 })[0]!
    const { state: dialog } = await openState(() =>
      useFormDialog<Factory>({
        blank: () => ({ id: 0, factoryName: '', address: '' }),
        save: (form) => erpApi.post('factory/update', form),
        labels: { factoryName: '厂家名称' },
        ...source(),
      }),
    )
    await dialog.edit(copyOf(factory))
    dialog.form.factoryName = '我的'
    factories.patch(factory.id, { address: '同事的地址' })
    studio.loseAnswer('factory/update', 2)
    expect(await dialog.submit()).toBe(false)
    expect(factories.find(factory.id)).toMatchObject({ factoryName: '我的', address: '同事的地址' })

    // what has arrived of one's own is no colleague's
    dialog.form.factoryName = '还是我的'
    expect(await dialog.submit()).toBe(true)

    await dialog.edit(copyOf(factories.find(factory.id)!))
    dialog.form.factoryName = '甲'
    factories.patch(factory.id, { factoryName: '乙' })
    const saved = dialog.submit()
    await expect.poll(() => document.body.textContent).toContain('厂家名称（您：甲，同事：乙）')
    await pressInBox('保留同事的')
    expect([await saved, factories.find(factory.id)?.factoryName]).toEqual([true, '乙'])
  })
})

test('the first record is saved where the service tells of none by sending nothing', async () => {
  const found: CallResult<{ content: Factory[] } | null> = { ok: true, data: null, msg: '' }
  const single = useSingleSave<string, null, Factory>({
    load: async () => mapData(found, (page) => page!.content),
    idOf: ({ id }) => id,
    isSame: ({ factoryName }, name) => factoryName === name,
    answerOf: () => null,
  })
  expect(await single.save('甲厂', async () => ({ ok: true, data: null, msg: '' }))).toMatchObject({ ok: true })
})

test('a verdict goes out on rows as they are seen, and a switch over the row as it is', async () => {
  const studio = studioWithFactories()
  const factories = studio.records.collection('factories')
  const { state } = await openState(() => ({ list: useList(loadFactories) }))
  const row = state.list.rows[0]!
  const sent = vi.fn(async () => ({ ok: true, data: null, msg: '' }) as const)
  const judge = asSeen(state.list, [row], ({ address }) => address, sent)
  const reconnect = studio.cutOff('factory/list')
  await judge()
  reconnect()
  factories.patch(row.id, { address: '换了' })
  await judge()
  expect([sent.mock.calls.length, toasts().at(-1)]).toEqual([0, expect.stringContaining('有了变动')])
  await judge()
  expect(sent).toHaveBeenCalledOnce()

  await asNow(state.list, row, async ({ address }) => (expect(address).toBe('换了'), notSent))
  factories.remove(row.id)
  await judge()
  await judge()
  expect([sent.mock.calls.length, toasts().at(-1)]).toEqual([1, expect.stringContaining('已不在当前列表中')])
})

test('one thing of a row whose answer was lost is saved again, whatever a colleague has saved since', async () => {
  const { records, loseAnswer } = studioWithFactories({ keepsKeys: true })
  const { state: list } = await openState(() => useList(loadFactories))
  const row = list.rows[0]!
  const move = () => asNow(list, row, (now) => erpApi.post('factory/update', { ...now, address: '新址' }))
  loseAnswer('factory/update', 2)
  await move()
  records.collection('factories').patch(row.id, { address: row.address })
  await move()
  expect(records.collection('factories').find(row.id)!.address).toBe('新址')
})

test('a verdict reaches rows that new ones have moved to the next page, whatever else changes by itself', async () => {
  const studio = studioWithFactories()
  const factories = studio.records.collection('factories')
  const { state } = await openState(() => {
    let loads = 0
    const load = async ({ pageNumber, pageSize }: PageRequest) => {
      loads++
      const rows = factories.all().toReversed()
      const content = rows.slice((pageNumber - 1) * pageSize, pageNumber * pageSize).map((row) => ({ ...row, loads }))
      return { ok: true, data: { content, totalElements: rows.length }, msg: '' } as const
    }
    return { list: usePagedList({ load, size: 2 }) }
  })
  const row = state.list.rows.at(-1)!
  const sent = vi.fn(async () => ({ ok: true, data: null, msg: '' }) as const)
  const judge = asSeen(state.list, [row], ({ address }) => address, sent)
  factories.insert({ ...row, id: undefined })
  await judge()
  expect(sent).toHaveBeenCalledOnce()
  factories.patch(row.id, { address: '换了' })
  await judge()
  expect([sent.mock.calls.length, toasts().at(-1)]).toEqual([1, expect.stringContaining('有了变动，本次')])
})

const order = {
  remark: '',
  price: 100,
  staff: ['甲'],
  shootings: [
    { id: 1, place: '外景', day: '' },
    { id: 2, place: '棚拍', day: '' },
  ] as { id?: number; place: string; day: string }[],
}
const [outside, inside] = order.shootings as [(typeof order.shootings)[0], (typeof order.shootings)[0]]

test('fields and entries that others changed, added or removed are taken over, and mine stay', () => {
  const mine = { ...order, remark: '我', shootings: [{ ...outside, place: '海边' }, inside, { place: '新', day: '' }] }
  const theirs = {
    ...order,
    price: 120,
    shootings: [
      { ...outside, day: '2026-01-02' },
      { id: 3, place: '夜景', day: '' },
    ],
  }
  const { merged, changes } = mergeChanges(order, mine, theirs)
  expect(merged).toEqual({
    ...order,
    remark: '我',
    price: 120,
    shootings: [
      { id: 1, place: '海边', day: '2026-01-02' },
      { place: '新', day: '' },
      { id: 3, place: '夜景', day: '' },
    ],
  })
  expect(changes.map(({ path, isClash }) => [path.join('.'), isClash])).toEqual([
    ['price', false],
    ['shootings.day', false],
    ['shootings', false],
    ['shootings', false],
  ])
})

test('pictures are entries of their list, and what one has added oneself isn’t added twice', () => {
  const was = { pictures: ['/a.jpg', '/b.jpg'], lines: [outside] }
  const mine = { pictures: ['/a.jpg', '/b.jpg', '/mine.jpg'], lines: [outside, { place: '新', day: '' }] }
  const theirs = { pictures: ['/b.jpg', '/theirs.jpg'], lines: [outside, { id: 7, place: '新', day: '' }] }
  const { merged, changes } = mergeChanges<typeof mine>(was, mine, theirs)
  expect(merged.pictures).toEqual(['/b.jpg', '/mine.jpg', '/theirs.jpg'])
  expect(merged.lines).toEqual(theirs.lines)
  expect(changes.some(({ isClash }) => isClash)).toBe(false)
})

test('a colleague who moves entries or takes another record keeps that, and what one changed of a removed one is asked', () => {
  const third = { id: 3, place: '夜景', day: '' }
  const was = { shootings: [outside, inside, third], guest: { id: 1, phone: '1', address: '' } }
  const mine = { ...was, shootings: [{ ...outside, day: 'x' }, { place: '新', day: '' }, inside, third] }
  const theirs = { shootings: [third, outside], guest: { id: 2, phone: '2', address: 'b' } }
  const taken = mergeChanges(was, mine, theirs)
  expect(taken.merged.shootings.map(({ place }) => place)).toEqual(['夜景', '外景', '新'])
  expect(taken.merged.guest).toEqual(theirs.guest)

  const withAddress = { ...was, guest: { ...was.guest, address: 'a' } }
  expect(mergeChanges(was, withAddress, theirs).merged.guest).toEqual(withAddress.guest)
  const { merged, changes } = mergeChanges(was, mine, { ...was, shootings: [inside, third] })
  expect([merged.shootings, changes.map(({ isClash }) => isClash)]).toEqual([mine.shootings, [true]])
})

test.each([
  ['价格', { ...order, price: 110 }, { ...order, price: 120 }],
  [
    'an entry that one removed and the other changed',
    { ...order, shootings: [inside] },
    { ...order, shootings: [{ ...outside, day: 'x' }, inside] },
  ],
  ['a list without ids', { ...order, staff: ['乙'] }, { ...order, staff: ['丙'] }],
])('both changed %s: mine stays unless theirs is preferred', (_, mine, theirs) => {
  const kept = mergeChanges(order, mine, theirs)
  expect([kept.merged, kept.changes.map(({ isClash }) => isClash)]).toEqual([mine, [true]])
  expect(mergeChanges(order, mine, theirs, { prefersTheirs: true }).merged).toMatchObject({
    ...theirs,
    shootings: expect.arrayContaining(theirs.shootings),
  })
})

test('before a save the user is asked only about what both changed, and may look first', async () => {
  openStudio()
  const labels = { price: '价格', remark: '备注' }
  const read = async (): Promise<CallResult<typeof order>> => ({
    ok: true,
    msg: '',
    data: { ...order, price: 120, remark: '同事' },
  })
  const take = (mine: typeof order) => takeInChanges({ was: order, mine, read, labels })
  expect(await take({ ...order, staff: ['乙'] })).toMatchObject({ mine: { price: 120, remark: '同事', staff: ['乙'] } })
  expect(toasts().at(-1)).toBe('同事刚修改了备注、价格，已为您保留')

  for (const [answer, price] of [
    ['保存我的', 90],
    ['保留同事的', 120],
    ['关闭此对话框', undefined],
  ] as const) {
    const taken = take({ ...order, price: 90 })
    await expect.poll(() => document.body.textContent).toContain('价格（您：90，同事：120）')
    await pressInBox(answer)
    expect((await taken)?.mine.price).toBe(price)
  }
  expect(await takeInChanges({ was: order, mine: order, labels, read: () => erpApi.get('gone') })).toBeUndefined()
})
