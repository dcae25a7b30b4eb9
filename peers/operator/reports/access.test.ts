import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'

const path = '/kestrow_open_platform/sorvane'
const manager = 1
const operator = 3

test('a manager reads the data of the own store alone, and none of the operator’s reports', async () => {
  const { ask } = askStudio()
  const dataOf = (who: number, storeId?: number) => ask(who, `post ${path}/dataReport/findErpData`, { storeId })
  expect(await dataOf(manager, 1)).toMatchObject({ code: 1 })
  expect(await dataOf(operator, 2)).toMatchObject({ code: 1 })
  for (const storeId of [2, 5179, undefined]) expect(await dataOf(manager, storeId)).toMatchObject({ code: 0 })
  for (const call of [
    'get dataReport/findStoreCount',
    'get store/getSaleDepartmentList',
    'post dataReport/findServiceReport',
    'post dataReport/saleReport',
    'post dataReport/findServicePerformanceReport',
    'post dataReport/findServicePerformanceReport/download',
    'post return/getStoreReturn',
    'post return/addStoreReturn',
    'post label/addStoreLabel',
    'post label/delStoreLabel',
  ]) {
    const reply = await ask(
      manager,
      call.replace(' ', ` ${path}/`),
      call.startsWith('post') ? { storeId: 1 } : undefined,
    )
    expect([call, reply.code]).toEqual([call, 0])
  }
})
