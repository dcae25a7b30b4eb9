import { useEventListener } from '@vueuse/core'
import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import type { Photo } from '@/common/photos'
import { toast } from '@/core/feedback'
import { enterFullScreen, isFullScreen, leaveFullScreen } from '../fullScreen'

const most = 10

/** Up to ten photos of the view side by side, on the whole screen. It ends with the last of them. */
export function useComparison(shown: Readonly<Ref<readonly Photo[]>>) {
  const keys = shallowRef<readonly string[]>([])
  const photos = computed(() => keys.value.flatMap((wanted) => shown.value.find(({ key }) => key === wanted) ?? []))
  const isOpen = computed(() => photos.value.length > 0)
  const clickedKey = ref<string>()

  let wasFullScreen = false
  function open(marked: readonly Photo[]) {
    if (marked.length > most) return void toast.warning('您选择的图片大于10张,请重新选择1-10张图片进行对比!')
    if (!marked.length) return
    keys.value = marked.map(({ key }) => key)
    wasFullScreen = isFullScreen()
    enterFullScreen()
  }

  function close() {
    keys.value = []
    clickedKey.value = undefined
  }

  watch(isOpen, (now) => {
    if (now) return
    close()
    if (!wasFullScreen) leaveFullScreen()
  })
  // on the whole screen Esc is the browser's, and the page only learns of its effect
  useEventListener(document, 'fullscreenchange', () => isFullScreen() || close())

  return {
    photos,
    isOpen,
    /** The one that the menu was called for, as a list. */
    clicked: computed(() => photos.value.filter(({ key }) => key === clickedKey.value)),
    click: ({ key }: Photo) => void (clickedKey.value = key),
    open,
    close,
  }
}
