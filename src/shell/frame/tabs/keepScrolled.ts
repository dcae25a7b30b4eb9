import { onUnmounted } from 'vue'
import { useRoute } from 'vue-router'
import { whileShown } from '@/core/blocks'

/**
 * The browser forgets how far a screen and its parts were scrolled when another one takes its place. `isPart` says whether
 * an element belongs to the calling screen.
 */
export function keepScrolled(isPart: (element: Element) => boolean) {
  const { meta } = useRoute().matched.at(-1)! // the route's own: the router scrolls the window by it
  const scrolled = new Map<Element, { left: number; top: number }>()

  function note({ target }: Event) {
    if (target === document) meta.scrollPosition = { x: window.scrollX, y: window.scrollY }
    // grids do so themselves: they know when other rows have come
    else if (target instanceof Element && isPart(target) && !target.closest('.data-grid'))
      scrolled.set(target, { left: target.scrollLeft, top: target.scrollTop })
  }

  whileShown(() => {
    for (const [element, { left, top }] of scrolled) {
      if (element.isConnected) Object.assign(element, { scrollLeft: left, scrollTop: top })
      else scrolled.delete(element)
    }
    window.addEventListener('scroll', note, { capture: true, passive: true })
    return () => window.removeEventListener('scroll', note, { capture: true })
  })
  onUnmounted(() => delete meta.scrollPosition)
}
