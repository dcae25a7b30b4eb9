import { expect, test, vi } from 'vitest'
import { photoStages } from '../../facts/photos'
import { askStudio } from '../../test/askStudio'
import { keyOf } from '../common/orders/records'
import { settingsOf } from '../common/organisation/storeSettings'

const manager = 1

test.each([
  [1, ''],
  [2, '-水晶相框'],
  [3, '-1'],
])('with the suffix %s, an exported selected photo is called …%s', async (selectExportSuffix, ending) => {
  const { records, services, ask } = askStudio()
  const { collection } = records
  const photo = collection('photos')
    .where({ status: photoStages.select })
    .find((one) => collection('orders').find(one.orderId)?.storeId === 1)!
  const [product] = collection('orderProducts').where(keyOf(photo))
  collection('orderProducts').patch(product!.id, { productName: '水晶相框' })
  collection('photos').patch(photo.id, { detailIds: [product!.id], inCloud: true as never, remark: '' })
  settingsOf(records, 1)
  collection('storeSettings').patch(1, { selectExportSuffix, exportNameRemark: 0 })
  const chosen = { ...keyOf(photo), status: photoStages.select, imgIds: [photo.id] }
  expect((await ask(manager, 'post /erpApi/sorvane/picture/export', chosen)).msg).toBe('正在导出')
  const stored = () => collection('exportPackages').all().at(-1)?.stored
  await vi.waitFor(() => expect(stored()).toBeTruthy())
  const archive = await services.files.serve(stored()!).text()
  expect(archive).toMatch(new RegExp(`[^-]{3}${ending}\\.(jpg|png|svg|webp)`))
})
