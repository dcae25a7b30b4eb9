import { erpApi } from '@/common/apis'
import type { Page } from '@/core/blocks'
import { mapData, post } from '@/core/request'
import type { PackageForm, PackageRow } from '../package'
import type { PackagePage, PackageSource } from '../package-fields/relatedPackages'

export const addPackage = (form: PackageForm) => erpApi.post('product/sery/addSery', form)
export const editPackage = (form: PackageForm) => erpApi.post('product/sery/editSery', form)

/** The packages of the store, off the shelf too. */
export const loadPackagesNamed = async (seryName: string) => {
  const page = { status: '0', seryIds: [], seryName, pageNumber: 1, pageSize: 100 }
  const result = await erpApi.post<{ pages: Page<PackageRow> } | null>('product/sery/list', page)
  return mapData(result, (reply) => reply?.pages.content)
}

/** The form of a new package as it was left unsaved; fields that were empty are missing. */
export const loadDraft = () =>
  erpApi.post<Partial<PackageForm> | null>(
    'product/sery/getBeforeSave',
    {},
    {
      fields: { type: 'text', seryPrice: 'asSent' },
    },
  )
export const saveDraft = (form: PackageForm) => erpApi.post('product/sery/beforeSave', form)

export const orderServicePackages: PackageSource = {
  id: 'id',
  load: async (page) =>
    mapData(await erpApi.post<{ pages: PackagePage } | null>('product/sery/list', page), (reply) => reply?.pages),
}

export interface PackageType {
  id: number
  seryType: string
  /** Its place among the others; the list comes in this order. */
  rank: number
  isDel: number
}

export const loadPackageTypes = () => erpApi.get<PackageType[]>('product/sery/getSeryTypeList')
export const savePackageType = ({ id, seryType }: Partial<PackageType>) =>
  erpApi.send(
    id ? post('product/sery/updateSeryType', { id, seryType }) : post('product/sery/addSeryType', { seryType }),
  )
export const savePackageTypeOrder = (types: PackageType[]) => erpApi.post('product/sery/saveSeryTypeSort', types)
export const deletePackageType = (id: number) => erpApi.post('product/sery/deleteSeryType', { id })
