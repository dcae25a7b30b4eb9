import type { Directive } from 'vue'

/** After a click, further ones are swallowed for a while: 2 seconds, or the milliseconds given. */
export const preventReClick: Directive<HTMLElement, number | undefined> = {
  created(element, { value }) {
    let quiet = false
    const guard = (click: MouseEvent) => {
      if (quiet) return click.stopImmediatePropagation()
      quiet = true
      setTimeout(() => (quiet = false), value || 2000)
    }
    element.addEventListener('click', guard, { capture: true })
  },
}
