import { allPhotos, onShelf } from '../../../facts/codes'
import type { PackageRow } from '../../../src/catalogue/package'
import type { Fields } from '../../kernel/endpoint'
import { filterRows } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import type { Package } from './records'

type Stored = Readonly<Package>

/** A store's packages, the first of its list first. */
export const packagesOf = ({ collection }: Studio, storeId: number) =>
  collection('packages')
    .where({ storeId })
    .toSorted((a, b) => b.sort - a.sort)

type Count = 'originalPhotoNum' | 'ruDi' | 'ruCe' | 'refinedNum' | 'pNumber'
/** The counts of a shooting stand in its first spot. */
const countsOf = ({ shootings }: Stored, name: Count) => shootings.map(({ spots }) => Number(spots[0]?.[name] ?? 0))
const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

function keptPhotos(row: Stored) {
  const taken = countsOf(row, 'originalPhotoNum')
  return countsOf(row, 'ruDi').map((kept, place) => (kept === allPhotos ? taken[place]! : kept))
}

/** The counts that the flat form gave for the whole package, or else those of its shootings together. */
const totalsOf = (row: Stored) => ({
  originalPhotoNum: row.originalPhotoNum || sum(countsOf(row, 'originalPhotoNum')),
  refinedNum: row.refinedNum || sum(countsOf(row, 'refinedNum')),
  bottomEntryNum: row.bottomEntryNum || sum(keptPhotos(row)),
  entryNum: row.entryNum || sum(countsOf(row, 'ruCe')),
})

/** One count per shooting, as "60 / 40". */
const countText = (row: Stored, name: Count) =>
  countsOf(row, name)
    .map((count) => (count === allPhotos ? '全部' : count))
    .join(' / ')

export function packageRow({ collection }: Studio, row: Stored) {
  const { bottomEntryNum, entryNum } = totalsOf(row)
  return {
    id: row.id,
    seryId: row.id,
    seryName: row.seryName,
    coverUrl: row.coverUrl,
    createTime: row.createTime,
    seryType: row.seryTypeIds.map((id) => collection('dictEntries').find(id)?.value ?? '').join('、'),
    seryLabel: row.seryLabel,
    sourceStoreName: collection('stores').find(row.sourceStoreId)?.name ?? '',
    serviceTypeName: row.seryServiceTypes.map(({ serviceTypeName }) => serviceTypeName).join('、'),
    advanceAmount: Number(row.advanceAmount),
    seryPrice: Number(row.seryPrice),
    growNum: row.shootings.length,
    bottomEntryNum,
    entryNum,
    originalPhotoNumStr: countText(row, 'originalPhotoNum'),
    refinedNumStr: countText(row, 'refinedNum'),
    bottomEntryNumStr: countText(row, 'ruDi'),
    entryNumStr: countText(row, 'ruCe'),
    pNumberStr: countText(row, 'pNumber'),
    sort: row.sort,
    status: row.status,
    isOnlineBook: Number(row.isOnlineBook),
  } satisfies PackageRow & Fields
}

/** The packages that a list asks for, whatever their kind. */
export const filterPackages = (rows: Stored[], query: Fields) =>
  filterRows(rows, query, {
    seryName: true,
    status: ({ status }, shelf: unknown) => Number(shelf) !== onShelf || status === onShelf,
    seryIds: ({ id, seryTypeIds }, [typeId, packageId]: unknown[]) =>
      packageId === undefined ? seryTypeIds.includes(Number(typeId)) : id === Number(packageId),
    seryTypeIds: true,
    minprice: ({ seryPrice }, least: unknown) => Number(seryPrice) >= Number(least),
    maxprice: ({ seryPrice }, most: unknown) => Number(seryPrice) <= Number(most),
    sourceStoreIds: 'sourceStoreId',
  })
