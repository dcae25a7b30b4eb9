import { storeApi } from '@/common/apis'
import { filmEntries, filmsAsText } from '@/common/content'
import type { VideoEntry } from '@/common/uploads'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

interface NoteFields {
  productType: number | ''
  versionNum: string
  versionTitle: string
  versionDescribe: string
}

export interface ReleaseNote extends Omit<NoteFields, 'versionDescribe'> {
  id: number
  /** 1: stores read it. */
  status: number
  /** Of its last change. */
  createTime: string
}

export interface NoteForm extends NoteFields {
  id: number | ''
  films: VideoEntry[]
}

type NoteDetail = NoteFields & { videos?: string | null; videoList: { videoId: number; name: string }[] | null }

const path = '/sorvane/setting'

const fields = { productType: 'number' } as const
export const loadNotes = (query: { versionTitle: string } & PageRequest) =>
  storeApi.anyCode.post<Page<ReleaseNote>>(`${path}/version/list`, query, { fields })
export const loadNote = async (id: number) =>
  mapData(
    await storeApi.anyCode.post<NoteDetail>(`${path}/getVersionById`, { id }, { fields }),
    ({ productType, versionNum, versionTitle, versionDescribe, videos, videoList }): NoteForm => ({
      id,
      productType,
      versionNum,
      versionTitle,
      versionDescribe,
      films: filmEntries(videoList, videos),
    }),
  )
export const saveNote = ({ films, ...note }: NoteForm) =>
  storeApi.post(`${path}/version/save`, { ...note, videos: filmsAsText(films) })
export const deleteNote = (id: number) => storeApi.post(`${path}/deleteVersionById`, { id })
/** Any code but those of a refusal is a success here. */
export const turnNote = (id: number, status: number) =>
  storeApi.post(`${path}/version/updateVersionStatus`, { id, status }, { refusalCodes: [0, 500] })
