import { entryTypes } from '../facts/organisation'
import type { Records } from '../peers/kernel/records'
import { blankEntry, grantToRoles } from '../peers/organisation/menu-entries/addDeclared'

/** Gives the manager a further directory with these pages, by name and path. Their ids count from 9001. */
export function addToMenu(records: Records, name: string, pages: Record<string, string>) {
  const entries = records.collection('menuEntries')
  const { id: parentId } = entries.insert({ ...blankEntry, id: 9000, type: entryTypes.directory, name, sort: 9000 })
  const ids = Object.entries(pages).map(
    ([title, url]) => entries.insert({ ...blankEntry, parentId, type: entryTypes.page, name: title, url }).id,
  )
  grantToRoles(records, ['店长'], [parentId, ...ids])
}
