import { expect, test } from 'vitest'
import type { CallResult } from '@/core/request'
import { openState } from '@test/screen'
import { useActivityEditor } from './useActivityEditor'

const route = '/activityEdit?activityType=1'
interface Form {
  id?: number
  activityType: number
  shareTitle: string
  userPhone?: string
  bgmType: string
  backgroundMusic: string
}
const blank = (): Form => ({ activityType: 1, shareTitle: '', bgmType: '', backgroundMusic: '' })
const ok = <Data>(data: Data) => Promise.resolve({ ok: true as const, msg: '', data })

async function openEditor(send: (sent: Form) => Promise<CallResult<{ id?: number } | null>>) {
  const stored = new Map<string, Form>()
  const use = () =>
    useActivityEditor<Form>({
      idKey: 'activityId',
      blank,
      rules: {},
      check: () => undefined,
      read: (id) => ok({ ...stored.get(id)!, id: Number(id) }),
      begin: () => ok(blank()),
      send: (sent) => send(sent as Form),
    })
  const opened = await openState(use, { route })
  await expect.poll(() => opened.state.loading).toBe(false)
  return { ...opened, stored }
}

test('what was saved on the way isn’t what a link to a new activity opens', async () => {
  const { state, stored, at, go } = await openEditor(() => ok({ id: 7 }))
  state.form.shareTitle = '新年全家福'
  stored.set('7', { ...blank(), shareTitle: '新年全家福' })
  expect(await state.saveAndStay()).toBe(true)
  const own = `${route}&activityId=7`
  expect(at()).toBe(own)
  await go('/activityList')
  stored.set('7', { ...blank(), shareTitle: '同事改过的标题' })
  await go(own)
  await expect.poll(() => state.form.shareTitle).toBe('同事改过的标题')
  await go('/activityList')
  await go(route)
  await expect.poll(() => state.form).toEqual(blank())
  expect(state.saveText).toBe('立即创建')
})

test('whoever goes on elsewhere while an activity is saved stays there', async () => {
  const { state, at, go } = await openEditor(async () => {
    await go('/home')
    return ok({ id: 7 })
  })
  await state.save()
  expect(at()).toBe('/home')
})

test('a save whose answer was lost is found again, and what was typed since is a change of it', async () => {
  const sent: Form[] = []
  const { state, stored, records, answer } = await openEditor((form) => {
    sent.push(form)
    return sent.length > 1 ? ok({ id: form.id }) : Promise.resolve({ ok: false, why: 'failed', msg: '', end() {} })
  })
  const hide = answer(/findList/, { code: 0, data: null })
  state.form.shareTitle = '新年全家福'
  expect(await state.saveAndStay()).toBe(false)

  const activities = records.collection('activities')
  const { id: _, ...like } = activities.where({ storeId: 1, activityType: 1, deletedAt: '' })[0]!
  const { id } = activities.insert({ ...like, shareTitle: '新年全家福' })
  stored.set(String(id), { ...blank(), shareTitle: '新年全家福' })
  hide()
  state.form.shareTitle = '新年全家福预约'
  expect(await state.saveAndStay()).toBe(true)
  expect(sent).toHaveLength(2)
  expect(sent[1]).toMatchObject({ id, shareTitle: '新年全家福预约' })
})

test('a lost save is found however many activities have its title, and wherever it stands among them', async () => {
  const list = Array.from({ length: 150 }, (_, place) => ({ id: place + 1, activityType: 1, shareTitle: '先睹为快' }))
  const { state, stored, answer } = await openEditor(async () => {
    list.push({ ...list[0]!, id: 151 })
    return { ok: false, why: 'failed', msg: '', end() {} }
  })
  answer(/findList/, ({ data }) =>
    Response.json({ code: 0, data: { PageData: { list: list.slice(0, Number(data.pageSize)), total: list.length } } }),
  )
  stored.set('151', { ...blank(), shareTitle: '先睹为快' })
  state.form.shareTitle = '先睹为快'
  expect(await state.saveAndStay()).toBe(true)
})

test('another customer’s activity of the same title is no answer to a lost save', async () => {
  const sent: Form[] = []
  const { state, records, answer } = await openEditor((form) => {
    sent.push(form)
    return sent.length > 1 ? ok({ id: 9 }) : Promise.resolve({ ok: false, why: 'failed', msg: '', end() {} })
  })
  const hide = answer(/findList/, { code: 0, data: null })
  Object.assign(state.form, { shareTitle: '先睹为快', userPhone: '13700001111' })
  expect(await state.saveAndStay()).toBe(false)
  const activities = records.collection('activities')
  const { id: _, ...like } = activities.where({ storeId: 1, activityType: 1, deletedAt: '' })[0]!
  activities.insert({ ...like, shareTitle: '先睹为快', userPhone: '13700002222' })
  hide()
  expect(await state.saveAndStay()).toBe(true)
  expect(sent[1]).toMatchObject({ userPhone: '13700001111' })
  expect(sent[1]!.id).toBeUndefined()
})

test.each([true, false])('a save that names no activity goes on with the newest of its title: %s', async (isListed) => {
  const { state, records, at } = await openEditor(() => ok(null))
  state.form.shareTitle = '新年全家福'
  const activities = records.collection('activities')
  const { id: _, ...like } = activities.where({ storeId: 1, activityType: 1, deletedAt: '' })[0]!
  const { id } = activities.insert({ ...like, shareTitle: isListed ? '新年全家福' : '元宵节' })
  await state.saveAndStay()
  expect(at()).toBe(isListed ? `${route}&activityId=${id}` : '/activityList')
})
