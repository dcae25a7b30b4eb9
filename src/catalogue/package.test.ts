import { expect, test } from 'vitest'
import { erpApi, openPlatform } from '@/common/apis'
import { chineseNumeral } from '@/common/round-lines'
import type { Api } from '@/core/request'
import { openStudio } from '@test/screen'
import { completePackage, serviceTerms, type PackageForm, type StoredPackage } from './package'

test('numbers read as Chinese numerals', () => {
  const numerals = {
    0: '零',
    1: '一',
    10: '十',
    12: '十二',
    20: '二十',
    21: '二十一',
    100: '一百',
    101: '一百零一',
    110: '一百一十',
    1001: '一千零一',
    1010: '一千零一十',
    10000: '一万',
    10010: '一万零一十',
    100000: '十万',
    100001: '十万零一',
    1000000: '一百万',
    100000000: '一亿',
  }
  const read = Object.keys(numerals).map((number) => [number, chineseNumeral(Number(number))])
  expect(Object.fromEntries(read)).toEqual(numerals)
  expect(serviceTerms.text(20)).toBe('二十年')
})

test('a copy is stored without the ids of its original; an edited package keeps them', () => {
  const form = {
    id: 7,
    seryId: 7,
    seryLabelId: 2,
    serviceTypeIds: [5, 6],
    seryServiceTypes: [
      { serviceTypeId: 5, serviceTypeName: '儿童', serviceType: 0 },
      { serviceTypeId: 6, serviceTypeName: '已停用的类型', serviceType: 3 },
    ],
    seryGrowScenics: [
      { growNum: 1, seryId: 7, seryScenics: [{ id: 1, seryId: 7, scenicId: 3 }] },
      { growNum: 3, seryId: 7, seryScenics: [{ id: 2, seryId: 7, growNum: 3 }, { scenicId: 4 }] },
    ],
    seryGrowProducts: [],
    seryGrowServiceProducts: [],
  } as unknown as PackageForm
  const serviceTypes = [{ serviceId: 5, serviceName: '儿童写真', serviceType: 0 }]

  const edited = completePackage(form, { storeId: 1, serviceTypes, isNew: false })
  expect(edited).toMatchObject({
    id: 7,
    storeId: 1,
    seryLabel: '赠送套系',
    seryServiceTypes: [
      { serviceTypeId: 5, serviceTypeName: '儿童写真', serviceType: 0 },
      { serviceTypeId: 6, serviceTypeName: '已停用的类型', serviceType: 3 },
    ],
  })
  expect(edited.seryGrowScenics[1]).toEqual({
    growNum: 2,
    seryId: 7,
    seryScenics: [
      { id: 2, seryId: 7, growNum: 2 },
      { scenicId: 4, growNum: 2 },
    ],
  })

  const copy = completePackage(form, { storeId: 1, serviceTypes, isNew: true })
  expect(copy).toMatchObject({ id: '', seryId: null })
  expect(copy.seryGrowScenics[0]).toMatchObject({
    seryId: null,
    seryScenics: [{ id: null, seryId: null, scenicId: 3 }],
  })
  expect(form.seryGrowScenics[0]!.seryScenics[0]!.id).toBe(1)
})

async function post<T>(wrapper: Api, url: string, data: object = {}) {
  const result = await wrapper.post<T>(`product/sery/${url}`, data)
  if (!result.ok) throw new Error(result.msg)
  return result.data
}
const read = (seryId: number) => post<StoredPackage>(erpApi, 'getSeryById', { seryId })

test('a package saved in one form is complete in the other', async () => {
  const { records } = openStudio()
  const { id } = records.collection('packages').where({ seryName: '三次成长记录' })[0]!
  const stored = await read(id)
  expect(stored.seryGrowScenics.map(({ seryScenics }) => seryScenics.length)).toEqual([1, 1, 2])
  expect(stored.sorvaneSeryScenics.map(({ scenicName, growNum }) => [scenicName, growNum])).toEqual([
    ['云朵摇篮', 1],
    ['奶油客厅', 2],
    ['森林小屋', 3],
    ['中式书房', 4],
  ])
  expect(stored.productList.map(({ products }) => products.length)).toEqual([1, 2, 2, 0])

  await post(erpApi, 'editSery', { ...stored, seryPrice: '4280.00' })
  expect(await read(id)).toEqual({ ...stored, seryPrice: 4280 })

  // The flat editor leaves out the first spot and takes no notice of the other form.
  const [, ...spots] = stored.sorvaneSeryScenics
  const [, ...groups] = stored.productList
  await post(openPlatform, 'editSery', {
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

test('the flat form shows no services: they stay with their spots, and go to the last one with the products', async () => {
  const { records } = openStudio()
  const row = records.collection('packages').where({ seryName: '三次成长记录' })[0]!
  const serviceOf = (place: number) => ({ ...row.shootings[0]!.products[0]!, productName: `服务${place + 1}` })
  records.collection('packages').patch(row.id, {
    shootings: row.shootings.map((shooting, place) => ({ ...shooting, services: [serviceOf(place)] })),
  })
  const stored = await read(row.id)
  const servicesWithout = async (...places: number[]) => {
    const spots = stored.sorvaneSeryScenics.filter((_, place) => !places.includes(place))
    await post(openPlatform, 'editSery', { ...stored, sorvaneSeryScenics: spots })
    return (await read(row.id)).seryGrowServiceProducts.map(({ seryServiceProducts }) =>
      seryServiceProducts.map(({ productName }) => productName),
    )
  }
  expect(await servicesWithout()).toEqual([['服务1'], ['服务2'], ['服务3'], []])
  expect(await servicesWithout(0)).toEqual([['服务2'], ['服务3'], ['服务1']])
})
