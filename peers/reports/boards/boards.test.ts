import { expect, test } from 'vitest'
import type { BossFigures } from '../../../src/reports/boards/boss/boss.api'
import type { Ratios } from '../../../src/reports/boards/ratios/ratios.api'
import type { DecisionRow } from '../../../src/reports/decisions/decisions.api'
import { askStudio } from '../../../test/askStudio'
import { addHistory } from '../../figures/history'
import { cents, sumOf } from '../../kernel/money'

const manager = 1

function openYears() {
  const { ask, records } = askStudio()
  records.writeMany(() => addHistory(records))
  const read = async <Data>(path: string, body: object = {}) =>
    (await ask(manager, `post dataReport/${path}`, body)).data as Data
  const figure = async (code: string) =>
    Object.values(await read<BossFigures>('v1/getNumData'))
      .flat()
      .find((one) => one.code === code)!.value
  return { records, read, figure }
}

test('however performance and customers divide, the parts add up, and so do the parts of each', async () => {
  const { read, figure } = openYears()
  const boards = [
    ['v2/getIncomeRatio', await figure('performance'), ['1', '2', '3', '4']],
    ['v2/getCustomerRatio', await figure('customerNum'), ['1', '2', '3']],
  ] as const
  for (const [path, whole, incomeTypes] of boards) {
    for (const incomeType of incomeTypes) {
      const { ratioList, total } = await read<Ratios>(path, { incomeType })
      expect(total).toBe(whole)
      expect(sumOf(ratioList!, (part) => cents(part.total))).toBe(cents(whole))
      for (const part of ratioList!.filter(({ id }) => id !== undefined)) {
        expect((await read<Ratios>(path, { incomeType, id: part.id })).total, part.name).toBe(part.total)
      }
    }
  }
})

test('a store counts as performance what it has set', async () => {
  const { records, figure } = openYears()
  const [all, ofOrders, others] = [await figure('performance'), await figure('income1'), await figure('income3')]
  expect(all).toBeGreaterThan(ofOrders)
  records.collection('storeSettings').patch(1, { reportSaleReceivableList: ['1'] })
  expect(await figure('performance')).toBe(ofOrders)
  expect(await figure('income3')).toBe(others)
})

test('people share rounds, but the total has each once; photos count or are marked as 不核算', async () => {
  const { records, read } = openYears()
  const totalOf = async (path: string, body?: object) =>
    (await read<DecisionRow[]>(path, body)).find(({ clerkId }) => clerkId === -1)!
  const { orderNum, orderAmount } = await totalOf('v2/getOrderData')
  expect(await totalOf('getBeforeOrderData')).toMatchObject({ orderNum, orderAmount })
  expect(await totalOf('getBeforeOrderData', { type: '0' })).not.toMatchObject({ orderNum })

  const [photo] = records
    .collection('photos')
    .where({ status: 3 })
    .filter(({ orderId, growNum }) => {
      const [round] = records.collection('rounds').where({ orderId, growNum, delType: 0 })
      return round?.stages.refiner.finished && records.collection('orders').find(orderId)?.storeId === 1
    })
  records.collection('photos').patch(photo!.id, { accountingStatus: 0 })
  const counts = await Promise.all([0, 1, 2].map(async (checkType) => totalOf('getDesignedData', { checkType })))
  const [all, counted, marked] = counts.map(({ refiner }) => Number(refiner))
  expect([marked, counted]).toEqual([1, all! - 1])
})
