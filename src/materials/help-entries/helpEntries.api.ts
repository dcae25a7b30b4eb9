import { doneUnderAnyCode, erpApi, openPlatform, storeApi } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import { useDictionary, type DictionaryEntry } from '@/core/fields'

export const shown = 1
export const hidden = 0
export const showStates = codeTable([
  { code: shown, text: '展示' },
  { code: hidden, text: '不展示' },
])

export interface HelpEntryRow {
  id: number
  /** The product's name. */
  value: string | null
  typeValue: string | null
  help_title: string
  status: number
  create_time: string
}

export interface HelpEntryForm {
  id?: number
  type: number | ''
  helpTitle: string
  productType: number | '' | null
  status: number
  helpContent: string
}

export interface HelpEntryQuery {
  helpTitle: string
  status: number | ''
}

const entries = 'sorvane/setting/helpCenter'
const entry = 'sorvane/business/helpCenter'

export const loadEntries = ({ status, ...query }: HelpEntryQuery & PageRequest) =>
  storeApi.anyCode.post<Page<HelpEntryRow>>(`${entries}/list`, { ...query, status: String(status) })
export const loadEntry = (id: number) =>
  storeApi.anyCode.get<HelpEntryForm>(`${entry}/findById/${id}`, undefined, { fields: { productType: 'number' } })
export const saveEntry = (form: HelpEntryForm) => storeApi.post(`${entries}/create`, form, doneUnderAnyCode)
export const showEntry = (id: number, status: number) => storeApi.put(`${entry}/updateStatus/${id}/${status}`)
export const deleteEntry = (id: number) => storeApi.del(`${entries}/delete/${id}`)

const dictType = '21'

export const useQuestionTypes = () =>
  useDictionary({
    load: () =>
      erpApi.anyCode.post<DictionaryEntry[]>('/product/dict/getData', undefined, {
        getData: { dictType, code: 'QUESTION_TYPE' },
      }),
    remove: (id) => openPlatform.del(`product/dict/del/${id}`),
    add: {
      prompt: '请输入问题类型信息',
      isName: (text) => /^[\u4E00-\u9FA5]+$/.test(text),
      invalid: '请输入汉字',
      send: (value) => openPlatform.post('product/dict/add', { dictType, value }),
    },
  })
