import { placedName } from '@/common/photos'
import type { ConfirmInfo, ProducedProduct } from './productionSheet.api'

type Moment = string | null | undefined

export const shortName = (name?: string | null) => name?.slice(0, 35) ?? ''
export const titleOf = ({ productName, remark }: ProducedProduct) =>
  `${productName ?? ''}${remark ? `(${remark})` : ''}`

const minuteOf = (moment: Moment) => moment?.slice(0, 16)
const appointment = (start: Moment, end: Moment) =>
  start && `${start.slice(0, 10)}\n${start.slice(11, 16)}${end ? ` - ${end.slice(11, 16)}` : ''}`
const pair = (one: unknown, other: unknown) => `${one ?? ''}/${other ?? ''}`

/** Two rows of headings, each with its values below it. */
export function basicRows(
  info: ConfirmInfo,
  { isChildStore, isPrintable }: Record<'isChildStore' | 'isPrintable', boolean>,
) {
  const halves = [
    [
      isChildStore ? ['姓名/宝宝', pair(info.customerName, info.babyName)] : ['姓名', info.customerName],
      ['电话', info.customerMobile],
      ['订单号', info.arrangeNum],
      [`套系(${info.seryPrice ?? ''})`, info.seryName],
      ['加挑/充值金额', pair(info.addPickPrice, Number(info.chargePrice) ? info.chargePrice : '-')],
      ['接单人', info.clerkName],
      ['摄影师', info.photographer],
    ],
    [
      ['化妆师/引导师', pair(info.dresser, info.guidance)],
      ['拍摄完成时间', minuteOf(info.photographerUploadDate)],
      ['选片师', info.selectner],
      ['选片完成时间', minuteOf(info.selectFinishDate)],
      ['精修看版预约时间', appointment(info.lookRefinerStartDate, info.lookRefinerEndDate)],
      ['设计看版预约时间', appointment(info.lookDesignerStartDate, info.lookDesignerEndDate)],
      [isPrintable ? '取件预约日期' : '取件预约时间', minuteOf(info.bookingPickUp)],
    ],
  ]
  return halves.flatMap((cells) => [cells.map(([heading]) => heading!), cells.map(([, value]) => value ?? '')])
}

/** The names of a product's videos and photos, and how many they are. */
export function usedBy({ images, videos }: ProducedProduct, isPrintable: boolean) {
  const names = [videos?.map(({ videoName }) => videoName), images?.map(placedName)]
  const videoCount = videos?.length ? `视频${videos.length}个${isPrintable ? '' : '；'}` : ''
  return {
    names: names.flatMap((list) => (list?.length ? list.map(shortName).join(', ') : [])).join('；'),
    counts: `${videoCount}照片${images?.length ?? 0}张`,
  }
}

/** A photo that is used several times brings its note once; photos that only share a name keep theirs. */
export function retouchNotes({ productImgs, ruDiImgs, ruCeImgs }: ConfirmInfo) {
  const photos = [...(productImgs ?? []).map(({ images }) => images), ruDiImgs, ruCeImgs].flatMap((list) => list ?? [])
  const notes = photos
    .filter(({ imgRemark }) => imgRemark)
    .map((photo) => `${shortName(placedName(photo))} ${photo.imgRemark}`)
  return [...new Set(notes)].join('|')
}

export const addressOf = ({ storeCustomer: at }: ConfirmInfo) =>
  [at?.provinceName, at?.cityName, at?.countryName, at?.address].join('')
