import { expect, test } from 'vitest'
import { dialog, press, toasts } from '@test/page'
import { openScreen } from '@test/screen'
import { ColumnChoiceDialog } from '.'

test('the field dialog stays open on a refusal, and saves the known columns in the order chosen', async () => {
  const catalogue = ['a', 'b', 'c'].map((key) => ({ key, label: `列${key}` }))
  const props = { shown: ['b', 'gone', 'a'], catalogue, listNumber: 3 }
  const { page, records, refuse } = await openScreen(ColumnChoiceDialog, { props })
  const allow = refuse('column/save', '字段过多')
  await press('确定')
  expect([toasts().at(-1), page.emitted('answer')]).toEqual(['字段过多', undefined])
  expect(dialog()).toBeDefined()

  allow()
  await press('确定')
  expect(page.emitted('answer')).toEqual([[['b', 'a']]])
  const chosen = ['b', 'a'].map((key) => ({ columnName: `列${key}`, columnValue: key }))
  expect(records.collection('columnChoices').all()).toMatchObject([{ status: 3, columns: chosen }])
})
