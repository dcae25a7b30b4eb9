import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { ShareContentDialog, type ShareItem, type ShareResult } from '..'

test('a share needs a store kind, and its result is told', async () => {
  const items: ShareItem[] = [
    { activityName: '六一亲子拼团', activityType: '1' },
    { activityName: '新春抢拍', activityType: 99 },
  ]
  const shared: unknown[] = []
  let answer: ShareResult | undefined
  const popup = mount(ShareContentDialog, {
    props: {
      items,
      title: '活动共享' as const,
      share(kinds: number[], rows: ShareItem[]) {
        shared.push([kinds, rows.map(({ activityName }) => activityName)])
        return Promise.resolve(answer)
      },
    },
    attachTo: document.body,
  })
  await flushPromises()
  const page = () => document.body.textContent!.replace(/\s+/g, ' ')
  const press = (selector: string) => {
    document.querySelector<HTMLElement>(selector)!.click()
    return flushPromises()
  }
  expect(page()).toContain('活动类型万人拼团活动标题六一亲子拼团')
  expect(page()).toContain('活动类型活动标题新春抢拍')

  await press('.el-dialog__footer .el-button--primary')
  await vi.waitFor(() => expect(page()).toContain('请至少选择一个门店'))
  expect(shared).toEqual([])

  await press('[aria-label="移除"]')
  popup.findComponent({ name: 'ElSelect' }).vm.$emit('update:modelValue', [0, 2])
  await press('.el-dialog__footer .el-button--primary')
  await vi.waitFor(() => expect(shared).toEqual([[[0, 2], ['新春抢拍']]]))
  await flushPromises()
  expect(page()).not.toContain('成功数量')

  answer = { successNum: 3, failNum: 1, failures: [{ storeName: '城西店', reason: '活动已存在' }] }
  await press('.el-dialog__footer .el-button--primary')
  await vi.waitFor(() => expect(page()).toContain('成功数量：3失败数量：1失败原因：城西店-活动已存在'))

  answer = { successNum: 4, failNum: 0, failures: null }
  await press('.el-dialog__footer .el-button--primary')
  await vi.waitFor(() => expect(page()).toContain('成功数量：4失败数量：0'))
  popup.unmount()
})
