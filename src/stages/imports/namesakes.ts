import { loadStagePhotos, type Photo } from '@/common/photos'
import { hasImportKinds } from '../importKinds'
import { stages } from '../stages'
import { named, pathOf, type ChosenFile } from './fileRules'
import type { ImportPlan } from './importBatch'

/** What the user says of files that meet photos of their names. */
export interface Verdict {
  replaces: boolean
  /** Whose photos are meant, where several folders hold the name. */
  folder?: string
}

const folderOf = ({ folder }: Photo) => folder ?? ''
const placeOf = (photo: Photo) => (folderOf(photo) ? `${folderOf(photo)}/${photo.name}` : photo.name)
const folderIn = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')))

/** In how many folders two paths agree, from the innermost on. */
function likeness(one: string, other: string) {
  const [steps, others] = [one.split('/').reverse(), other.split('/').reverse()]
  const first = steps.findIndex((step, place) => step !== others[place])
  return first < 0 ? steps.length : first
}

/** The photos that a file may be the correction of: one if it is clear, several if only the user can tell. */
function likeliest(file: ChosenFile, namesakes: Photo[]) {
  const asked = namesakes.filter(({ repairAsked }) => repairAsked)
  const among = asked.length ? asked : namesakes
  const folder = folderIn(pathOf(file))
  const best = Math.max(...among.map((photo) => likeness(folderOf(photo), folder)))
  return among.filter((photo) => likeness(folderOf(photo), folder) === best)
}

/** The photos or films that a stage has already. */
export async function loadKnown({ stage, row, media, kind }: ImportPlan) {
  const { photoStage } = stages[stage]
  const query = { orderId: row.orderId, growNum: row.growNum, status: photoStage }
  const listed = await loadStagePhotos({ ...query, ...(hasImportKinds(photoStage) && { type: Number(kind) }) })
  return listed.ok ? listed.data[media === 'videos' ? 'videos' : 'pictures'] : undefined
}

/**
 * A photo's place is its stage, folder and name. A file from the folder of its namesake takes that place by itself; one
 * from another folder, or from an unknown one, may be a correction or another photo, and only the user knows.
 */
export function findNamesakes({ stage, way }: ImportPlan, files: ChosenFile[], known: Photo[]) {
  const byName = new Map<string, Photo[]>()
  for (const photo of known) {
    const name = photo.name.toLowerCase()
    byName.set(name, [...(byName.get(name) ?? []), photo])
  }
  // every memory card has its "100CANON": an image server tells its photos apart by their content, cloud storage doesn't
  const provesFolder = stage !== stages.takePhotos.key || way !== 'cloud'
  const inPlace = (file: ChosenFile) => (photo: Photo) =>
    provesFolder && folderOf(photo) !== '' && placeOf(photo).toLowerCase() === pathOf(file).toLowerCase()

  const namesakesOf = (file: ChosenFile) => byName.get(file.name.toLowerCase()) ?? []
  const unclear = files.filter((file) => {
    const namesakes = namesakesOf(file)
    return namesakes.length > 0 && !namesakes.some(inPlace(file))
  })
  const choices = unclear.map((file) => likeliest(file, namesakesOf(file))).filter(({ length }) => length > 1)

  /** The files at the places where the user wants them. */
  function settle({ replaces, folder }: Verdict) {
    const clear = files.filter((file) => !unclear.includes(file))
    const taken = new Set(clear.map((file) => pathOf(file).toLowerCase()))
    const corrections = new Map<ChosenFile, ChosenFile>()
    for (const file of replaces ? unclear : []) {
      const likely = likeliest(file, namesakesOf(file))
      const meant = likely.length > 1 ? likely.find((photo) => folderOf(photo) === folder) : likely[0]
      const place = meant && placeOf(meant).toLowerCase()
      // of two files that could be one photo's correction, the second is a photo of its own
      if (!place || taken.has(place)) continue
      taken.add(place)
      corrections.set(file, {
        ...file,
        name: meant.name,
        relativePath: folderOf(meant) && placeOf(meant),
        replaces: true,
      })
    }
    const others = unclear.filter((file) => !corrections.has(file))
    const beside = [...known.map(placeOf), ...taken]
    const kept = new Map(named(others, { beside }).map((file, place) => [others[place]!, file]))
    return files.map((file) => corrections.get(file) ?? kept.get(file) ?? file)
  }

  return { unclear, folders: [...new Set(choices.flat().map(folderOf))], settle }
}
