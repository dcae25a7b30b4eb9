import { expect, test } from 'vitest'
import { orderRowsOf } from '@test/orders'
import { dialog, field, press, settled, type } from '@test/page'
import { openState, openStudio } from '@test/screen'
import { basicRows, retouchNotes, usedBy } from './productionTexts'
import { useProductionSheet } from './useProductionSheet'

// fetched now, not in the middle of a test
await import('./ProductionSheet.vue')

test('a note is listed once, and none is lost to a photo of the same name', () => {
  const photo = (imgName: string, imgRemark?: string) => ({ imgName, imgRemark })
  const notes = retouchNotes({
    productImgs: [{ images: [photo('1.jpg', '瘦脸'), photo('2.jpg')] }, { images: null }],
    ruDiImgs: [photo('1.jpg', '瘦脸'), photo('1.jpg', '去杂物')],
    ruCeImgs: [photo('x'.repeat(40), '提亮')],
  })
  expect(notes).toBe(`1.jpg 瘦脸|1.jpg 去杂物|${'x'.repeat(35)} 提亮`)
})

test('what is missing leaves no gaps in the texts', () => {
  const info = {
    customerName: '王',
    babyName: '安',
    addPickPrice: 80,
    chargePrice: 0,
    lookRefinerStartDate: '2026-05-01 10:00:00',
  }
  const [headings, values, , dates] = basicRows(info, { isChildStore: false, isPrintable: true })
  expect([headings![0], values![0], values![4], dates![4], dates![5]]).toEqual([
    '姓名',
    '王',
    '80/-',
    '2026-05-01\n10:00',
    '',
  ])
  expect(usedBy({}, true)).toEqual({ names: '', counts: '照片0张' })
  expect(usedBy({ videos: [{ videoName: 'v' }], images: [{ imgName: 'a' }, { imgName: 'b' }] }, false)).toEqual({
    names: 'v；a, b',
    counts: '视频1个；照片2张',
  })
})

test('the lists only show the sheet; its notice belongs to the store', async () => {
  const studio = openStudio()
  const row = orderRowsOf(studio).find(({ storeId, selectStatus }) => storeId === 1 && selectStatus === '1')!
  const selections = studio.records.collection('selections')
  selections.patch(selections.where({ orderId: row.orderId, growNum: row.growNum })[0]!.id, { refinerCount: 34 })
  const { state: open } = await openState(useProductionSheet)
  async function show(form: Parameters<typeof open>[1]) {
    void open(row, form)
    await settled()
    await expect.poll(dialog).toBeDefined()
    return dialog()!.textContent
  }
  const viewed = await show('view')
  expect(viewed).toMatch(
    new RegExp(`${row.storeName}-${row.orderType}制作单明细[^]+${row.arrangeNum}[^]+精修张数：34[^]+显示图片`),
  )
  expect(viewed).not.toContain('存为图片')
  await type('注意事项', '取件请带本单')
  await press('保存注意事项')
  await press('关闭')

  const pictures = await show('pictures')
  expect(pictures).toMatch(/单片：[^]+存为图片/)
  expect(pictures).not.toMatch(/基本资料|显示图片/)
  expect(field('注意事项').value).toBe('取件请带本单')
})
