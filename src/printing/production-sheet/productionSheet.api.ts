import { erpApi } from '@/common/apis'

type Texts<Field extends string> = Partial<Record<Field, string | null>>
type Figures<Field extends string> = Partial<Record<Field, number | string | null>>

interface PickedPhoto
  // a thumbnail on the studio's image server, and one in the cloud
  extends Texts<'imgName' | 'folder' | 'imgRemark' | 'offlineThumbnail2' | 'thumbnailUrl2'> {
  imgId?: number
}
interface PickedVideo extends Texts<'videoName' | 'remark'> {
  imgId?: number
}

/** `pNumber` is its size, material and the like. */
type ProducedLine = Texts<'productName' | 'pNumber'> & Figures<'productNum'>
export interface ProducedProduct extends ProducedLine, Texts<'remark'>, Figures<'imgNum'> {
  images?: PickedPhoto[] | null
  videos?: PickedVideo[] | null
}

/** What staff settled with the customer at the selection. */
type Agreed = Figures<'refinerCount'>

/** What is to be made of one round. */
export interface ConfirmInfo
  extends
    Texts<
      | 'storeName'
      | 'customerName'
      | 'babyName'
      | 'customerMobile'
      | 'arrangeNum'
      | 'seryName'
      | 'clerkName'
      | 'photographer'
      | 'dresser'
      | 'guidance'
      | 'selectner'
      | 'photographerUploadDate'
      | 'selectFinishDate'
      | `look${'Refiner' | 'Designer'}${'Start' | 'End'}Date`
      | 'bookingPickUp'
      | 'remark'
      | 'printInstructions'
      | 'sealUrl'
      | `customerConfirm${'SelectContent' | 'Refiner' | 'Designer'}Url`
    >,
    Figures<'seryPrice' | 'addPickPrice' | 'chargePrice' | 'addPickCount' | 'selectNum' | 'totalNum'>,
    Agreed {
  productImgs?: ProducedProduct[] | null
  orderServices?: ProducedLine[] | null
  /** Handed over as files. */
  ruDiImgs?: PickedPhoto[] | null
  /** For the album. */
  ruCeImgs?: PickedPhoto[] | null
  storeCustomer?: Texts<'provinceName' | 'cityName' | 'countryName' | 'address'> | null
}

export const loadConfirmInfo = (orderId: number, growNum: number) =>
  erpApi.post<ConfirmInfo | null>('/sorvane/selectedFilm/getConfirmInfo', { orderId, growNum })

/** Not everybody is told. */
export const loadAgreed = (orderId: number, growNum: number) =>
  erpApi.post<Agreed | null>('/sorvane/selectedFilm/getSelectedFilmInfo', { orderId, growNum }, { quiet: true })
