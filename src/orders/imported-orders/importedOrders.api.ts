import { openPlatform } from '@/common/apis'
import { editorReply } from '@/common/uploads'
import type { Page } from '@/core/blocks'
import { settings } from '@/core/settings'
import type { importedFields } from '@facts/importedOrders'

export type ImportedOrder = Record<keyof typeof importedFields, string>

export const loadImportedOrders = (query: { searchInfo: string }) =>
  openPlatform.post<Page<ImportedOrder>>('sorvane/erpOrder/otherOrder', query, { fields: { seryPrice: 'text' } })

/** What an import answers isn't settled: only a refusal counts as one. */
const importTo = (path: string) => (file: File) => {
  const form = new FormData()
  form.append('upfile', file, file.name)
  form.append('type', '')
  const url = new URL(settings.uploadBaseUrl + path, location.href).href
  return openPlatform.post(url, form, { envelope: (body) => editorReply(Object(body)), quiet: true })
}

export const importOrders = importTo('sorvane/csv/importNew')
export const importPackages = importTo('sorvane/csv/importSery')
