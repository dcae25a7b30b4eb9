import { expect, test } from 'vitest'
import { h, ref } from 'vue'
import type { CallResult } from '@/core/request'
import { choose, dialog, optionsOf, press, pressInBox, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import { ShareWithStores, type StoreShare } from '.'

const rows = [{ name: '小月亮' }, { name: '抓周礼' }, { name: '森林派对' }]
type Row = (typeof rows)[number]
const otherStore = '晨光婚纱摄影城西店'

/** The dialog, opened with the last row ticked and then the first. */
async function open(kind: 'goods' | 'settings', answer: StoreShare[] = []) {
  const sent: unknown[] = []
  const ticked = ref([rows[2]!, rows[0]!])
  function share(items: Row[], stores: number[]) {
    sent.push([items.map(({ name }) => name), stores])
    return Promise.resolve<CallResult<StoreShare[]>>({ ok: true, data: answer, msg: '共享成功' })
  }
  const props = { title: '共享', noneTicked: '请选择套系', kind, rows, share }
  await openScreen({
    render: () =>
      h(
        ShareWithStores<Row>,
        { ...props, ticked: ticked.value, 'onUpdate:ticked': (left: Row[]) => (ticked.value = left) },
        { default: ({ item }: { item: Row }) => item.name },
      ),
  })
  await press('共享')
  return { sent, ticked }
}

const text = () => dialog()?.textContent.replace(/\s+/g, '')

test('goods: the question comes before the check; rows go in the order of the list; the results end the share', async () => {
  const { sent, ticked } = await open('goods', [{ storeName: '城西店', successNum: 1, errorList: ['已存在：小月亮'] }])
  expect(await optionsOf('共享门店')).toEqual(['晨光儿童摄影湖滨店', otherStore, '晨光影像滨江店'])
  await press('确定')
  await pressInBox('确定')
  expect(toasts().at(-1)).toBe('请选择要共享门店')

  await choose('共享门店', '晨光儿童摄影湖滨店') // the own one can't be chosen
  await choose('共享门店', otherStore)
  await press('确定')
  await pressInBox('确定')
  expect(text()).toContain('城西店成功数量：1失败数量：1失败原因：已存在：小月亮；')
  expect(sent).toEqual([[['小月亮', '森林派对'], [2]]])
  await press('关闭此对话框')
  expect([dialog(), ticked.value]).toEqual([undefined, []])
})

test('settings: stores are needed before the question, and a share without results ends too', async () => {
  const { sent } = await open('settings')
  await press('确定')
  expect(toasts().at(-1)).toBe('请选择共享门店')
  await choose('共享门店', otherStore)
  await press('确定')
  await press('确定', dialog())
  await pressInBox('确定')
  expect(text()).toContain('共享信息提示')
  expect(sent).toHaveLength(1)
})

test('without its last row the dialog closes, and opens no more until one is ticked', async () => {
  const { ticked } = await open('goods')
  await press('移除')
  expect(ticked.value).toEqual([{ name: '小月亮' }])
  await press('移除')
  await press('共享')
  expect([dialog(), toasts().at(-1)]).toEqual([undefined, '请选择套系'])
})
