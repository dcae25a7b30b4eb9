import type { Answer, Origin, Question } from './namesakes.api'

const isOfOneSource = (one: Origin, other: Origin) => one.importId === other.importId && one.camera === other.camera

/**
 * Answers further questions as one was answered. Two cameras call their folders and photos alike, so only what came by the
 * same import from the same camera is treated alike. Where that names no single photo, the question stays open.
 */
export function likeChosen({ newer, corrected }: Answer, others: Question[]): Answer[] {
  if (!corrected) return others.map((one) => ({ newer: one.newer }))
  return others.flatMap((one) => {
    const alike = isOfOneSource(one.newer, newer) ? one.earlier.filter((photo) => isOfOneSource(photo, corrected)) : []
    const inFolder = alike.filter(({ folder }) => folder === corrected.folder)
    const [meant, rival] = alike.length > 1 ? inFolder : alike
    return meant && !rival ? { newer: one.newer, corrected: meant } : []
  })
}
