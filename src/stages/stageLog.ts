import { erpApi } from '@/common/apis'
import { logProduction, productionModule as moduleId } from '@/common/operationLog'
import { signedInUser } from '@/common/session'
import type { Page } from '@/core/blocks'
import { mapData } from '@/core/request'
import { importKinds, plainImport } from './importKinds'
import type { PhotoStage, StageRow } from './stages'

/** By the stage of the photos: what the operation log calls them, and its actions for their import and export. */
const actions: Record<PhotoStage, { word: string; imported?: number; exported: number; namesKind?: true }> = {
  0: { word: '原片', imported: 15, exported: 16, namesKind: true },
  1: { word: '初修片', imported: 19, exported: 20, namesKind: true },
  2: { word: '选片', exported: 182 },
  3: { word: '精修片', imported: 26, exported: 27 },
  4: { word: '设计片', imported: 30, exported: 31 },
}

export type LoggedRow = Pick<
  StageRow,
  'orderId' | 'growNum' | 'arrangeNum' | 'customerId' | 'customerName' | 'motherMobile'
>

/** The fields that tell of an import, also where they travel with another request. */
export function importEntry(stage: PhotoStage, count: number, kind: string | number = plainImport) {
  const { word, imported, namesKind } = actions[stage]
  const suffix = namesKind && Number(kind) ? `-${importKinds.text(kind)}` : ''
  return { moduleId, actionId: imported, content: `导入${word}${suffix}${count}张` }
}

type Imported = Readonly<Parameters<typeof importEntry>>

const log = (
  { orderId, growNum, arrangeNum, customerId, customerName, motherMobile }: LoggedRow,
  entry: Parameters<typeof logProduction>[1],
  options?: { quiet?: boolean },
) =>
  logProduction(
    { orderId, growNum, orderNum: arrangeNum, customerId, customerName, mobile: motherMobile },
    entry,
    options,
  )

export const logImport = (row: LoggedRow, what: Imported, options?: { quiet?: boolean }) =>
  log(row, importEntry(...what), options)

/** Whether the user's import stands in the log since that time. The log takes the same entry as often as it is sent. */
export async function isImportLogged({ arrangeNum }: LoggedRow, startTime: string, what: Imported) {
  const { content, ...action } = importEntry(...what)
  const { storeId, clerkId } = signedInUser()
  const query = { ...action, storeId, clerkId: String(clerkId), content: arrangeNum, startTime }
  const found = await erpApi.post<Page<{ content: string }>>(
    '/sorvane/operLog/getOperLogList',
    { ...query, pageNumber: 1, pageSize: 50 },
    { quiet: true },
  )
  return mapData(found, (page) => page.content.some((entry) => entry.content === content))
}

export const logExport = (row: LoggedRow, stage: PhotoStage) =>
  log(row, { actionId: actions[stage].exported, content: `导出${actions[stage].word}` })
