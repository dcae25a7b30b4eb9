import { erpApi, openPlatform } from '@/common/apis'
import type { ShareResult, StoreKind } from '@/common/sharing'
import { editorReply, uploadTo } from '@/common/uploads'
import type { Page, PageRequest } from '@/core/blocks'
import { settings } from '@/core/settings'

/** A picture or film that a home page shows in turn with others. */
export interface Banner {
  id?: number
  bannerName: string
  /** One of `bannerTypes`. */
  type: number
  /** 1 shown, 0 hidden. */
  status: number
  isJump: number
  url: string
  /** A still picture of a film; empty for a picture. */
  imgUrl: string
}

export interface BannerRow {
  id: number
  type: number
  banner_name: string
  url: string
  imgUrl: string | null
  status: number
  sort: number
  create_time: string
  originStoreName?: string
}

export interface BannerQuery {
  type: string
  bannerName: string
  status: string
}

type BannerPage = Page<BannerRow> & {
  /** 1: the store has its one film. */
  hasVideo: number
}
export const loadBanners = (query: BannerQuery & PageRequest) => erpApi.post<BannerPage>('/banner/pictureList', query)
export const loadBanner = (id: number) => erpApi.get<Banner>(`/banner/findById/${id}`)
export const saveBanner = (banner: Banner) => erpApi.post('/banner/createPicture', banner)
export const moveBanner = (id: number, isUp: boolean) => erpApi.put(`/banner/updateSort/${Number(isUp)}/${id}`)
export const showBanner = (id: number, status: number) => erpApi.put(`/banner/updateStatus/${id}/${status}`)
export const shareBanners = (ids: number[], storeTypes: StoreKind[]) =>
  erpApi.post<ShareResult>('/banner/share', { ids, storeTypes })

export const deleteBanner = (id: number) => erpApi.del(`/banner/delete/${id}`)

export const uploadBanner = uploadTo('sorvane/file/img/101', { envelope: editorReply })

/** The training area's banners are pictures, and common to all stores. */
export interface TrainingBanner {
  id?: number
  bannerName: string
  type: number
  status: number
  isJump: number
  url: string
}
export interface TrainingBannerRow extends Pick<TrainingBanner, 'bannerName' | 'url'> {
  id: number
  createTime: string
}

export const loadTrainingBanners = () =>
  openPlatform.post<TrainingBannerRow[]>('university/banner/list', { bannerName: '轮播图', status: '1' })
export const loadTrainingBanner = (id: number) => openPlatform.get<TrainingBanner>(`university/banner/findById/${id}`)
export const saveTrainingBanner = (banner: TrainingBanner) => openPlatform.post('university/banner/save', banner)
export const deleteTrainingBanner = (id: number) => openPlatform.del(`university/banner/delete/${id}`)
export const uploadTrainingBanner = uploadTo('', { baseUrl: () => settings.trainingUploadUrl, envelope: editorReply })
