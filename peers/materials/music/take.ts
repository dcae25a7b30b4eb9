import { operatorStoreId } from '../../common/organisation/records'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { MusicEntry } from './records'

type Entry = Readonly<MusicEntry>

export const categoryName = ({ collection }: Studio, id: number) => collection('musicCategories').find(id)?.value ?? ''

/** A copy for another store, filed there under a category of the same name. */
export function copyInto(studio: Studio, storeId: number, entry: Entry, more: Partial<MusicEntry> = {}) {
  const { collection } = studio
  const { bgmName, bgmUrl, originStoreId } = entry
  const category = { storeId, value: categoryName(studio, entry.type) }
  const type = (collection('musicCategories').where(category)[0] ?? collection('musicCategories').insert(category)).id
  collection('music').insert({
    storeId,
    bgmName,
    bgmUrl,
    originStoreId,
    type,
    status: 1,
    isLibrary: 0,
    libraryId: 0,
    createTime: momentText(),
    ...more,
  })
}

export const isTaken = ({ collection }: Studio, storeId: number, { id }: Entry) =>
  collection('music').where({ storeId, libraryId: id }).length > 0

export const takeFromLibrary = (studio: Studio, storeId: number, entry: Entry) =>
  copyInto(studio, storeId, entry, { isLibrary: 1, libraryId: entry.id, originStoreId: operatorStoreId })
