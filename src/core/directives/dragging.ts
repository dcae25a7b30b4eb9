import type { Directive } from 'vue'

/** Calls back with every move of the mouse until its button is released. */
function whilePressed(moved: (event: MouseEvent) => void, released?: () => void) {
  const listening = new AbortController()
  const options = { signal: listening.signal }
  document.addEventListener('mousemove', moved, options)
  document.addEventListener('selectstart', (event) => event.preventDefault(), options)
  document.addEventListener(
    'mouseup',
    () => {
      listening.abort()
      released?.()
    },
    options,
  )
}

/** Never further than the page's edges; where the box is larger than the page, its start stays in sight. */
const withinPage = (shift: number, start: number, end: number, page: number) =>
  Math.max(-start, Math.min(shift, page - end))

/**
 * Lets the user drag a dialog by its title bar. Stands on an element inside the dialog: the dialog itself has no element
 * of its own to carry a directive.
 */
export const dialogDrag: Directive<HTMLElement, void> = {
  mounted(element) {
    const box = element.closest<HTMLElement>('.el-dialog')
    const titleBar = box?.querySelector<HTMLElement>('.el-dialog__header')
    if (!box || !titleBar) return
    titleBar.style.cursor = 'move'
    box.style.top = '0px'
    titleBar.onmousedown = (press) => {
      if (press.button !== 0) return
      const edges = box.getBoundingClientRect()
      const { left, top } = getComputedStyle(box)
      const [startLeft, startTop] = [Number.parseFloat(left) || 0, Number.parseFloat(top) || 0]
      whilePressed(({ clientX, clientY }) => {
        const right = withinPage(clientX - press.clientX, edges.left, edges.right, document.body.clientWidth)
        const down = withinPage(clientY - press.clientY, edges.top, edges.bottom, document.documentElement.clientHeight)
        box.style.left = `${startLeft + right}px`
        box.style.top = `${startTop + down}px`
      })
    }
  },
}

/** Lets the user move an element anywhere. */
export const drag: Directive<HTMLElement, void> = {
  mounted(element) {
    element.style.position = 'absolute'
    element.addEventListener('mousedown', (press) => {
      if (press.button !== 0) return
      const fromLeft = press.clientX - element.offsetLeft
      const fromTop = press.clientY - element.offsetTop
      whilePressed(
        ({ clientX, clientY }) => {
          element.style.left = `${clientX - fromLeft}px`
          element.style.top = `${clientY - fromTop}px`
          element.style.cursor = 'pointer'
        },
        () => (element.style.cursor = 'default'),
      )
    })
  },
}
