import { expect, test } from 'vitest'
import type { CustomColumn } from '../../src/core/keptLists'
import { askStudio } from '../../test/askStudio'
import { demoAccounts } from '../common/organisation/records'

test('who has arranged a list is offered the columns that it gets later, hidden at its end', async () => {
  const { ask, records } = askStudio()
  const manager = records.collection('clerks').where({ account: demoAccounts[0]!.account })[0]!.id
  const load = async () =>
    (await ask(manager, 'post /erpApi/menu/column/getList', { columnType: 3 })).data as CustomColumn[]
  const [first, second, ...later] = await load()
  const customColumnList = [
    { ...second!, sort: 0 },
    { ...first!, sort: 1 },
  ]
  await ask(manager, 'post /erpApi/menu/column/saveColumns', { columnType: 3, customColumnList })
  const now = await load()
  expect(now.map(({ columnCode }) => columnCode)).toEqual(
    [second!, first!, ...later].map(({ columnCode }) => columnCode),
  )
  expect(now.filter(({ columnStatus }) => columnStatus === 1)).toHaveLength(2)
})
