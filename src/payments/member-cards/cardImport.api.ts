import { erpApi } from '@/common/apis'
import type { ImportSummary } from '@/common/sheet-import'

export const templatePath = 'upload/member-template/会员导入模板.xls'

export function importCards(file: File) {
  const form = new FormData()
  form.append('file', file)
  return erpApi.post<ImportSummary | null>('sorvane/membership/import', form)
}
