import { contentPlatform } from '@/common/apis'
import { uploadTo } from '@/common/uploads'
import type { Page, PageRequest } from '@/core/blocks'
import type { ApiReply } from '@/core/request'
import { settings } from '@/core/settings'
import type { PublishState } from '../publishing'

export interface VideoForm {
  id: number | ''
  categoryId: number | ''
  videoName: string
  url: string
  pictureUrl: string
  thumbnailUrl: string
  sources: string
  fileSize: number | ''
  mimeType: string
}

export interface StudioVideo extends Pick<VideoForm, 'videoName' | 'pictureUrl' | 'sources'> {
  id: number
  categoryName: string | null
  /** The service's own, as the counts are. */
  status: PublishState
  releaseTime: string | null
  browsingNum: number
  shareNum: number
  getNum: number
  commendNum: number
}

interface VideoCategory {
  id: number
  categoryName: string
}

export interface VideoQuery {
  videoName: string
  categoryId: number | ''
}

export const loadVideos = (query: VideoQuery & PageRequest) =>
  contentPlatform.post<Page<StudioVideo>>('studio/video/list', query, { fields: { status: 'text' } })
export const loadVideo = (id: number) =>
  contentPlatform.get<VideoForm>(`studio/video/detail/${id}`, undefined, { fields: { status: 'text' } })
export const loadVideoCategories = () => contentPlatform.get<VideoCategory[]>('studio/video/category/list')
export const saveVideo = (form: VideoForm) =>
  contentPlatform.post(`studio/video/${form.id === '' ? 'save' : 'update'}`, form)
export const publishVideo = (id: number, status: PublishState) =>
  contentPlatform.get(`studio/video/updateStatus/${status}/${id}`)
export const deleteVideo = (id: number) => contentPlatform.get(`studio/video/delete/${id}`)

/** The service writes its reply as JSON text within JSON text. */
function envelope(body: unknown): ApiReply {
  const { state, url, size, name } = JSON.parse(String(body)) as Record<string, string>
  return { code: state === 'SUCCESS' ? 1 : 0, msg: '上传视频失败！', data: { url, size: Number(size), name } }
}
export const uploadVideo = uploadTo('sorvane/file/img/10', {
  baseUrl: () => settings.openPlatformBaseUrl,
  envelope,
})
