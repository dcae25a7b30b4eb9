import { knownSettings } from '@/common/stores/storeSettings'
import { codeTable, type CodeOf } from '@/core/blocks'

/** What the photos of an import are (`type`). Only the stage that customers select from has more than the first. */
export const importKinds = codeTable([
  { code: '0', text: '原片' },
  { code: '1', text: '溶图' },
  { code: '2', text: '对比图' },
  { code: '3', text: '排版图' },
])
export type ImportKind = CodeOf<typeof importKinds>

export const plainImport: ImportKind = '0'

const firstRetouch = 1
export const hasImportKinds = (photoStage: number) =>
  photoStage === Number(knownSettings().selectImgStatus ?? firstRetouch)
