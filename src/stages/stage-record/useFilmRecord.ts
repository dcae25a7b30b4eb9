import { reactive, ref, shallowRef } from 'vue'
import { mvStates, stageState } from '@/common/order-lists'
import { roundKeyOf } from '@/common/rounds'
import { toast } from '@/core/feedback'
import type { ImportingStage } from '../stages'
import { isSameStaff } from './newerStaff'
import { filmCrewTitles, staffOf, videoRefusal } from './recordRules'
import type { ArrangedStaff, FilmCrew, FilmResult, RecordedRound } from './stageRecord'
import { loadFilm } from './stageRecord.api'

const lists = Object.keys(filmCrewTitles) as FilmCrew[]

/** The record of a round's MV with the videos to import: as it is stored, or as it was typed `earlier`. */
export function useFilmRecord(
  stage: ImportingStage,
  row: RecordedRound,
  earlier?: { result: FilmResult; arranged: ArrangedStaff; videos?: File[] },
) {
  const form = reactive<FilmResult>({
    ...roundKeyOf(row),
    status: String(stage.photoStage),
    mvStatus: stageState.done,
    remark: '',
    imgUrl: '',
    ...earlier?.result,
  })
  const videos = shallowRef(earlier?.videos ?? [])
  /** A finished MV stays so. */
  const isFinished = ref(false)

  const arranged = shallowRef<ArrangedStaff>({})
  async function load() {
    const stored = await loadFilm(row)
    if (!stored.ok) return false
    isFinished.value = mvStates.is(stored.data?.mvStatus, 'done')
    const now: ArrangedStaff = Object.fromEntries(lists.map((list) => [list, stored.data?.[list] ?? []]))
    arranged.value = now
    for (const list of lists) if (!earlier || !isSameStaff(now[list], earlier.arranged[list])) form[list] = now[list]!
    const status = String(stored.data?.mvStatus)
    if ((!earlier || isFinished.value) && mvStates.has(status)) form.mvStatus = status
    return true
  }

  function add(chosen: File[]) {
    const isNew = (file: File) =>
      !videos.value.some(
        ({ name, size, lastModified }) =>
          name === file.name && size === file.size && lastModified === file.lastModified,
      )
    for (const refusal of new Set(chosen.map(videoRefusal))) if (refusal) toast.error(refusal)
    videos.value = [...videos.value, ...chosen.filter((file) => !videoRefusal(file) && isNew(file))]
    // there is a film now
    if (videos.value.length && form.mvStatus === stageState.waiting) form.mvStatus = stageState.done
  }

  const remove = (video: File) => (videos.value = videos.value.filter((other) => other !== video))
  const result = (): FilmResult => ({ ...form, ...staffOf(form, lists, Boolean, (list) => arranged.value[list]) })

  return { form, videos, isFinished, load, add, remove, result, arranged }
}
