import { openPlatform } from '@/common/apis'
import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'

export const functionTypes = codeTable({
  endpoint: { code: '0', text: '接口' },
  page: { code: '1', text: '页面' },
})

export interface FunctionForm {
  interfaceName: string
  interfaceAddress: string
  type: CodeOf<typeof functionTypes>
}

export interface WhitelistEntry extends Omit<FunctionForm, 'type'> {
  type?: FunctionForm['type']
  id: number
  createTime: string
}

const path = 'product/whitelist'
/** Any other code is a success here. */
const refusalCodes = [0, 500]

export const loadWhitelist = (page: PageRequest) =>
  openPlatform.anyCode.post<Page<WhitelistEntry>>(`${path}/list`, page, { fields: { type: 'text' } })
export const loadFunction = (id: number) =>
  openPlatform.anyCode.get<Required<WhitelistEntry>>(`${path}/edit/${id}`, undefined, {
    fields: { type: 'text' },
  })
export const saveFunction = (form: FunctionForm) => openPlatform.post(`${path}/save`, form, { refusalCodes })
export const deleteFunction = (id: number) => openPlatform.get(`${path}/delete/${id}`, undefined, { refusalCodes })
