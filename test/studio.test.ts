import { expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import { erpApi } from '../src/common/apis'
import { settled } from './page'
import { openScreen, openStudio } from './screen'

const ask = (name: string) => erpApi.post('things/save', { name }, { quiet: true })

test('a held answer arrives after later ones; refusals and a dead server last until they are undone', async () => {
  const { answer, hold, refuse, cutOff, sent } = openStudio()
  answer('things/save', { code: 1 })
  const release = hold('save')
  const arrived: string[] = []
  for (const name of ['early', 'late']) {
    void ask(name).then(() => arrived.push(name))
    await expect.poll(() => sent('save').at(-1)).toEqual({ name })
  }
  await settled()
  expect(arrived).toEqual(['late'])
  await release()
  expect(arrived).toEqual(['late', 'early'])

  const allow = refuse('save', '不行')
  const reconnect = cutOff()
  expect(await ask('')).toMatchObject({ why: 'failed' })
  reconnect()
  expect(await ask('')).toMatchObject({ why: 'refused', msg: '不行' })
  allow()
  expect(await ask('')).toMatchObject({ ok: true })
})

test('a screen gets new props, and is kept while another one is shown', async () => {
  let made = 0
  const Screen = defineComponent((props: { name: string }) => (made++, () => h('p', props.name)), { props: ['name'] })
  const { page, setProps, go, at } = await openScreen(Screen, { route: '/things?id=1', props: { name: '甲' } })
  await setProps({ name: '乙' })
  expect(page.text()).toBe('乙')
  await go({ name: 'orders', query: { id: 2 } })
  expect([at(), document.body.textContent]).toEqual(['/orders?id=2', ''])
  await go('/things')
  expect([made, document.body.textContent]).toEqual([1, '乙'])
})

test('a studio answers what the real services are known to, and what the test names beyond it', async () => {
  const fieldsOf = async (studio: ReturnType<typeof openStudio>) => {
    const factories = studio.records.collection('factories')
    for (const { id } of factories.all()) factories.patch(id, { ownField: 'x' } as object)
    const result = await erpApi.post<object[]>('factory/list', {})
    return Object.keys((result.ok && result.data?.[0]) || {})
  }
  const kinds = () => erpApi.get('sorvane/membership/getChargeTypes', undefined, { quiet: true })
  const beyond = ['factory/list data(ownField)', 'membership/getChargeTypes data(*)']
  expect(await fieldsOf(openStudio({ beyond }))).toContain('ownField')
  expect(await kinds()).toMatchObject({ ok: true })
  expect(await fieldsOf(openStudio())).not.toContain('ownField')
  expect(await kinds()).toMatchObject({ why: 'refused', status: 404 })
})

test('a refusal of the demo studio can be switched off, to see what the page would have sent', async () => {
  const { accept, sent } = openStudio()
  const remove = () => erpApi.post('factory/delete', { id: 999 }, { quiet: true })
  expect(await remove()).toMatchObject({ why: 'refused' })
  accept('factory/delete')
  expect(await remove()).toMatchObject({ ok: true })
  expect(sent('factory/delete')).toEqual([{ id: 999 }, { id: 999 }])
})
