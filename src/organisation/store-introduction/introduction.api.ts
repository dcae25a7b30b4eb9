import { doneUnderAnyCode, storeApi } from '@/common/apis'
import { uploadTo } from '@/common/uploads'

export const blankIntroduction = () => ({
  storeHeadUrl: '',
  storeName: '',
  establishTime: '',
  storeIntroduction: '',
  businessTime: '',
  payMethod: '',
  serviceFeatures: '',
  /** Pictures of the studios. */
  storeIntroductionUrls: [] as { url: string }[] | null,
})
export type Introduction = ReturnType<typeof blankIntroduction>

/** A store without one is told so under any code. */
export const loadIntroduction = (storeId: number) =>
  storeApi.with(doneUnderAnyCode).get<Introduction | null>(`sorvane/introduction/findStoreIntroduction/${storeId}`)

/** Any other code is a success here. */
const refusalCodes = [0, 500]
export const addIntroduction = (form: Introduction) =>
  storeApi.post('sorvane/introduction/save', form, { refusalCodes })
export const updateIntroduction = (form: Introduction) =>
  storeApi.post('sorvane/introduction/update', form, { refusalCodes })

export const uploadIntroductionPicture = uploadTo('sorvane/file/img/1')
