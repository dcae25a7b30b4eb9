import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { DataGrid, tickColumn, type GridColumn } from '@/core/grid'
import type { CallResult } from '@/core/request'
import { tick } from '@test/page'
import { openScreen, openState } from '@test/screen'
import { PlainDialog, useAnswer, useLink, useList, useLoaded, useOptions, optionSource } from '.'

const done = <T>(data: T): CallResult<T> => ({ ok: true, data, msg: '' })

test('a list is fresh when its tab is shown again, and what was done in it stays', async () => {
  let rows = [
    { id: 1, name: '王' },
    { id: 2, name: '李' },
  ]
  const load = vi.fn(async () => done(structuredClone(rows)))
  const ticked = ref<typeof rows>([])
  const { go, page } = await openScreen({
    setup() {
      const list = useList(load)
      const columns: GridColumn<(typeof rows)[0]>[] = [tickColumn, { field: 'name', title: '姓名' }]
      return () =>
        h(DataGrid<(typeof rows)[0]>, {
          list,
          columns,
          ticked: ticked.value,
          'onUpdate:ticked': (now) => (ticked.value = now!),
        })
    },
  })
  await tick('李')
  rows = [
    { id: 3, name: '新来的' },
    { id: 2, name: '李四' },
  ]
  await go('/elsewhere')
  expect(load).toHaveBeenCalledOnce()
  await go('/screen')
  expect(load).toHaveBeenCalledTimes(2)
  expect(page.text()).toContain('新来的')
  expect(ticked.value).toEqual([{ id: 2, name: '李四' }])
})

test('a screen that is shown again loads nothing that it never had, nothing twice, and nothing that is being changed', async () => {
  const loads: string[] = []
  const load = (name: string) => async () => {
    loads.push(name)
    return done([{ name }])
  }
  const isOpen = ref(false)
  const isEdited = ref(false)
  const choices = optionSource(load('choices'))
  const { go } = await openState(() => {
    useOptions(choices)
    useList(load('dialog'), { when: () => isOpen.value })
    useList(load('form'), { staysWhile: () => isEdited.value })
    const searched = useList(load('searched'))
    useLink(({ id }) => id && searched.search())
    const record = useLoaded(load('record'))
    return record
  })
  expect(loads.splice(0).toSorted()).toEqual(['choices', 'form', 'record', 'searched'])
  isEdited.value = true
  await go('/elsewhere')
  await go('/screen?id=1')
  expect(loads.splice(0).toSorted()).toEqual(['record', 'searched'])
  isEdited.value = false
  isOpen.value = true
  await flushPromises()
  await go('/elsewhere')
  await go('/screen')
  expect(loads.toSorted()).toEqual(['dialog', 'dialog', 'form', 'record', 'searched'])
})

test('the lists of an awaited dialog come back fresh with the screen that opened it', async () => {
  const load = vi.fn(async () => done([1]))
  const Picker = defineComponent({
    setup() {
      useList(load)
      return () => h(PlainDialog, { title: '选择' })
    },
  })
  const { go, state: open } = await openState(() => useAnswer(Picker))
  void open()
  await flushPromises()
  await go('/elsewhere')
  expect(load).toHaveBeenCalledOnce()
  await go('/screen')
  expect(load).toHaveBeenCalledTimes(2)
})

test('what nobody has changed stays as it is, down to the object', async () => {
  let name = '王'
  const { state, go } = await openState(() => useLoaded(async () => done({ name })))
  const { record } = state
  await go('/elsewhere')
  await go('/screen')
  expect(state.record).toBe(record)
  name = '李'
  await go('/elsewhere')
  await go('/screen')
  expect(state.record).toEqual({ name: '李' })
})
