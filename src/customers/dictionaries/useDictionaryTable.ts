import { runAction, useFormDialog, usePagedList } from '@/core/blocks'
import type { DictEntry } from '../choices'
import { definitions, pointsElsewhere, type TableType } from './definitions'
import {
  deleteEntry,
  loadEntries,
  renewEntryChoices,
  saveEntry,
  saveEntryStatus,
  type Dictionary,
  type EntryForm,
  type EntryQuery,
} from './dictionary.api'

export function useDictionaryTable(dictionary: Dictionary & { type: TableType }) {
  const { size, pageSize, upkeep } = dictionary.storeId ? pointsElsewhere : definitions[dictionary.type]
  const isPaged = size === 'paged'

  const list = usePagedList({
    load: (query) => loadEntries({ ...query, ...dictionary }),
    defaults: (): EntryQuery => ({ dictName: '', status: '' }),
    size: isPaged ? pageSize : size,
  })
  const changed = () => Promise.all([list.refresh(), renewEntryChoices()])

  const dialog = useFormDialog<EntryForm, DictEntry>({
    blank: () => ({ dictName: '', sort: '', status: 1 }),
    fromRow: ({ id, dictName, sort, status }) => ({ id, dictName, sort, status }),
    rules: upkeep?.rules,
    save: (form) => saveEntry({ ...form, ...dictionary }),
    okText: dictionary.storeId ? undefined : '成功',
    list,
    saved: renewEntryChoices,
  })

  const turn = ({ id }: DictEntry, status: number) => saveEntryStatus(id, status).finally(changed)

  const remove = ({ id }: DictEntry) =>
    runAction({
      check: () => (list.total === 1 ? upkeep?.lastOneText : undefined),
      ask: upkeep?.deleteQuestion,
      send: () => deleteEntry(id),
      okText: upkeep?.deletedText,
      after: changed,
    })

  // where it has a size of its own, that stays
  const sizes = pageSize ? [] : [10, 20, 50, 100, 300]
  return { list, isPaged, sizes, upkeep, dialog, turn, remove }
}
