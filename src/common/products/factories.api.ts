import { erpApi } from '@/common/apis'
import type { Page } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { idFrom } from '@/core/helpers/numbers'
import { notSent, unlessRefused, type CallResult } from '@/core/request'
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
/** Only a factory without products goes: nobody could send them to it any more. */
export async function deleteFactory(id: number): Promise<CallResult<unknown>> {
  const all = { pageNumber: 1, pageSize: 9999 }
  const found = unlessRefused(await erpApi.post<Page<{ factoryId: unknown }> | null>('product/getList', all))
  if (!found.ok) return found
  const made = (found.data?.content ?? []).filter(({ factoryId }) => idFrom(factoryId) === id)
  if (!made.length) return erpApi.post('factory/delete', { id })
  toast.warning(`还有 ${made.length} 个产品由该厂家制作，不能删除`)
  return notSent
}
