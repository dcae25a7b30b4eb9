import { expect, test } from 'vitest'
import { controlBook, dayTables } from './boards'
import type { BoardRow } from './guest'
import { guestText, paperText } from './guestText'
import { rowMarks } from './rowMarks'

const guest = (fields: Partial<BoardRow>): BoardRow => ({ key: '', orderId: 1, ...fields })
const [start, end] = ['2026-05-06 09:00:00', '2026-05-06 10:30:00']

test.each<[string, Partial<BoardRow>, string]>([
  ['photographerStartDate', { photographerStartDate: start }, start],
  ['photographerStartDate', { photographerTime: '上午', week: '星期三' }, '上午(星期三)'],
  [
    'lookRefinerStartDate',
    { lookRefinerStartDate: start, lookRefinerEndDate: end, week: '星期三' },
    '2026-05-06 09:00-10:30',
  ],
  ['selectStartDate', { selectStartDate: start }, ''],
  ['photographerStatus', {}, '未拍摄'],
  ['photographerStatus', { orderId: undefined }, ''],
  ['beginnerStatus', { isNotFirst: true }, ''],
  ['customerLookRefinerStatus', { customerLookRefinerStatus: '1' }, '顾客已看版'],
  ['forbiddenReason', { orderId: undefined, forbiddenId: 3, forbiddenClerk: '林', forbiddenTime: end }, `林-${end}`],
])('%s of %o reads %j among the shootings', (column, fields, text) => {
  expect(guestText(column, guest(fields), 'shooting')).toBe(text)
})

test('the sheet of a selection tells when it begins and ends, as its text or by its dates', () => {
  const dates = { selectStartDate: start, selectEndDate: end, week: '星期三' }
  const textOf = (fields: object) => paperText('selectStartDate', guest({ ...dates, ...fields }), 'selection')
  expect([textOf({}), textOf({ selectTime: '上午' })]).toEqual(['2026-05-06 09:00-10:30\n(星期三)', '上午\n(星期三)'])
})

test.each<[string, unknown[], string[]]>([
  ['orderType', [4, '5', 6, '8', 9], ['服务', '爱婴', '', '', '']],
  ['beginnerStatus', ['1', 2], ['已初修', '']],
  ['selectStatus', [2], ['选片中']],
  ['clothNum', [3, 0, '0', undefined], ['3', '', '', '']],
])('on paper %s of %j reads %j', (column, values, texts) => {
  expect(values.map((value) => paperText(column, guest({ [column]: value }), 'shooting'))).toEqual(texts)
})

test.each([
  [controlBook, true, { arrears: 1, backColor: '#112233' }, ['coloured', 'in-arrears']],
  [dayTables, true, { arrears: 1, backColor: '#112233' }, ['coloured']],
  [controlBook, true, { arrears: 1, editPhotographerTime: end }, ['in-arrears']],
  [controlBook, false, { arrears: 1, editPhotographerTime: end }, ['moved']],
  [controlBook, true, { backColor: 'url(//elsewhere)' }, []],
])('marks of a row, case %#', (board, marksArrears, fields, marks) => {
  expect(rowMarks(guest(fields), { board, kind: 'shooting', marksArrears })).toEqual(marks)
})
