import { callApi, requestErpApi } from '@/core/request'
import type { ChosenRegion } from '@/core/fields'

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

const post = (url: string, data: object = {}) => ({ url: `factory/${url}`, method: 'post', data }) as const

export const loadFactories = () => callApi<Factory[]>(requestErpApi, post('list'))
export const addFactory = (form: FactoryForm) => callApi(requestErpApi, post('add', form))
export const updateFactory = (form: FactoryForm & Pick<Factory, 'id'>) => callApi(requestErpApi, post('update', form))
export const deleteFactory = (id: number) => callApi(requestErpApi, post('delete', { id }))
