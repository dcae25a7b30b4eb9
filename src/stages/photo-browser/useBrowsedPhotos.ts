import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { stageIs } from '@/common/order-lists'
import {
  fileKeyOf,
  loadSelectionPhotos,
  loadStagePhotos,
  selectionParts,
  type Marks,
  type Photo,
} from '@/common/photos'
import { useLatest } from '@/core/blocks'
import { mapData, whenOutdated } from '@/core/request'
import { photoFormats } from '@facts/codes'
import { hasImportKinds } from '../importKinds'
import { designStamp } from '../imports/batch/importBatch'
import type { Stage, StageRow } from '../stages'
import { browsers, everyRepairCount, photosOf } from './browsers'

/** What the browser shows of a round, and what is marked and viewed in it. */
export function useBrowsedPhotos(stage: Stage, row: StageRow) {
  const browser = browsers[stage.key]
  const { orderId, growNum } = row
  const isSelection = stage.photoStage === photosOf.selection
  const opensOnAll = isSelection && !stageIs(row.selectStatus, 'done')

  const view = reactive({
    stage: stage.photoStage,
    kind: 0,
    format: photoFormats.ordinary,
    repairCount: everyRepairCount,
    part: (opensOnAll ? selectionParts.all : selectionParts.picked) as number,
  })
  const hasKinds = computed(() => hasImportKinds(view.stage, stage.photoStage))
  const kind = computed(() => (hasKinds.value ? view.kind : 0))

  const listed = shallowRef<Photo[]>([])
  const lacking = shallowRef({ photos: 0, videos: 0 })
  const marks = shallowRef<Marks>(new Set())
  /** The place of the photo in the large view. */
  const viewed = ref<number>()
  const remarksOnly = ref(false)
  const loading = ref(true)
  const failed = ref(false)

  const photos = computed(() =>
    remarksOnly.value ? listed.value.filter(({ remark, customerRemark }) => remark || customerRemark) : listed.value,
  )
  const marked = computed(() => photos.value.filter(({ key }) => marks.value.has(key)))
  const markAll = (isOn: unknown) => (marks.value = new Set(isOn ? photos.value.map(({ key }) => key) : []))

  /** All that there is at a stage, or as much of it as the view shows. */
  const request = ({ isNarrowed = true } = {}) =>
    view.stage === photosOf.selection
      ? loadSelectionPhotos({ orderId, growNum, type: isNarrowed ? view.part : selectionParts.all })
      : loadStagePhotos({
          orderId,
          growNum,
          status: view.stage,
          type: kind.value,
          ...(browser.showsRawFiles && { imgSuffix: view.format }),
          ...(browser.reviews && { remarkType: 0 }),
          ...(isNarrowed && view.repairCount !== everyRepairCount && { repaireCount: view.repairCount }),
        })
  /** A photo as it is by now; undefined when it has gone. */
  const find = async (photo: Photo) =>
    mapData(await request({ isNarrowed: false }), ({ videos, pictures }) =>
      [...videos, ...pictures].find((one) => fileKeyOf(one) === fileKeyOf(photo)),
    )

  const latest = useLatest()
  /** Leaves marks and place as they are. */
  async function refresh() {
    const result = await latest(request())
    if (!result) return
    loading.value = false
    failed.value = !result.ok && result.why !== 'refused' // as a stage without photos may be
    if (!result.ok) return
    const { videos, pictures, notSyncImgNum, notSyncVideoNum } = result.data
    const stamp = view.stage === photosOf.design && designStamp.get()
    for (const picture of pictures)
      Object.assign(picture, { stamp: stamp || picture.id, isReviewed: Boolean(browser.reviews) })
    listed.value = [...videos, ...pictures]
    lacking.value = { photos: notSyncImgNum, videos: notSyncVideoNum }
  }

  whenOutdated(refresh)

  /** Deleted photos go at once: a stage that has none left may be refused. */
  const leaveOut = (gone: readonly Photo[]) => (listed.value = listed.value.filter((photo) => !gone.includes(photo)))

  function reload() {
    markAll(false)
    loading.value = true
    return refresh()
  }

  watch(
    () => [view.stage, view.kind],
    () => (view.repairCount = everyRepairCount),
    { flush: 'sync' },
  )
  watch(
    view,
    () => {
      listed.value = []
      remarksOnly.value = false
      void reload()
    },
    { immediate: true },
  )
  watch(remarksOnly, markAll)
  watch(photos, (now, before) => {
    const shown = viewed.value === undefined ? undefined : before[viewed.value]
    if (!shown) return
    // colleagues may have brought or deleted photos before it
    const place = now.findIndex((photo) => fileKeyOf(photo) === fileKeyOf(shown))
    const next = now.length ? Math.min(viewed.value!, now.length - 1) : undefined
    viewed.value = place < 0 ? next : place
  })

  return reactive({
    row,
    browser,
    isSelection,
    view,
    hasKinds,
    kind,
    photos,
    lacking,
    marks,
    marked,
    isAllMarked: computed(() => photos.value.length > 0 && marked.value.length === photos.value.length),
    viewed,
    /** What an action takes: the photo in the large view, else the marked ones. */
    chosen: computed(() =>
      viewed.value === undefined ? marked.value : photos.value.slice(viewed.value, viewed.value + 1),
    ),
    remarksOnly,
    loading,
    failed,
    markAll,
    reload,
    refresh,
    leaveOut,
    find,
  })
}

export type BrowsedPhotos = ReturnType<typeof useBrowsedPhotos>
