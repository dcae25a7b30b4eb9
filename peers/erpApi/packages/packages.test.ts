import { signIn, usePeers } from '@test/peers'
import { expect, test } from 'vitest'
import { callApi, requestErpApi, requestOpenPlatform, type RequestWrapper } from '@/core/request'
import type { StoredPackage } from '../../../src/catalogue/package'

async function post<T>(wrapper: RequestWrapper, url: string, data: object = {}) {
  const result = await callApi<T>(wrapper, { url: `product/sery/${url}`, method: 'post', data })
  if (!result.ok) throw new Error(result.msg)
  return result.data
}
const read = (seryId: number) => post<StoredPackage>(requestErpApi, 'getSeryById', { seryId })

test('a package saved in one form is complete in the other', async () => {
  const { records } = usePeers()
  signIn(records)
  const { id } = records.collection('packages').where({ seryName: '三次成长·满月百天周岁' })[0]!
  const stored = await read(id)
  expect(stored.seryGrowScenics.map(({ seryScenics }) => seryScenics.length)).toEqual([1, 1, 2])
  expect(stored.sorvaneSeryScenics.map(({ scenicName, growNum }) => [scenicName, growNum])).toEqual([
    ['云朵摇篮', 1],
    ['奶油客厅', 2],
    ['森林小屋', 3],
    ['中式书房', 4],
  ])
  expect(stored.productList.map(({ products }) => products.length)).toEqual([1, 2, 2, 0])

  await post(requestErpApi, 'editSery', { ...stored, seryPrice: '4280.00' })
  expect(await read(id)).toEqual({ ...stored, seryPrice: 4280 })

  // The flat editor leaves out the first spot and takes no notice of the other form.
  const [, ...spots] = stored.sorvaneSeryScenics
  const [, ...groups] = stored.productList
  await post(requestOpenPlatform, 'editSery', {
    ...stored,
    sorvaneSeryScenics: spots,
    productList: groups.map((group, place) => ({ ...group, growNum: place + 1 })),
    viewOriginal: '2',
  })
  const changed = await read(id)
  expect(changed.viewOriginal).toBe(2)
  expect(changed.seryGrowScenics.map(({ seryScenics }) => seryScenics.map(({ scenicName }) => scenicName))).toEqual([
    ['奶油客厅'],
    ['森林小屋'],
    ['中式书房'],
  ])
  expect(changed.seryGrowProducts[0]!.seryProducts.map(({ productName }) => productName)).toEqual([
    '彩虹水晶册',
    '3D 手足印',
  ])
})
