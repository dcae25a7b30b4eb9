import { useAnswer } from '@/core/blocks'
import type { ChosenFile } from './fileRules'
import type { ImportPlan } from './importBatch'
import { findNamesakes, loadKnown } from './namesakes'

/**
 * Asks once for all what the files are that meet photos of their names, and gives them with the places that they are
 * sent to. Undefined when the user doesn't want them imported; "unknown" when nobody can say what is there.
 */
export function useNamesakes() {
  const askWhetherCorrected = useAnswer(() => import('./NamesakesDialog.vue'))
  return async function settle(plan: ImportPlan, files: ChosenFile[]) {
    const known = await loadKnown(plan)
    if (!known) return 'unknown'
    const { unclear, folders, settle } = findNamesakes(plan, files, known)
    if (!unclear.length) return files
    const verdict = await askWhetherCorrected({ files: unclear, folders })
    return verdict && settle(verdict)
  }
}
