import { useAnswer } from '@/core/blocks'
import { tell, toast } from '@/core/feedback'

/** What became of the rows of a spreadsheet. */
export interface ImportSummary {
  failNum: number
  successNum?: number
  failList?: { rowNum: number; name: string; mobile: string; reason: string }[] | null
}

/** `await importSheet({ title: '导入客资', hint, templatePath, importFile, onImported: list.refresh })` */
export const useSheetImport = () => useAnswer(() => import('./SheetImport.vue'))

/** What a service says of a file that came in. Several lines name the rows that it didn't take: they stay until they are read. */
export function tellOfImport(report: string) {
  if (report.includes('\n')) void tell(report)
  else if (report) toast.success(report)
}
