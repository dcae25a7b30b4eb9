import { utils, write, type CellObject } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { importReport, linesOf, numberIn } from './readSheet'

const template = { titles: { name: '名称', value: '内容' }, needed: ['name' as const] }
const valuesIn = async (file: File) => (await linesOf(file, template))?.map(({ line }) => line.value)

test.each(['xlsx', 'biff8'] as const)('an %s file says what people see in it', async (bookType) => {
  const cells: [value: number | string, format: string, shown: string][] = [
    [46089, 'm/d/yy', '2026-03-08'],
    [46089.375, 'yyyy/m/d h:mm', '2026-03-08 09:00'],
    [46089, 'yyyy"年"m"月"d"日"', '2026-03-08'],
    [0.375, 'h:mm', '09:00'],
    [0.85, '0%', '85%'],
    [0.1 + 0.2, 'General', '0.3'],
    [1299.5, '"¥"#,##0.00', '1299.50'],
    [7, '000', '007'],
    [13_600_001_111, '000 0000 0000', '13600001111'],
    [123_456_789_012, 'General', '123456789012'],
    [10, '0"分"', '10'],
    [' 八折 ', 'General', '八折'],
  ]
  const sheet = utils.aoa_to_sheet([['名称', '内容'], ...cells.map(([value], place) => [place + 1, value])])
  cells.forEach(([, format], place) => ((sheet[`B${place + 2}`] as CellObject).z = format))
  const bytes = write(utils.book_new(sheet), { type: 'array', bookType }) as ArrayBuffer
  expect(await valuesIn(new File([bytes], '表.xls'))).toEqual(cells.map(([, , shown]) => shown))
})

test('a CSV file is read in either code, and its rows keep their numbers', async () => {
  const gbk = [0xc3, 0xfb, 0xb3, 0xc6, 0x2c, 0xc4, 0xda, 0xc8, 0xdd, 0x0a, 0x41, 0x2c, 0xd6, 0xd0] // 名称,内容 A,中
  expect(await valuesIn(new File([new Uint8Array(gbk)], 'a.csv'))).toEqual(['中'])
  const file = new File(['\uFEFF名称,内容\r\nA,007\r\n\r\nB,"1,299"'], 'b.CSV')
  expect(await linesOf(file, template)).toEqual([
    { rowNum: 2, line: { name: 'A', value: '007' } },
    { rowNum: 4, line: { name: 'B', value: '1,299' } },
  ])
  expect(await linesOf(new File(['别的,内容\nA,1'], 'c.csv'), template)).toBeUndefined()
})

test('a number is read with its unit and its marks', () => {
  expect(['10分', '１０', '￥1,299.00', '-3', '12.'].map(numberIn)).toEqual([10, 10, 1299, -3, undefined])
  expect(['十分', '1,2', '', '3/8'].map(numberIn)).toEqual([undefined, undefined, undefined, undefined])
})

test('a report names each row that did not come in', () => {
  expect(importReport('成功导入2道题', [])).toBe('成功导入2道题')
  expect(importReport('成功导入2道题', [{ rowNum: 4, reason: '缺少选项' }])).toBe(
    '成功导入2道题，1行未能导入：\n第4行：缺少选项',
  )
})
