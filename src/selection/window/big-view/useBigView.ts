import { computed, shallowRef, watch, type Ref } from 'vue'
import { isCleared, type Marks, type Photo } from '@/common/photos'

/** One photo of the view at a time, which is then the only marked one. */
export function useBigView(shown: Readonly<Ref<readonly Photo[]>>, marks: Ref<Marks>) {
  const place = shallowRef<{ key: string; index: number }>()
  const photos = computed(() => shown.value.filter((photo) => !isCleared(photo)))

  function goTo(index: number) {
    const key = photos.value[index]?.key
    const isOther = key !== undefined && key !== place.value?.key
    place.value = key === undefined ? undefined : { key, index }
    if (isOther) marks.value = new Set([key])
  }
  const indexOf = (wanted: string) => photos.value.findIndex(({ key }) => key === wanted)

  // The view stays on its photo; where that has left the list, the next one has moved into its place.
  watch(photos, () => {
    if (!place.value) return
    const index = indexOf(place.value.key)
    goTo(index < 0 ? Math.min(place.value.index, photos.value.length - 1) : index)
  })

  return {
    photos,
    isOpen: computed(() => place.value !== undefined),
    index: computed(() => place.value?.index ?? 0),
    photo: computed(() => place.value && photos.value[place.value.index]),
    open: ({ key }: Pick<Photo, 'key'>) => goTo(indexOf(key)),
    goTo,
    close: () => void (place.value = undefined),
  }
}
