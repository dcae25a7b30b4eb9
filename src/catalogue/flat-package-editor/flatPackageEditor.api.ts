import { openPlatform } from '@/common/apis'
import type { DictionaryEntry } from '@/core/fields'
import { mapData } from '@/core/request'
import type { FlatPackage, StoredPackage } from '../package'
import type { PackagePage, PackageSource } from '../package-fields/relatedPackages'

/** As the form's selects have them. */
const fields = {
  type: 'text',
  orderType: 'number',
  isDownloadOriginalPhoto: 'text',
  isOnlineBook: 'text',
  isUseCoupon: 'text',
  showMoney: 'text',
} as const

/** As it was stored, with the texts that the form's selects have. */
export const loadFlatPackage = (seryId: number) =>
  openPlatform.post<StoredPackage>('product/sery/getSeryById', { seryId }, { fields })
export const addPackage = (form: FlatPackage) => openPlatform.post('product/sery/addSery', form)
/** `delServiceIds`: what it has lost of a single list of products. */
export const editPackage = (form: FlatPackage & { delServiceIds: number[] }) =>
  openPlatform.post('product/sery/editSery', form)

/** The packages of the store, off the shelf too. This service may tell those of other names besides. */
export async function loadPackagesNamed(seryName: string) {
  const page = { status: '0', seryIds: [], seryName, pageNumber: 1, pageSize: 9999 }
  return mapData(await openPlatformPackages.load(page), (found) => found?.content)
}

/** A new package as it was left unsaved, one for each service kind; fields that were empty are missing. */
export const loadDraft = (orderType: number) =>
  openPlatform.post<Partial<FlatPackage> | null>(
    'product/sery/getBeforeSave',
    { orderType },
    {
      fields: { ...fields, seryPrice: 'asSent' },
    },
  )
export const saveDraft = (form: FlatPackage, quiet: boolean) =>
  openPlatform.post('product/sery/beforeSave', form, { quiet })

/** Shown by packages that have no pictures of their own yet. */
export const loadUsualPictures = () => openPlatform.post<string[] | null>('product/sery/getSeryViewImgs', {})

export const openPlatformPackages: PackageSource = {
  id: 'seryId',
  isCapped: true,
  load: (page) => openPlatform.post<PackagePage>('product/sery/list', page),
}

export interface PackageType extends DictionaryEntry {
  /** The code of the price kind above it. */
  parentCode: string
}

/** What is photographed. */
export interface PriceKind {
  id: number
  dictName: string
  dictCode: string
  /** The service kind of its orders. */
  orderType: number
  dicts: PackageType[]
}

const packageTypes = '2'
const productTypes = '3'
export const loadPriceKinds = async () =>
  mapData(
    await openPlatform.post<(Omit<PriceKind, 'dicts'> & { dicts?: PackageType[] | null })[]>(
      'product/dict/getData',
      undefined,
      { fields: { orderType: 'number' }, getData: { dictType: packageTypes } },
    ),
    (kinds) => kinds?.map((kind): PriceKind => ({ ...kind, dicts: kind.dicts ?? [] })),
  )
export const addPackageType = (type: { value: string; parentCode: string }) =>
  openPlatform.post('product/dict/add', { dictType: packageTypes, ...type })
export const deletePackageType = (id: DictionaryEntry['id']) => openPlatform.del(`product/dict/del/${id}`)

export interface NewProduct {
  productName: string
  productTypeId: number | ''
  price: string
  imgUrl: string
}
export const addProduct = (product: NewProduct) => openPlatform.post('product/addProduct', { unit: '1', ...product })
export const addProductType = (value: string) =>
  openPlatform.post('product/dict/add', { dictType: productTypes, value })
