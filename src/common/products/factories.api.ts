import { erpApi } from '@/common/apis'
import { sendKnowing, type Loss, type Page } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { idFrom } from '@/core/helpers/numbers'
import { mapData, notSent } from '@/core/request'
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
async function lossWith(id: number): Loss {
  const all = { pageNumber: 1, pageSize: 9999 }
  const found = await erpApi.post<Page<{ factoryId: unknown }> | null>('product/getList', all)
  const made = (found.ok && found.data?.content?.filter(({ factoryId }) => idFrom(factoryId) === id)) || []
  if (!made.length) return mapData(found, () => undefined)
  toast.warning(`还有 ${made.length} 个产品由该厂家制作，不能删除`)
  return notSent
}
/** Only a factory without products goes. */
export const deleteFactory = (id: number) => sendKnowing(lossWith(id), () => erpApi.post('factory/delete', { id }))
