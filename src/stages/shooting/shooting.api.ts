import { erpApi, groupOrderSystem } from '@/common/apis'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { stages } from '../stages'

export const loadSchemes = ({ orderId, growNum }: RoundKey) =>
  groupOrderSystem.anyCode.get<{ imgUrl: string[] | null }[] | null>(
    `/photoScheme/getOrderSchemeList/${orderId}/${growNum}`,
  )

export interface ShootingImport extends Record<'uploadTime' | 'clerkName' | 'dresser' | 'guidance', string> {
  status: number
  imgNum?: number | null
}

export const loadShootingImports = (round: RoundKey) =>
  erpApi.post<ShootingImport[]>('/sorvane/erpOrder/getOrderImgUploadRecord', {
    ...roundKeyOf(round),
    status: stages.takePhotos.photoStage,
  })

export type Booking = Record<
  'photographerDate' | 'photographer' | 'dresser' | 'guidance' | 'clerkName' | 'intime',
  string
>

export const loadBookings = (round: RoundKey) =>
  erpApi.post<Booking[]>('/sorvane/digitalArrangement/getArrangeRecord', roundKeyOf(round))

const childStore = 0

/** What the user's store calls the post `guidance`. */
export const guideTitle = () => (Number(signedInUser().storeType) === childStore ? '引导师' : '摄影助理')
