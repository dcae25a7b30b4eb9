import { erpApi } from '@/common/apis'
import { sendKnowing, type Loss, type Page } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { mapData } from '@/core/request'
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
/** Nobody could send its products to it any more. */
async function productsOf(id: number): Loss {
  const all = { pageNumber: 1, pageSize: 9999 }
  return mapData(await erpApi.post<Page<{ factoryId: unknown }> | null>('product/getList', all), (found) => {
    const made = found?.content?.filter(({ factoryId }) => idFrom(factoryId) === id) ?? []
    return made.length > 0 && `还有 ${made.length} 个产品由该厂家制作，不能删除`
  })
}
/** Only a factory without products goes. */
export const deleteFactory = (id: number) =>
  sendKnowing({ rule: () => productsOf(id), ask: '仍要删除吗？' }, () => erpApi.post('factory/delete', { id }))
