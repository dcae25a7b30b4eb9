import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import { callApi, get, post, openPlatform } from '@/core/request'

export const functionTypes = codeTable({
  endpoint: { code: '0', text: '接口' },
  page: { code: '1', text: '页面' },
})

export interface FunctionForm {
  interfaceName: string
  interfaceAddress: string
  type: CodeOf<typeof functionTypes>
}

export interface WhitelistEntry extends FunctionForm {
  id: number
  createTime: string
}

const path = 'product/whitelist'
/** Any other code is a success here. */
const refusalCodes = [0, 500]

export const loadWhitelist = (page: PageRequest) =>
  callApi<Page<WhitelistEntry>>(openPlatform, post(`${path}/list`, page), { refusalCodes })
export const loadFunction = (id: number) =>
  callApi<WhitelistEntry>(openPlatform, get(`${path}/edit/${id}`), { asTexts: ['type'], refusalCodes })
export const saveFunction = (form: FunctionForm) => callApi(openPlatform, post(`${path}/save`, form), { refusalCodes })
export const deleteFunction = (id: number) => callApi(openPlatform, get(`${path}/delete/${id}`), { refusalCodes })
