import type { ImportFile } from '@/common/imports/imports'
import { useAnswer } from '@/core/blocks'
import { failedImportsOf } from './failedImports'
import type { ChosenFile } from './fileRules'
import type { ImportPlan } from './importBatch'
import { findNamesakes, loadKnown } from './namesakes'
import { unfinishedImports } from './unfinished'

const idOf = ({ chosenAs, size, lastModified }: Pick<ImportFile, 'chosenAs' | 'size' | 'lastModified'>) =>
  [size, lastModified, chosenAs].join(' ')

/** The files of failed imports that are chosen again: they go where they were to go. */
async function chosenAgain({ stage, row, media }: ImportPlan, files: ChosenFile[]) {
  const failed = (await failedImportsOf(stage, row)).filter((batch) => batch.media === media)
  const written = await Promise.all(failed.map((batch) => unfinishedImports(batch.header).files(batch)))
  const places = new Map(written.flat().map((file) => [idOf(file), file]))
  return new Map(
    files.flatMap((file): [ChosenFile, ChosenFile][] => {
      const { size, lastModified } = file.file
      const place = places.get(idOf({ chosenAs: file.chosenAs, size, lastModified }))
      if (!place) return []
      const { name, webkitRelativePath = '', replaces } = place
      return [[file, { ...file, name, relativePath: webkitRelativePath, replaces }]]
    }),
  )
}

/**
 * Asks once for all what the files are that meet photos of their names, and gives them with the places that they are
 * sent to. Undefined when the user doesn't want them imported; "unknown" when nobody can say what is there.
 */
export function useNamesakes() {
  const askWhetherCorrected = useAnswer(() => import('./NamesakesDialog.vue'))
  return async function settle(plan: ImportPlan, files: ChosenFile[]) {
    const known = await loadKnown(plan)
    if (!known) return 'unknown'
    const again = await chosenAgain(plan, files).catch(() => new Map<ChosenFile, ChosenFile>())
    const others = files.filter((file) => !again.has(file))
    const { unclear, folders, settle } = findNamesakes(plan, others, known)
    const verdict = unclear.length ? await askWhetherCorrected({ files: unclear, folders }) : { replaces: false }
    if (!verdict) return undefined
    const settled = new Map(settle(verdict).map((file, place) => [others[place]!, file]))
    return files.map((file) => again.get(file) ?? settled.get(file)!)
  }
}
