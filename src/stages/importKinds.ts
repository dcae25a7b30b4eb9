import { knownSettings } from '@/common/stores/storeSettings'
import { codeTable, type CodeOf } from '@/core/blocks'

/** What the photos of an import are (`type`). */
export const importKinds = codeTable([
  { code: '0', text: '原片' },
  { code: '1', text: '溶图' },
  { code: '2', text: '对比图' },
  { code: '3', text: '排版图' },
])
export type ImportKind = CodeOf<typeof importKinds>

export const plainImport: ImportKind = '0'

const [shots, firstRetouch] = [0, 1]
/**
 * Whether photos of a stage are told apart by their kind, in the list of a stage. The shooting's always are there; elsewhere
 * only those that customers select from.
 */
export const hasImportKinds = (photoStage: number, listedIn = photoStage) =>
  (photoStage === shots && listedIn === shots) || photoStage === Number(knownSettings().selectImgStatus ?? firstRetouch)
