import { crmApi, openPlatform } from '@/common/apis'
import { signedInUser } from '@/common/session'

export interface Label {
  labelId: number
  labelName: string
}
/** A label on a customer; `id` takes it off again. */
export type CustomerTag = Label & { id: number }

export const loadTags = (customerId: number) =>
  crmApi.anyCode.get<CustomerTag[]>(`/customer/label/list/${customerId}`, undefined, { mayBeNone: true })
export const attachTag = (customerId: number, labelId: number) =>
  crmApi.post('/customer/label/save', { customerId, labelId })
export const removeTag = (id: number) => crmApi.get(`/customer/label/delete/${id}`)

/** A level of the catalogue is named by the labels above it. */
const levelBelow = ([firstClassId = 0, secondClassId = 0]: number[]) => ({
  labelType: 1,
  firstClassId,
  secondClassId,
  storeId: signedInUser().storeId,
})
export const loadLabels = (parents: number[]) =>
  openPlatform.post<Label[]>('studio/label/getListByParams', levelBelow(parents))
export const createLabel = (parents: number[], labelName: string) =>
  openPlatform.post('studio/label/save', { ...levelBelow(parents), labelName })
