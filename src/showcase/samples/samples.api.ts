import { openPlatform } from '@/common/apis'
import { editorReply, uploadTo, type PictureLists } from '@/common/uploads'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

/** A finished shoot that all stores can show. Its files are lists as JSON texts. */
export interface Sample extends PictureLists {
  id?: number
  type: number | ''
  sampleTitle: string
  /** 1 shown, 0 hidden. */
  status: number | string
  /** Pictures of QR codes by which customers buy. */
  buyLinks: string
  lampUrls: string
  videoUrls: string
}

interface SentRow {
  id: number
  /** The name of the type. */
  value: string
  sample_title: string
  create_time: string
  status: number
  /** The store has taken it. */
  isUser: boolean
}
const rowOf = ({ sample_title: sampleTitle, create_time: createTime, ...row }: SentRow) => ({
  ...row,
  sampleTitle,
  createTime,
})
export type SampleRow = ReturnType<typeof rowOf>

export interface SampleQuery {
  type: number | ''
  sampleTitle: string
  startTime: string
  endTime: string
}

export const loadSamples = async (query: SampleQuery & PageRequest) =>
  mapData(
    await openPlatform.post<Page<SentRow> | null>('sorvaneStore/sampleLibrary/list', query),
    (page): Page<SampleRow> => ({
      content: (page?.content ?? []).map(rowOf),
      totalElements: page?.totalElements ?? 0,
    }),
  )
export const loadSample = (id: number) => openPlatform.get<Sample>(`sorvaneStore/sampleLibrary/findById/${id}`)
export const createSample = (sample: Sample) =>
  openPlatform.post('sorvaneStore/sampleLibrary/createSampleLibrary', sample)
export const showSample = (id: number, status: number) =>
  openPlatform.put(`sorvaneStore/sampleLibrary/updateStatus/${id}/${status}`)
/** Makes the sample one of the store's own customers' photos. */
export const takeSample = (sample: Sample) => openPlatform.post('sorvaneStore/sampleLibrary/createSampleShare', sample)

const upload = (kind: number) =>
  uploadTo(`sorvane/file/uploadImgs/${kind}`, { formField: 'upfiles', envelope: editorReply })
export const uploadPicture = upload(1)
export const uploadVideo = upload(8)
