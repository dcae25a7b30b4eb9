import { computed, shallowRef, watch, type Ref } from 'vue'
import { isCleared, type Marks, type Photo } from '@/common/photos'

/** Whoever sees another photo come up can't hold back a key any sooner, in ms. */
const glance = 300

/** One photo of the view at a time, which is then the only marked one. */
export function useBigView(shown: Readonly<Ref<readonly Photo[]>>, marks: Ref<Marks>) {
  /** It `cameUp` by itself after one that has left, or in a slide show; never, where the user went to it. */
  const place = shallowRef<{ key: string; index: number; cameUp: number }>()
  const photos = computed(() => shown.value.filter((photo) => !isCleared(photo)))

  function goTo(index: number, cameUp = -Infinity) {
    const key = photos.value[index]?.key
    const isOther = key !== undefined && key !== place.value?.key
    place.value = key === undefined ? undefined : { key, index, cameUp }
    if (isOther) marks.value = new Set([key])
  }
  const indexOf = (wanted: string) => photos.value.findIndex(({ key }) => key === wanted)

  // The view stays on its photo; where that has left the list, the next one has moved into its place.
  watch(photos, () => {
    if (!place.value) return
    const { key, index, cameUp } = place.value
    const now = indexOf(key)
    if (now < 0) goTo(Math.min(index, photos.value.length - 1), performance.now())
    else goTo(now, cameUp)
  })

  return {
    photos,
    isOpen: computed(() => place.value !== undefined),
    index: computed(() => place.value?.index ?? 0),
    photo: computed(() => place.value && photos.value[place.value.index]),
    open: ({ key }: Pick<Photo, 'key'>) => goTo(indexOf(key)),
    goTo,
    close: () => void (place.value = undefined),
    /** A key at this time was still meant for the photo before, and so are others that follow it closely. */
    isMeantForFormer(time: number) {
      const isTooSoon = place.value !== undefined && time - place.value.cameUp < glance
      if (isTooSoon) place.value!.cameUp = time
      return isTooSoon
    },
  }
}
