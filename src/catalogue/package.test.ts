import { expect, test } from 'vitest'
import { changeNumToHan, completePackage, serviceTerms, type ShootingPackage } from './package'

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
  const read = Object.keys(numerals).map((number) => [number, changeNumToHan(Number(number))])
  expect(Object.fromEntries(read)).toEqual(numerals)
  expect(serviceTerms.text(20)).toBe('二十年')
})

test('a copy is stored without the ids of its original; an edited package keeps them', () => {
  const form = {
    id: 7,
    seryLabelId: 2,
    seryGrowScenics: [
      { growNum: 1, seryId: 7, seryScenics: [{ id: 1, seryId: 7, scenicId: 3 }] },
      { growNum: 3, seryId: 7, seryScenics: [{ id: 2, seryId: 7, growNum: 3 }, { scenicId: 4 }] },
    ],
    seryGrowProducts: [],
    seryGrowServiceProducts: [],
  } as unknown as ShootingPackage
  const serviceTypes = [{ serviceId: 5, serviceName: '儿童写真', serviceType: 0 }]

  const edited = completePackage(form, { storeId: 1, serviceTypes, isNew: false })
  expect(edited).toMatchObject({
    id: 7,
    storeId: 1,
    seryLabel: '赠送套系',
    seryServiceTypes: [{ serviceTypeId: 5, serviceTypeName: '儿童写真', serviceType: 0 }],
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
  expect(copy.id).toBe('')
  expect(copy.seryGrowScenics[0]).toMatchObject({
    seryId: null,
    seryScenics: [{ id: null, seryId: null, scenicId: 3 }],
  })
  expect(form.seryGrowScenics[0]!.seryScenics[0]!.id).toBe(1)
})
