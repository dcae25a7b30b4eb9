import type { Page } from '@/core/blocks'
import { callApi, get, mapData, post, erpApi } from '@/core/request'
import type { PackageForm, PackageRow, StoredPackage } from '../package'
import type { PackagePage, PackageSource } from '../package-fields/relatedPackages'

export const loadPackage = (seryId: number) =>
  callApi<StoredPackage>(erpApi, post('product/sery/getSeryById', { seryId }))
export const addPackage = (form: PackageForm) => callApi(erpApi, post('product/sery/addSery', form))
export const editPackage = (form: PackageForm) => callApi(erpApi, post('product/sery/editSery', form))

/** The packages of the store, off the shelf too. */
export const loadPackagesNamed = async (seryName: string) => {
  const page = { status: '0', seryIds: [], seryName, pageNumber: 1, pageSize: 100 }
  const result = await callApi<{ pages: Page<PackageRow> } | null>(erpApi, post('product/sery/list', page))
  return mapData(result, (reply) => reply?.pages.content)
}

/** The form of a new package as it was left unsaved; fields that were empty are missing. */
export const loadDraft = () => callApi<Partial<PackageForm> | null>(erpApi, post('product/sery/getBeforeSave', {}))
export const saveDraft = (form: PackageForm) => callApi(erpApi, post('product/sery/beforeSave', form))

export const orderServicePackages: PackageSource = {
  id: 'id',
  load: async (page) =>
    mapData(
      await callApi<{ pages: PackagePage } | null>(erpApi, post('product/sery/list', page)),
      (reply) => reply?.pages,
    ),
}

export interface PackageType {
  id: number
  seryType: string
  /** Its place among the others; the list comes in this order. */
  rank: number
  isDel: number
}

export const loadPackageTypes = () => callApi<PackageType[]>(erpApi, get('product/sery/getSeryTypeList'))
export const savePackageType = ({ id, seryType }: Partial<PackageType>) =>
  callApi(
    erpApi,
    id ? post('product/sery/updateSeryType', { id, seryType }) : post('product/sery/addSeryType', { seryType }),
  )
export const savePackageTypeOrder = (types: PackageType[]) =>
  callApi(erpApi, post('product/sery/saveSeryTypeSort', types))
export const deletePackageType = (id: number) => callApi(erpApi, post('product/sery/deleteSeryType', { id }))
