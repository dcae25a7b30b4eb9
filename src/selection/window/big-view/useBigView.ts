import { computed, shallowRef, watch, type Ref } from 'vue'
import { isCleared, type Marks, type Photo } from '@/common/photos'

/** Whoever sees another photo come up can't hold back a key any sooner, in ms. */
const glance = 300

/** One photo of the view at a time, which is then the only marked one. */
export function useBigView(shown: Readonly<Ref<readonly Photo[]>>, marks: Ref<Marks>) {
  const place = shallowRef<{ key: string; index: number }>()
  const photos = computed(() => shown.value.filter((photo) => !isCleared(photo)))

  /** When the photo came up by itself: after one that has left, or in a slide show. */
  let cameUp = -Infinity
  function goTo(index: number, byItself = false) {
    const key = photos.value[index]?.key
    const isOther = key !== undefined && key !== place.value?.key
    place.value = key === undefined ? undefined : { key, index }
    if (!isOther) return
    marks.value = new Set([key])
    cameUp = byItself ? performance.now() : -Infinity
  }
  const indexOf = (wanted: string) => photos.value.findIndex(({ key }) => key === wanted)

  // The view stays on its photo; where that has left the list, the next one has moved into its place.
  watch(photos, () => {
    if (!place.value) return
    const index = indexOf(place.value.key)
    goTo(index < 0 ? Math.min(place.value.index, photos.value.length - 1) : index, index < 0)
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
      const isTooSoon = place.value !== undefined && time - cameUp < glance
      if (isTooSoon) cameUp = time
      return isTooSoon
    },
  }
}
