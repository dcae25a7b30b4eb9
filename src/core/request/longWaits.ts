import { notify } from '../feedback'
import { isPageOnTop } from '../layers'

/** What stops each request that the user has been told of. */
const waiting = new Set<() => void>()
const stopAll = () => [...waiting].forEach((stop) => stop())
let closeNote: (() => void) | undefined

function openNote() {
  const close = notify('服务器还没有回应', '仍在等待，结果到达后会自动显示。', {
    type: 'info',
    button: { text: '停止等待（Esc）', press: stopAll },
    onClose: () => closeNote === close && (closeNote = undefined),
  })
  return close
}

/** The kit closes notes by any Esc: one that was meant for a dialog brings it back. */
window.addEventListener('keydown', ({ code }) => {
  if (code !== 'Escape' || !closeNote) return
  if (isPageOnTop()) stopAll()
  else closeNote = openNote()
})

/**
 * Tells the user that a request is still on its way, and lets them stop it; returns what says that it has ended. One note
 * serves all that wait: they mostly wait for the same service.
 */
export function tellOfWait(stop: () => void) {
  waiting.add(stop)
  closeNote ??= openNote()
  return () => {
    waiting.delete(stop)
    if (waiting.size) return
    closeNote?.()
    closeNote = undefined // it goes only after a while, and the next wait needs one of its own
  }
}
