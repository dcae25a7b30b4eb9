import { erpApi } from '@/common/apis'
import type { ChosenRegion } from '../regions'

export interface FactoryForm extends ChosenRegion {
  factoryName: string
  address: string
  /** The person to ask for. */
  userName: string
  mobile: string
}

export interface Factory extends FactoryForm {
  id: number
  storeId: number
  isDel: number
}

export const loadFactories = () => erpApi.post<Factory[]>('factory/list', {})
export const addFactory = (form: FactoryForm) => erpApi.post('factory/add', form)
export const updateFactory = (form: FactoryForm & Pick<Factory, 'id'>) => erpApi.post('factory/update', form)
export const deleteFactory = (id: number) => erpApi.post('factory/delete', { id })
