import { expect, test } from 'vitest'
import { openStudio } from '@test/studio'
import { customerColumns, erpColumns } from '.'

const cashReport = 43

test.each([[[]], [null]])('a list whose columns the service keeps as %j begins with the usual ones', async (data) => {
  const { answer } = openStudio()
  answer('column/getList', { code: 1, data })
  answer('customColumn/list', { code: 1, data })
  const having = (column: object) => ({ ok: true, data: expect.arrayContaining([expect.objectContaining(column)]) })
  const date = { columnCode: 'date', columnName: '日期', columnStatus: 1 }
  expect(await erpColumns.load(cashReport)).toMatchObject(having(date))
  expect(await customerColumns.load(undefined)).toMatchObject(having({ columnCode: 'address', columnStatus: 0 }))
})

test('only a status of 0 hides a column', async () => {
  const { answer } = openStudio()
  const data = [0, 1, undefined, null].map((columnStatus, place) => ({ columnCode: `${place}`, columnStatus }))
  answer('column/getList', { code: 1, data })
  const shown = [0, 1, 1, 1].map((columnStatus) => ({ columnStatus }))
  expect(await erpColumns.load(cashReport)).toMatchObject({ data: shown })
})
