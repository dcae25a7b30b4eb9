import { expect, test } from 'vitest'
import { choose, click, dialog, press, toasts } from '@test/page'
import { openState } from '@test/screen'
import { upgradeTimes } from './serverStatus'
import { useImageServer } from './useImageServer'

const patiently = { timeout: 20_000 }

async function openForcedUpgrade() {
  const opened = await openState(useImageServer)
  await opened.state.answers()
  opened.records.collection('imageServers').patch(1, { needUpgrade: 1, isForce: 1 })
  const isReady = opened.state.ready()
  await expect.poll(() => dialog()?.textContent, patiently).toContain('强制升级')
  const close = () => click(dialog()!.querySelector('.el-dialog__headerbtn')).then(() => isReady)
  return { ...opened, close }
}

test('the work goes on after a forced upgrade; a refused one leaves no mask', async () => {
  const { records, refuse, close } = await openForcedUpgrade()
  const accept = refuse('img/upgradeServer', '正在导入，不能升级')
  await press('确定')
  expect(toasts()).toContain('正在导入，不能升级')
  await expect.poll(() => document.querySelector('.el-loading-mask'), patiently).toBeNull()

  accept()
  await press('确定')
  expect(document.body.textContent).toContain('服务器程序升级中...')
  records.collection('imageServers').patch(1, { upgradedAt: 1 })
  await expect.poll(toasts, patiently).toContain('升级完成')
  expect(await close()).toBe(true)
})

test('a plan is for today by the servers’ clock, and frees no work from a forced upgrade', async () => {
  const { answer, sent, close } = await openForcedUpgrade()
  answer('getSystemTime', { code: 1, data: '2099-03-05 10:07:00' })
  await click([...dialog()!.querySelectorAll('.el-radio')].at(-1))
  await choose('请选择自动升级时间：', '22:00')
  await press('确定')
  expect(sent('delayUpgrade')).toEqual([{ storeId: 1, planUpgradeTime: '2099-03-05 22:00:00' }])
  expect(await close()).toBe(false)
})

test('nobody restarts a server that a colleague has upgraded meanwhile, or plans it for a time that has passed', async () => {
  const { records, answer, sent } = await openForcedUpgrade()
  answer('getSystemTime', { code: 1, data: '2099-03-05 10:07:00' })
  await click([...dialog()!.querySelectorAll('.el-radio')].at(-1))
  await choose('请选择自动升级时间：', '10:30')
  answer('getSystemTime', { code: 1, data: '2099-03-05 11:07:00' })
  await press('确定')
  expect([toasts().at(-1), sent('delayUpgrade')]).toEqual(['升级时间已过，请重新选择', []])

  await click(dialog()!.querySelector('.el-radio'))
  records.collection('imageServers').patch(1, { needUpgrade: 0 })
  await press('确定')
  expect([toasts().at(-1), sent('upgradeServer')]).toEqual(['服务器已是最新版本', []])
})

test.each([
  ['10:07', '10:30', 24],
  ['10:30', '10:30', 24],
  ['21:40', '22:00', 1],
  ['23:10', undefined, 0],
])('at %s the first time offered is %s', (now, first, count) => {
  const times = upgradeTimes(new Date(`2026-03-05T${now}`))
  expect([times[0], times.length]).toEqual([first, count])
})
