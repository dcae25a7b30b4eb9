import { expect, test } from 'vitest'
import { refusalOf, type FileRules } from '@/common/uploads'
import { click, dialog, press, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import type { PackageRow } from '../package'
import { orderServicePackages } from '../package-editor/packageEditor.api'
import { isDepositTooHigh } from './basicRules'
import { detailPictures, displayPictures } from './pictures'
import RelatedPackages from './RelatedPackages.vue'
import RelatedPackagesDialog from './RelatedPackagesDialog.vue'

test('related packages are chosen over several pages, eight at most', async () => {
  const earlier = { id: 12, seryName: '第二页的套系' } as PackageRow
  const props = { related: [earlier], source: orderServicePackages }
  const { page } = await openScreen(RelatedPackagesDialog, { props })
  const boxes = () => [...document.querySelectorAll<HTMLInputElement>('tbody input[type=checkbox]')]
  expect(boxes()).toHaveLength(10)

  for (const box of boxes().slice(0, 8)) await click(box)
  await press('确定')
  expect(toasts()).toContain('最多可添加8个关联套系')
  expect(page.emitted('answer')).toBeUndefined()
  await click(boxes()[0])
  await press('确定')
  expect(page.emitted<[PackageRow[]]>('answer')![0]![0].map(({ id }) => id)).toEqual([12, 2, 3, 4, 5, 6, 7, 8])

  await click(document.querySelectorAll('.el-pager li')[1])
  expect(boxes().map(({ checked }) => checked)).toContain(true)
})

test('related packages that are told by their ids alone stay beside those that are added', async () => {
  const props = { ids: [12], packages: [], source: orderServicePackages }
  const { page } = await openScreen(RelatedPackages, { props })
  await press('添加关联套系')
  await expect.poll(() => dialog()?.querySelectorAll('tbody input[type=checkbox]').length).toBe(10)
  await click(dialog()!.querySelector('tbody input[type=checkbox]'))
  await press('确定', dialog())
  expect(page.emitted<[number[]]>('update:ids')![0]![0]).toEqual([12, 1])
})

test.each<[Partial<FileRules>, string, number, string | undefined]>([
  [displayPictures.rules, 'image/png', 5, undefined],
  [displayPictures.rules, 'image/png', 5.1, '上传图片大小不能超过 5MB!'],
  [displayPictures.rules, 'image/gif', 1, '上传图片只能是 JPEG或PNG 格式!'],
  [detailPictures.rules, 'image/gif', 5, undefined],
  [detailPictures.rules, 'image/gif', 5.1, '上传头像图片大小不能超过 5M!'],
])('pictures are taken up to their limit (%#)', (rules, type, megabytes, refusal) => {
  const file = new File([new Uint8Array(megabytes * 1024 ** 2)], 'a', { type })
  expect(refusalOf(file, rules as FileRules)).toBe(refusal)
})

test.each([
  ['600', '500', true],
  ['1000', '999.99', true],
  ['500', '500.00', false],
  ['500', '', false],
])('a deposit of %s for a price of "%s"', (advanceAmount, seryPrice, tooHigh) => {
  expect(isDepositTooHigh({ advanceAmount, seryPrice })).toBe(tooHigh)
})
