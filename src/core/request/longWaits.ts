import { notify } from '../feedback'

/** What stops each request that the user has been told of. */
const waiting = new Set<() => void>()
const stopAll = () => [...waiting].forEach((stop) => stop())
let closeNote: (() => void) | undefined

/** Whoever closes it, which the kit does by Esc, too, stops the waits: nobody could without it. */
function openNote() {
  const close = notify('服务器还没有回应', '仍在等待，结果到达后会自动显示。', {
    type: 'info',
    button: { text: '停止等待（Esc）', press: stopAll },
    onClose: () => closeNote === close && stopAll(),
  })
  return close
}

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
