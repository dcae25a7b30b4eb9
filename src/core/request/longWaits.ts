import { notify } from '../feedback'
import { isPageOnTop } from '../layers'
import { onNextUser, untilNextUser } from '../nextUser'

/** What stops each request that the user has been told of, and whether a dialog was held by its save then. */
const waiting = untilNextUser(new Map<() => void, boolean>())
const stopAll = () => [...waiting.keys()].forEach((stop) => stop())
let closeNote: (() => void) | undefined
function endNote() {
  closeNote?.()
  closeNote = undefined // it goes only after a while, and the next wait needs one of its own
}
onNextUser(endNote)

/** What Esc does: the kit closes a note by any, also by one that is meant for a dialog. Its × only closes it. */
let escape: (() => void) | undefined
const openMenu = '.mx-context-menu, .el-popper:is(.is-pure, .el-popover)[aria-hidden=false]'
function meet({ code }: KeyboardEvent) {
  if (code !== 'Escape') return
  const isForPage = isPageOnTop() && !document.querySelector(openMenu)
  escape = isForPage ? stopAll : () => (closeNote = openNote())
  setTimeout(() => (escape = undefined))
}
window.addEventListener('keydown', meet, true)

/** For a dialog that its save holds: the Esc that it can't close by ends the wait for that, also without the note. */
export function stopByEscape() {
  if (escape) for (const [stop, isForDialog] of waiting) if (isForDialog) stop()
}

function openNote() {
  const close = notify('服务器还没有回应', '仍在等待，结果到达后会自动显示。', {
    type: 'info',
    button: { text: '停止等待（Esc）', press: stopAll },
    onClose() {
      if (closeNote !== close) return
      closeNote = undefined
      escape?.()
    },
  })
  return close
}

/**
 * Tells the user that a request is still on its way, and lets them stop it; returns what says that it has ended. One note
 * serves all that wait: they mostly wait for the same service.
 */
export function tellOfWait(stop: () => void) {
  waiting.set(stop, document.querySelector('.frame-content[inert]') !== null)
  closeNote ??= openNote()
  return () => {
    waiting.delete(stop)
    if (!waiting.size) endNote()
  }
}
