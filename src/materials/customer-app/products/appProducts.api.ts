import { contentPlatform } from '@/common/apis'
import { uploadTo } from '@/common/uploads'
import { codeTable } from '@/core/blocks'
import type { CallResult } from '@/core/request'
import { settings } from '@/core/settings'

export interface AppProductForm {
  id: number | ''
  productName: string
  productTitle: string
  /** The picture in lists. */
  hadUrl: string
  productIntroduction: string
  productInfo: string
  /** As typed. */
  price: string
}

export interface AppProduct extends AppProductForm {
  id: number
  createDate: string
  status: number | string
}

export const productStates = codeTable({
  published: { code: 0, text: '已发布', color: 'success' },
  takenDown: { code: 1, text: '已下架', color: 'danger' },
})

const pageSize = 10

/** All of them: the service sends them by pages, without telling how many there are. */
export async function loadProducts(): Promise<CallResult<AppProduct[]>> {
  const found = new Map<number, AppProduct>()
  for (let pageNumber = 1; ; pageNumber++) {
    const result = await contentPlatform.post<AppProduct[]>('studio/sorvaneProduct/list', { pageNumber, pageSize })
    if (!result.ok) return { ...result, reply: undefined }
    const page = result.data ?? []
    const known = found.size
    for (const product of page) found.set(product.id, product)
    // one that sends the same page again has no further one
    if (page.length < pageSize || found.size === known) return { ...result, data: [...found.values()] }
  }
}

export const loadProduct = (id: number) => contentPlatform.get<AppProduct>(`studio/sorvaneProduct/info/${id}`)
export const saveProduct = (form: AppProductForm) => contentPlatform.post('studio/sorvaneProduct/save', form)
export const publishProduct = (id: number, status: 0 | 1) =>
  contentPlatform.get('studio/sorvaneProduct/updateStatus', { status, Id: id })
export const deleteProduct = (id: number) => contentPlatform.get(`studio/sorvaneProduct/delete/${id}`)

export const uploadPicture = uploadTo('sorvane/file/img/2', { baseUrl: () => settings.openPlatformBaseUrl })
