import { expect, test } from 'vitest'
import { dayTable } from './dayTable'
import { journalTable } from './journalTable'

const tableOf = (columnCode: string, row: object, searchType: number | string = 0) =>
  dayTable({
    rows: [row],
    columns: [
      { columnCode: 'remark', columnName: '备注', columnStatus: 0 },
      { columnCode, columnName: '列', columnStatus: 1 },
    ],
    searchType,
    day: '2024-05-01',
  })
const start = { selectStartDate: '2024-05-01 10:00:00', week: '周三' }

test.each([
  ['orderType', { orderType: '4' }, '服务'],
  ['orderType', { orderType: 6 }, ''],
  ['photographerStatus', {}, ''],
  ['beginnerStatus', { beginnerStatus: 2 }, ''],
  ['selectStatus', { selectStatus: 0 }, '未选片'],
  ['selectStartDate', { ...start, selectEndDate: '2024-05-01 11:30:00' }, '2024-05-01 10:00-11:30\n(周三)'],
  ['selectStartDate', start, '2024-05-01 10:00:00\n(周三)'],
  ['clothNum', { clothNum: 0 }, ''],
  ['isUrgent', {}, '否'],
  ['urgentDate', { urgentDate: null }, '-'],
  ['arrears', { arrears: 0 }, '0'],
])('the day table shows %s of %j as %j', (code, row, text) => expect(tableOf(code, row).rows).toEqual([[text]]))

test('the day table names its view where that has a word', () =>
  expect(['1', 5].map((view) => tableOf('a', {}, view).title)).toEqual([
    '05月01日选片顾客服务表',
    '05月01日顾客服务表',
  ]))

test('the journal names the kind of each flow', () => {
  const flows = [{ status: 4, chargeType: '前期充值' }, { status: '4' }, { status: 7 }, { status: 99 }]
  const { rows } = journalTable({ flows, kinds: [{ id: '7', value: '全款' }] })
  expect(rows.map((cells) => cells[4])).toEqual(['前期充值', '加挑充值', '全款', ''])
})
