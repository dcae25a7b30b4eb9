import { expect, test } from 'vitest'
import { dayTable } from './dayTable'

const tableOf = (columnCode: string, row: Record<string, string>, searchType: number | string = 0) =>
  dayTable({
    rows: [row],
    columns: [
      { columnCode: 'remark', columnName: '备注', columnStatus: 0 },
      { columnCode, columnName: '列', columnStatus: 1 },
    ],
    searchType,
    day: '2024-05-01',
  })

test('the day table has the shown columns, with the texts that it is given', () => {
  expect(tableOf('arrears', { arrears: '0', remark: '怕生' })).toMatchObject({ headings: ['列'], rows: [['0']] })
  expect(tableOf('arrears', {}).rows).toEqual([['']])
})

test('the day table names its view where that has a word', () =>
  expect(['1', 5].map((view) => tableOf('a', {}, view).title)).toEqual([
    '05月01日选片顾客服务表',
    '05月01日顾客服务表',
  ]))
