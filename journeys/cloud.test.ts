import { expect, test } from 'vitest'
import { photoStages } from '../facts/photos'
import { mediaOf } from '../peers/common/stages/photoFigures'
import type { Studio } from '../peers/kernel/records'
import { demoRounds } from '../peers/stages/seed'
import { openClient } from './harness'
import { userOf } from './user'

const names = ['云端甲', '云端乙'] as const
/** The first has all its photos on this store's image server. */
const roundsOf = (studio: Studio) => demoRounds(studio).notPushed.slice(0, 2).toReversed()

test('the first retouch goes to the cloud and reaches the customer; the clean-up spares what is not there', async () => {
  const { page, records } = await openClient({
    as: '店长',
    route: '#/retouching',
    prepare(studio) {
      roundsOf(studio).forEach(({ orderId }, place) => {
        const { customerId } = studio.collection('orders').find(orderId)!
        studio.collection('customers').patch(customerId, { name: names[place]! })
      })
    },
  })
  const { press, rowOf, tick, sees } = await userOf(page)
  const search = page.getByPlaceholder('订单号、客户姓名/电话')
  await search.fill('云端')
  await search.press('Enter')

  await press('上传云端', rowOf(names[0]))
  await press('上传云端', page.getByRole('dialog', { name: '上传云端' }))
  await rowOf(names[0]).getByRole('button', { name: '上传中' }).waitFor()
  await rowOf(names[0]).getByRole('button', { name: '在线查看' }).click({ timeout: 40_000 })

  const online = page.getByRole('dialog', { name: '在线查看' })
  await online.getByAltText('订单二维码').waitFor()
  const link = online.getByLabel('下载链接')
  await expect.poll(() => link.inputValue(), { timeout: 30_000 }).toMatch(/\.zip$/)
  const archive = Buffer.from(await (await fetch(await link.inputValue())).arrayBuffer())
  const photosOf = (place: number) => mediaOf(records, roundsOf(records)[place]!, photoStages.beginner).photos
  expect(photosOf(0).filter(({ imgName }) => !archive.includes(imgName))).toEqual([])
  await page.keyboard.press('Escape')

  await tick(...names)
  await press('批量清理')
  await sees('1条没有全部上传云端，不会清理')
  await press('确定', page.getByRole('dialog', { name: '批量清理' }))
  await sees('已清理1条')
  expect([0, 1].map((place) => new Set(photosOf(place).map(({ isDel }) => isDel)))).toEqual([
    new Set([2]),
    new Set([0]),
  ])
})
