import { callApi, post, requestErpApi } from '@/core/request'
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

export const loadFactories = () => callApi<Factory[]>(requestErpApi, post('factory/list', {}))
export const addFactory = (form: FactoryForm) => callApi(requestErpApi, post('factory/add', form))
export const updateFactory = (form: FactoryForm & Pick<Factory, 'id'>) =>
  callApi(requestErpApi, post('factory/update', form))
export const deleteFactory = (id: number) => callApi(requestErpApi, post('factory/delete', { id }))
