import { contentPlatform } from '@/common/apis'
import { contentAudits } from '@/common/content'
import { directUpload, editorReply, uploadTo, type FileRules, type Upload } from '@/common/uploads'
import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import { settings } from '@/core/settings'
import type { MaterialLabel } from '../labels/labels.api'
import type { MaterialKind, Place } from './materialKinds'

export const syncChoices = codeTable([
  { code: 0, text: '不同步' },
  { code: 1, text: '公共素材' },
])

export interface MaterialForm {
  id: number | ''
  /** The title of an article; the whole text of the others. */
  content: string
  summary: string
  coverUrl: string
  thumbnailUrl: string
  /** Of an article, as HTML. */
  description: string
  sourcesDetail: string
  imgUrlList: string[]
  labels: MaterialLabel[]
  isSync: CodeOf<typeof syncChoices> | ''
  /** Where an article was fetched. */
  link: string
  /** As it stands; a save brings another one. */
  auditStatus?: number
}

export interface Material {
  id: number
  /** Another store's materials can be read, but not changed. */
  storeId?: number | null
  storeName: string | null
  content: string
  summary: string | null
  coverUrl: string | null
  thumbnailUrl: string | null
  description: string | null
  sourcesDetail: string | null
  imgUrlList: string[] | null
  tSorvaneLabelVOs: MaterialLabel[] | null
  auditStatus: number
  issuedTime: string
  createTime: string
  shareNum: number
  collectNum: number
}

export type MaterialDetail = Omit<Material, 'storeName' | 'createTime'>
/** As the library lists it, and as the audit does. */
export type MaterialRow = Pick<Material, 'id' | 'content'> & Partial<Material>

/** All that these screens ask for is of this type. */
const type = 1

export interface MaterialQuery {
  content: string
  labelId: number | ''
}
export interface AuditQuery {
  labelId: number | ''
  auditStatus: CodeOf<typeof contentAudits>
}

export const loadMaterials = ({ service, materialType }: MaterialKind, query: MaterialQuery & PageRequest) =>
  service.library.anyCode.post<Page<MaterialRow>>('studio/material/list', { ...query, type, materialType })
export const loadOffers = ({ service, materialType }: MaterialKind, query: AuditQuery & PageRequest) =>
  service.audit.post<Page<MaterialRow>>('studio/material/findAuditList', { ...query, type, materialType })
export const loadMaterial = ({ service }: MaterialKind, place: Place, id: number) =>
  service[place].anyCode.get<MaterialDetail>(`studio/material/detail/${id}`)
export const deleteMaterial = ({ service }: MaterialKind, id: number) =>
  service.library.del(`studio/material/delete/${id}`)
export const rejectMaterial = ({ service }: MaterialKind, id: number) =>
  service.audit.post('studio/material/updateAuditStatus', { id, auditStatus: Number(contentAudits.codes.refused) })

/** A label as the form showed it on the first level: not chosen yet, and not the current one. */
type ShownLabel = MaterialLabel & { isAdd: boolean; isClose: boolean }

/** From the audit it is saved as passed. */
export const saveMaterial = (
  { service, materialType }: MaterialKind,
  place: Place,
  { labels, ...fields }: MaterialForm,
  labelId1: ShownLabel[],
) =>
  service[place].post('studio/material/save', {
    ...fields,
    type,
    materialType,
    labelIds: labels.map(({ labelId }) => labelId),
    selectLabelId: labels,
    labelId1,
    auditStatus: place === 'audit' ? Number(contentAudits.codes.passed) : '',
  })

interface Reprint {
  id: number | null
  title: string
  summary: string
  pictureUrl: string
  description: string
  sourcesDetail: string
}

/** The article at an address, as the fields of the form. */
export async function fetchArticle(link: string) {
  const url = new URL(settings.articleFetchUrl, location.href).href
  const result = await contentPlatform.post<Reprint>(url, { url: link })
  return mapData(result, ({ id, title, summary, pictureUrl, description, sourcesDetail }): Partial<MaterialForm> => ({
    id: id ?? '',
    content: title,
    summary,
    coverUrl: pictureUrl,
    thumbnailUrl: '',
    description,
    sourcesDetail,
  }))
}

const uploadToService = uploadTo('sorvane/file/img/100', { formField: ['upfiles', 'file'], envelope: editorReply })

/** Under a column for which the store service is known to sign. */
const uploadToStorage = directUpload('t_sorvane_product', 'img_url')
/** What is stored is shown in a moderate size. */
const uploadMediumSized: Upload = async (file, options) =>
  mapData(await uploadToStorage(file, options), (stored) => ({
    ...stored,
    url: `${stored.url.split('?')[0]}?x-oss-process=image/resize,w_1000/rotate,0/crop`,
  }))

export const mostPictures = 9
export const pictures: Record<Place, { upload: Upload; rules: Partial<FileRules> }> = {
  library: {
    upload: uploadToService,
    rules: { formats: 'PNG/JPG', maxMb: 5, tooMany: () => '最多上传9张图片' },
  },
  audit: {
    upload: uploadMediumSized,
    rules: { formats: 'JPG或PNG', maxMb: 5, tooMany: () => '图片最多上传9张' },
  },
}
