import { useAnswer } from '@/core/blocks'

/** What became of the rows of a spreadsheet. */
export interface ImportSummary {
  failNum: number
  successNum?: number
  failList?: { rowNum: number; name: string; mobile: string; reason: string }[] | null
}

/** `await importSheet({ title: '导入客资', hint, templatePath, importFile, onImported: list.refresh })` */
export const useSheetImport = () => useAnswer(() => import('./SheetImport.vue'))
