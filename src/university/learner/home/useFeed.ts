import { useIntersectionObserver } from '@vueuse/core'
import { ref, shallowRef, watch, type Ref } from 'vue'
import { loadFeed, type FeedEntry } from './home.api'

/** What everybody is learning, a page more whenever its end comes into view. */
export function useFeed(end: Ref<HTMLElement | null | undefined>) {
  const entries = shallowRef<FeedEntry[]>([])
  const state = ref<'loading' | 'waiting' | 'failed' | 'over'>('waiting')
  const isEndInView = ref(false)
  let nextPage = 1

  async function loadMore() {
    if (state.value === 'loading' || state.value === 'over') return
    state.value = 'loading'
    const result = await loadFeed(nextPage)
    if (!result.ok) {
      state.value = 'failed'
      return
    }
    nextPage++
    const found = result.data?.list ?? []
    entries.value = [...entries.value, ...found]
    state.value = found.length ? 'waiting' : 'over'
  }
  void loadMore()
  useIntersectionObserver(end, ([entry]) => (isEndInView.value = entry!.isIntersecting))
  // the entries that came may not have filled the window
  watch([isEndInView, state], () => isEndInView.value && state.value === 'waiting' && loadMore(), { flush: 'post' })

  return { entries, state, loadMore }
}
