import { promiseTimeout, useTimeoutFn } from '@vueuse/core'
import { onScopeDispose, watch } from 'vue'
import { isCleared, pictureOf, type Photo } from '@/common/photos'
import type { Size } from './cachedPhotos'

/** A browser opens six connections to a server; the others stay free for what the customer looks at. */
const atOnce = 2
const largeAfter = 30_000
const restAfterFailure = 1000

const load = (address: string) =>
  new Promise<boolean>((resolve) => {
    const picture = new Image()
    picture.fetchPriority = 'low'
    picture.addEventListener('load', () => resolve(true))
    picture.addEventListener('error', () => resolve(false))
    picture.src = address
  })

interface Photos {
  shown: () => readonly Photo[]
  /** Where among them the customer is. */
  place: () => number
  /** Every photo of the selection: the others come after the shown ones. */
  all: () => readonly Photo[]
}

/** Brings pictures into the browser's own cache before anybody looks at them: the small ones, later the large ones. */
export function useFetchAhead({ shown, place, all }: Photos) {
  const asked: Record<Size, Set<string>> = { small: new Set(), large: new Set() }
  const due: Size[] = ['small']
  let running = 0

  function next() {
    const photos = shown()
    for (const size of due) {
      const isWanted = (photo: Photo) =>
        !asked[size].has(photo.key) && photo.kind === 'img' && !photo.cached?.[size] && !isCleared(photo)
      const photo = photos.slice(place()).find(isWanted) ?? photos.findLast(isWanted) ?? all().find(isWanted)
      if (!photo) continue
      asked[size].add(photo.key)
      return pictureOf(photo, size)
    }
  }

  async function work() {
    running++
    for (let address = next(); address !== undefined; address = next()) {
      if (address && !(await load(address))) await promiseTimeout(restAfterFailure)
    }
    running--
  }

  function wake() {
    for (let free = atOnce - running; free > 0; free--) void work()
  }
  watch([shown, all], wake, { flush: 'post' })
  useTimeoutFn(() => {
    due.push('large')
    wake()
  }, largeAfter)
  onScopeDispose(() => (due.length = 0))
}
